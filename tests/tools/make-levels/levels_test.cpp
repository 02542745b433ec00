#include <gmock/gmock.h>

#include <stdexcept>

#include "tools/make-levels/classic_maker.h"
#include "tools/make-levels/fingerprint.h"
#include "tools/make-levels/full_board.h"
#include "tools/make-levels/killer_maker.h"
#include "tools/make-levels/rules_solver.h"
#include "tools/make-levels/second_opinion.h"
#include "tools/make-levels/variant_makers.h"

namespace make_levels {
namespace {

using base::GameMode;
using base::LevelDifficulty;

// Creates a level with the difficulty that these tests use for `mode`.
std::optional<Level> TryToCreateSampleLevel(GameMode mode, base::Random& random, Grader& grader) {
  switch (mode) {
    case GameMode::Classic:
      return TryCreateClassicLevel(LevelDifficulty::Hard, random, grader);
    case GameMode::Killer:
      return TryCreateKillerLevel(LevelDifficulty::Medium, random, grader);
    case GameMode::Kakuro:
      return TryCreateKakuroLevel(LevelDifficulty::Easy, random);
    default:
      return TryCreateLevelWithGivens(mode, LevelDifficulty::Evil, random);
  }
}

Level CreateSampleLevel(GameMode mode, base::Random& random, Grader& grader) {
  std::optional<Level> level;
  while (!level) level = TryToCreateSampleLevel(mode, random, grader);
  return *level;
}

// Makes some cells accept only one digit, chosen at random. It is usually wrong, so that there may be no
// solution.
void AddRandomRules(BoardRules& rules, base::Random& random) {
  for (int i = 0; i < 4; ++i) {
    const int cell = random.Range(0, 81);
    if (rules.allowedDigits[cell]) rules.allowedDigits[cell] = 1 << random.Range(1, 10);
  }
}

// Makes some cells accept all digits, and removes sums, so that there may be several solutions.
void RemoveRandomRules(BoardRules& rules, base::Random& random) {
  for (int i = 0; i < 4; ++i) {
    const int cell = random.Range(0, 81);
    if (!rules.allowedDigits[cell]) continue;
    rules.allowedDigits[cell] = AllDigits;
    if (!rules.sums.empty()) rules.sums.pop_back();
  }
}

// Counts the solutions of a board with two different methods, which must agree. `expectedSolution` is the
// solution if there is only one. The result 2 means that there are several.
int CountSolutionsTwice(const BoardRules& rules, const Digits& expectedSolution) {
  Digits solution;
  const int count = CountSolutionsByExactCover(rules, &solution);
  RulesSolver solver(rules);
  EXPECT_EQ(solver.CountSolutions(), count);
  if (count == 1) {
    EXPECT_EQ(solver.Solutions()[0], solution);
    EXPECT_EQ(solution, expectedSolution);
  }
  return count;
}

struct SampleBoard {
  BoardRules rules;
  Digits solution;  // the solution of the level before its rules were changed
};

// Returns the boards of `levelCount` levels. Each of them is followed by variations, in which rules were
// added or removed at random. These often have no solution or several solutions.
std::vector<SampleBoard> CreateLevelsAndVariations(GameMode mode, int levelCount, Grader& grader) {
  constexpr int VariationsPerLevel = 6;
  base::Random random(3);
  std::vector<SampleBoard> boards;
  for (int i = 0; i < levelCount; ++i) {
    const Level level = CreateSampleLevel(mode, random, grader);
    boards.push_back({CreateRules(mode, level), level.solution});
    for (int variation = 1; variation <= VariationsPerLevel; ++variation) {
      BoardRules rules = CreateRules(mode, level);
      if (variation % 2 == 0)
        AddRandomRules(rules, random);
      else
        RemoveRandomRules(rules, random);
      boards.push_back({std::move(rules), level.solution});
    }
  }
  return boards;
}

TEST(Solutions, TwoMethodsFindTheSameSolutionsForAllVariants) {
  constexpr int Levels = 5;
  Grader grader;
  for (GameMode mode : {GameMode::Classic, GameMode::Killer, GameMode::Jigsaw, GameMode::MoreLess,
                        GameMode::EvenOdd, GameMode::Kakuro}) {
    SCOPED_TRACE(static_cast<int>(mode));
    std::array<int, 3> boardsBySolutionCount{};
    for (const auto& [rules, solution] : CreateLevelsAndVariations(mode, Levels, grader))
      ++boardsBySolutionCount[CountSolutionsTwice(rules, solution)];
    const auto [withoutSolution, withOneSolution, withSeveralSolutions] = boardsBySolutionCount;
    EXPECT_GT(withoutSolution, 0);
    EXPECT_GE(withOneSolution, Levels);
    EXPECT_GT(withSeveralSolutions, 0);
  }
}

// Shuffles the nine rows or columns of a board. The three lines that cross the same boxes stay next to each
// other.
std::vector<int> ShuffleLines(base::Random& random) {
  std::array<int, 3> bands{0, 1, 2};
  random.Shuffle(bands);
  std::vector<int> lines;
  for (int band : bands) {
    std::array<int, 3> linesOfBand{3 * band, 3 * band + 1, 3 * band + 2};
    random.Shuffle(linesOfBand);
    lines.insert(lines.end(), linesOfBand.begin(), linesOfBand.end());
  }
  return lines;
}

// Creates a level that looks different but is solved in the same way. Its digits are exchanged, its rows and
// columns shuffled, and it may be mirrored.
Level CreateEquivalentLevel(const Level& original, base::Random& random) {
  std::array<std::uint8_t, 9> digits{1, 2, 3, 4, 5, 6, 7, 8, 9};
  random.Shuffle(digits);
  const std::vector<int> rows = ShuffleLines(random);
  const std::vector<int> columns = ShuffleLines(random);
  const bool isMirrored = random.Range(0, 2) == 1;
  Level level;
  for (int cell = 0; cell < 81; ++cell) {
    const int row = rows[cell / 9], column = columns[cell % 9];
    const int originalCell = isMirrored ? column * 9 + row : row * 9 + column;
    level.solution[cell] = digits[original.solution[originalCell] - 1];
    level.isGiven[cell] = original.isGiven[originalCell];
  }
  return level;
}

TEST(Grader, FindsOutWhichPatternsAnExtremeLevelReallyNeeds) {
  struct Case {
    const char* name;
    std::string solutionWithHiddenDigitsAsLetters;
    bool isSolvableWithOneWing = false, needsTrialAndError = false;
  };
  const Case cases[] = {
      {.name = "Y-wing without notes to remove in its corner",
       .solutionWithHiddenDigitsAsLetters =
           "ahcfb59gdi7fahdecb45b37iah6hd7563bi1cf9ba74eheb1di87fcbie846cagf3dgea82igahicb6de",
       .isSolvableWithOneWing = true},
      {.name = "X-wing, then such a Y-wing",
       .solutionWithHiddenDigitsAsLetters =
           "id8aecfbgc7e2d6hi1f2ai7h54c7f349abheehbcfgdaiaidh253g6h19f3dg5b4ef7a2i3hbcgehi1fd"},
      {.name = "swordfish with three cells in a line",
       .solutionWithHiddenDigitsAsLetters =
           "bh7d3fe91fcdiea7h2ai52hgd6c75icd8abf8bcf1eid7da6gib3ehc6h5gd2a9i41hb3fgeegba69hcd"},
      {.name = "trial and error",
       .solutionWithHiddenDigitsAsLetters =
           "h4gc1i2fe6a5hgb4cic92fe487abhci6ega49gd2c1fehef1g48cib138ebfidgdb6aigeh3gei4hca2f",
       .needsTrialAndError = true},
  };
  Grader grader;
  for (const auto& [name, cells, isSolvableWithOneWing, needsTrialAndError] : cases) {
    const Level level = ParseCollection("id\tcells\n1\t" + cells + "\n").levels[0];
    EXPECT_EQ(grader.GradeClassic(level).difficulty, LevelDifficulty::Extreme) << name;
    EXPECT_EQ(grader.IsSolvableWithOneWing(level), isSolvableWithOneWing) << name;
    EXPECT_EQ(grader.NeedsTrialAndError(level), needsTrialAndError) << name;
  }
}

TEST(Fingerprint, IsTheSameOnlyForEquivalentLevels) {
  base::Random random(4);
  Level level;
  level.solution = CreateRandomSolution(CreateSquareBoxes(), random).value();
  for (bool hasGivens : {false, true}) {
    for (bool& isGiven : level.isGiven) isGiven = hasGivens && random.Range(0, 3) == 0;
    for (int i = 0; i < 20; ++i)
      EXPECT_EQ(CalculateInvariantFingerprint(CreateEquivalentLevel(level, random)),
                CalculateInvariantFingerprint(level));

    Level levelWithOtherGivens = level;
    levelWithOtherGivens.isGiven[40] = !level.isGiven[40];
    EXPECT_NE(CalculateInvariantFingerprint(levelWithOtherGivens), CalculateInvariantFingerprint(level));
    Level levelWithOtherSolution = level;
    levelWithOtherSolution.solution = CreateRandomSolution(CreateSquareBoxes(), random).value();
    EXPECT_NE(CalculateInvariantFingerprint(levelWithOtherSolution), CalculateInvariantFingerprint(level));
  }
}

const std::string CellsWithFiveGivens = std::string(72, '.') + "1b3d5f7h9";

TEST(Collection, TextIsTheSameAfterLoading) {
  const std::string areas(81, 'A');
  const std::string text = "id\tcells\tareas\trounds\n1\t" + CellsWithFiveGivens + "\t" + areas + "\t12\n";
  const Collection collection = ParseCollection(text);
  EXPECT_EQ(ToText(collection), text);
  EXPECT_EQ(collection.levels[0].solution[73], 2);
  EXPECT_EQ(collection.levels[0].CountGivens(), 5);
}

TEST(Collection, ErrorNamesTheInvalidLine) {
  const std::string& cells = CellsWithFiveGivens;
  const std::string validLines = "id\tcells\trounds\n1\t" + cells + "\t1\n";
  const std::pair<const char*, std::string> invalidLines[] = {
      {"missing column", "1\t" + cells},
      {"invalid id", "x\t" + cells + "\t1"},
      {"missing cell", "1\t" + cells.substr(1) + "\t1"},
      {"invalid cell", "1\tk" + cells.substr(1) + "\t1"},
      {"negative number", "1\t" + cells + "\t-1"},
      {"empty line", ""}};
  for (const auto& [problem, line] : invalidLines) {
    const std::string text = validLines + line + "\n2";
    const auto parse = [&text] { ParseCollection(text); };
    EXPECT_THAT(parse, testing::ThrowsMessage<std::runtime_error>(testing::StartsWith("line 3: ")))
        << problem;
  }
  EXPECT_THROW(ParseCollection(""), std::runtime_error);
}

}  // namespace
}  // namespace make_levels
