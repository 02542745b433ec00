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
const std::string Open(81, '.');
const std::string TwoFives = "55" + Open.substr(2);

std::pair<std::string, int> Answer(const std::string& puzzles, Detail detail) {
  std::istringstream input(puzzles);
  std::ostringstream answers;
  const int exitCode = CheckPuzzles(input, answers, detail);
  return {answers.str(), exitCode};
}

TEST(Check, JudgesALine) {
  const struct {
    std::string line, full, count;
  } cases[] = {
      {Easy, "1\t" + EasySolution + "\teasy\tlast_free_cell,last_remaining_cell", "1"},
      {Easy + "\r", "1\t" + EasySolution + "\teasy\tlast_free_cell,last_remaining_cell", "1"},
      {Open, "2\t\t\t", "2"},
      {std::string(81, '0'), "2\t\t\t", "2"},
      {TwoFives, "0\t\t\t", "0"},
  };
  for (const auto& [line, full, count] : cases) {
    EXPECT_EQ(Answer(line + "\n", Detail::Full), std::pair(full + "\n", 0)) << line;
    EXPECT_EQ(Answer(line, Detail::Count), std::pair(count + "\n", 0)) << line;
  }
}

TEST(Check, ReportsALineThatIsNoPuzzleAndGoesOn) {
  const std::string broken = "\n" + Easy.substr(1) + "\n" + Easy + "1\nx" + Easy.substr(1) + "\n";
  std::string expected = "1\n";
  for (int line = 2; line <= 5; ++line)
    expected += "error\tline " + std::to_string(line) + " is not a puzzle of 81 digits and dots\n";
  EXPECT_EQ(Answer(Easy + "\n" + broken + Open + "\n", Detail::Count), std::pair(expected + "2\n", 1));
}

TEST(Check, ListsStepsThatFillTheBoard) {
  const auto [steps, exitCode] = Answer(Open + "\n" + TwoFives + "\n" + Expert + "\n", Detail::Steps);
  EXPECT_TRUE(steps.starts_with("1\tseveral solutions\n2\tno solution\n3\tlast_"));
  EXPECT_NE(steps.find("\n3\ty_wing\t"), std::string::npos);
  EXPECT_EQ(std::ranges::count(steps, '='), std::ranges::count(Expert, '.'));
  EXPECT_EQ(exitCode, 0);
}

}  // namespace
}  // namespace make_levels
