#include <gtest/gtest.h>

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

std::optional<Level> TryLevel(GameMode mode, base::Random& random, Grader& grader) {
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

// Changes the rules of a board at random. Either removes information, or adds information that is mostly
// wrong.
void Spoil(BoardRules& rules, bool tellsMore, base::Random& random) {
  for (int i = 0; i < 4; ++i) {
    const int cell = random.Range(0, 81);
    if (!rules.allowedDigits[cell]) continue;
    rules.allowedDigits[cell] = tellsMore ? 1 << random.Range(1, 10) : AllDigits;
    if (!tellsMore && !rules.sums.empty()) rules.sums.pop_back();
  }
}

TEST(Solutions, AreTheSameByTwoMethodsForAllVariants) {
  Grader grader;
  for (GameMode mode : {GameMode::Classic, GameMode::Killer, GameMode::Jigsaw, GameMode::MoreLess,
                        GameMode::EvenOdd, GameMode::Kakuro}) {
    SCOPED_TRACE(static_cast<int>(mode));
    base::Random random(3);
    std::array<int, 3> seen{};
    for (int levels = 0; levels < 5;) {
      const std::optional<Level> level = TryLevel(mode, random, grader);
      if (!level) continue;
      ++levels;
      for (int i = 0; i < 7; ++i) {
        BoardRules rules = CreateRules(mode, *level);
        if (i > 0) Spoil(rules, i % 2 == 0, random);
        Digits solution;
        const int solutions = CountSolutionsByExactCover(rules, &solution);
        RulesSolver solver(rules);
        ASSERT_EQ(solver.CountSolutions(), solutions);
        ++seen[solutions];
        if (solutions == 1) {
          ASSERT_EQ(solver.Solutions()[0], solution);
          ASSERT_EQ(solution, level->solution);
        }
      }
    }
    EXPECT_GE(seen[1], 5);
    EXPECT_GT(seen[0], 0);
    EXPECT_GT(seen[2], 0);
  }
}

Level Disguised(const Level& level, base::Random& random) {
  std::array<std::uint8_t, 9> digits{1, 2, 3, 4, 5, 6, 7, 8, 9};
  random.Shuffle(digits);
  const auto shuffledLines = [&] {
    std::array<int, 3> bands{0, 1, 2};
    random.Shuffle(bands);
    std::vector<int> lines;
    for (int band : bands) {
      std::array<int, 3> inside{3 * band, 3 * band + 1, 3 * band + 2};
      random.Shuffle(inside);
      lines.insert(lines.end(), inside.begin(), inside.end());
    }
    return lines;
  };
  const std::vector<int> rows = shuffledLines();
  const std::vector<int> columns = shuffledLines();
  const bool isMirrored = random.Range(0, 2) == 1;
  Level disguised;
  for (int cell = 0; cell < 81; ++cell) {
    const int row = rows[cell / 9];
    const int column = columns[cell % 9];
    const int from = isMirrored ? column * 9 + row : row * 9 + column;
    disguised.solution[cell] = digits[level.solution[from] - 1];
    disguised.isGiven[cell] = level.isGiven[from];
  }
  return disguised;
}

TEST(SecondLook, SeesThroughLevelsThatOnlyLookHard) {
  const struct {
    std::string cells;
    bool needsOneWingAtMost, needsNoTrial;
  } cases[] = {
      // a Y-wing that has no notes to remove in its corner
      {"ahcfb59gdi7fahdecb45b37iah6hd7563bi1cf9ba74eheb1di87fcbie846cagf3dgea82igahicb6de", true, true},
      // an X-wing, then such a Y-wing
      {"id8aecfbgc7e2d6hi1f2ai7h54c7f349abheehbcfgdaiaidh253g6h19f3dg5b4ef7a2i3hbcgehi1fd", false, true},
      // a swordfish with three cells in a line
      {"bh7d3fe91fcdiea7h2ai52hgd6c75icd8abf8bcf1eid7da6gib3ehc6h5gd2a9i41hb3fgeegba69hcd", false, true},
      {"h4gc1i2fe6a5hgb4cic92fe487abhci6ega49gd2c1fehef1g48cib138ebfidgdb6aigeh3gei4hca2f", false, false},
  };
  Grader grader;
  for (const auto& [cells, needsOneWingAtMost, needsNoTrial] : cases) {
    const Level level = ParseCollection("id\tcells\n1\t" + cells + "\n").levels[0];
    EXPECT_EQ(grader.GradeClassic(level).difficulty, LevelDifficulty::Extreme) << cells;
    EXPECT_EQ(grader.NeedsOneWingAtMost(level), needsOneWingAtMost) << cells;
    EXPECT_EQ(grader.NeedsNoTrial(level), needsNoTrial) << cells;
  }
}

TEST(Fingerprint, SeesThroughADisguiseOnly) {
  base::Random random(4);
  Level level;
  level.solution = *CreateRandomSolution(CreateSquareBoxes(), random);
  for (bool hasGivens : {false, true}) {
    for (bool& isGiven : level.isGiven) isGiven = hasGivens && random.Range(0, 3) == 0;
    for (int i = 0; i < 20; ++i)
      EXPECT_EQ(CalculateFingerprint(Disguised(level, random)), CalculateFingerprint(level));
    Level other = level;
    other.isGiven[40] = !other.isGiven[40];
    EXPECT_NE(CalculateFingerprint(other), CalculateFingerprint(level));
    other = level;
    other.solution = *CreateRandomSolution(CreateSquareBoxes(), random);
    EXPECT_NE(CalculateFingerprint(other), CalculateFingerprint(level));
  }
}

TEST(Collection, ReadsWhatItWroteAndNamesABadLine) {
  const std::string cells = std::string(72, '.') + "1b3d5f7h9";
  const std::string good = "id\tcells\tareas\trounds\n1\t" + cells + "\t" + std::string(81, 'A') + "\t12\n";
  const Collection collection = ParseCollection(good);
  EXPECT_EQ(ToText(collection), good);
  EXPECT_EQ(collection.levels[0].solution[73], 2);
  EXPECT_EQ(collection.levels[0].CountGivens(), 5);

  const std::string start = "id\tcells\trounds\n";
  for (const std::string& line : {"1\t" + cells, "x\t" + cells + "\t1", "1\t" + cells.substr(1) + "\t1",
                                  "1\tk" + cells.substr(1) + "\t1", "1\t" + cells + "\t-1", std::string()})
    try {
      ParseCollection(start + "1\t" + cells + "\t1\n" + line + "\n2");
      ADD_FAILURE() << line;
    } catch (const std::runtime_error& error) {
      EXPECT_TRUE(std::string(error.what()).starts_with("line 3: ")) << error.what();
    }
  EXPECT_THROW(ParseCollection(""), std::runtime_error);
}

}  // namespace
}  // namespace make_levels
