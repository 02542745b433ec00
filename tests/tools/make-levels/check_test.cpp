#include <gtest/gtest.h>

#include <sstream>

#include "tools/make-levels/commands.h"

namespace make_levels {
namespace {

const std::string Easy = ".....5947..5..812...1.7.5.6.1.8.7...2.......1...2.6.7.1.9.2.8...627..3..3589.....";
const std::string EasySolution =
    "826135947745698123931472586614857239287349651593216478179523864462781395358964712";
const std::string Expert =
    "6.......7.5.639.1.9.......5..27.39...75...34..1.....7....2.8.......4....1.8.6.4.9";
const std::string EmptyPuzzle(81, '.');
const std::string PuzzleWithTwoFivesInARow = "55" + EmptyPuzzle.substr(2);

struct CheckResult {
  std::string output;
  int exitCode;
};

CheckResult CheckPuzzles(const std::string& puzzles, Detail detail) {
  std::istringstream input(puzzles);
  std::ostringstream output;
  const int exitCode = CheckPuzzles(input, output, detail);
  return {output.str(), exitCode};
}

TEST(Check, PrintsTheNumberOfSolutionsAndTheDifficulty) {
  struct Case {
    std::string puzzle, fullOutput, countOnly;
  };
  const Case cases[] = {
      {Easy, "1\t" + EasySolution + "\teasy\tlast_free_cell,last_remaining_cell", "1"},
      {Easy + "\r", "1\t" + EasySolution + "\teasy\tlast_free_cell,last_remaining_cell", "1"},
      {EmptyPuzzle, "2\t\t\t", "2"},
      {std::string(81, '0'), "2\t\t\t", "2"},
      {PuzzleWithTwoFivesInARow, "0\t\t\t", "0"},
  };
  for (const auto& [puzzle, fullOutput, countOnly] : cases) {
    SCOPED_TRACE(puzzle);
    const CheckResult full = CheckPuzzles(puzzle + "\n", Detail::Full);
    EXPECT_EQ(full.output, fullOutput + "\n");
    EXPECT_EQ(full.exitCode, 0);
    const CheckResult count = CheckPuzzles(puzzle, Detail::Count);
    EXPECT_EQ(count.output, countOnly + "\n");
    EXPECT_EQ(count.exitCode, 0);
  }
}

TEST(Check, ReportsInvalidLinesAndContinues) {
  const std::string emptyLine, tooShort = Easy.substr(1), tooLong = Easy + "1",
                               withLetter = "x" + Easy.substr(1);
  std::string input, expectedOutput = "1\n";
  for (const std::string& line : {Easy, emptyLine, tooShort, tooLong, withLetter, EmptyPuzzle})
    input += line + "\n";
  for (const int line : {2, 3, 4, 5})
    expectedOutput += "error\tline " + std::to_string(line) + " is not a puzzle of 81 digits and dots\n";
  expectedOutput += "2\n";
  const CheckResult result = CheckPuzzles(input, Detail::Count);
  EXPECT_EQ(result.output, expectedOutput);
  EXPECT_EQ(result.exitCode, 1);
}

TEST(Check, ListsTheStepsThatSolveAPuzzle) {
  const std::string puzzles = EmptyPuzzle + "\n" + PuzzleWithTwoFivesInARow + "\n" + Expert + "\n";
  const auto [output, exitCode] = CheckPuzzles(puzzles, Detail::Steps);
  EXPECT_TRUE(output.starts_with("1\tseveral solutions\n2\tno solution\n3\tlast_"));
  EXPECT_NE(output.find("\n3\ty_wing\t"), std::string::npos);
  const auto placedDigits = std::ranges::count(output, '='), emptyCells = std::ranges::count(Expert, '.');
  EXPECT_EQ(placedDigits, emptyCells);
  EXPECT_EQ(exitCode, 0);
}

}  // namespace
}  // namespace make_levels
