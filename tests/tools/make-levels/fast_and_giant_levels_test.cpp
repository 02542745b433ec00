/*
 * Checks that levels of special sizes are unchanged after being written and read, that errors in a
 * level are named, and that damaged files throw. The levels come from a generator loop with a
 * fixed seed, and the tests then change one thing in a level or a file and compare the reported
 * error.
 */
#include "tools/make-levels/fast_and_giant_levels.h"

#include <gtest/gtest.h>

#include "tests/core/temporary_folder.h"

namespace make_levels {
namespace {

// Creates random levels until one is valid.
SpecialSizeLevel CreateSpecialSizeLevel(const SpecialSize& size) {
  // Each call starts again from the same seed, so the levels don't depend on which tests ran
  // before.
  base::Random random(1);
  std::optional<SpecialSizeLevel> level;
  while (!level) level = TryCreateSpecialSizeLevel(size, random);
  return *level;
}

TEST(FastAndGiantLevels, AreTheSameAfterLoading) {
  const core::TemporaryFolder folder;
  const LevelKind& classic = LevelKinds[0];
  for (const SpecialSize& size : SpecialSizes) {
    const std::vector levels{CreateSpecialSizeLevel(size)};
    ASSERT_TRUE(WriteSpecialSizeLevels(folder.path, classic, size, levels));
    EXPECT_TRUE(ReadSpecialSizeLevels(folder.path, classic, size) == levels);
  }
}

TEST(FastAndGiantLevels, WrongSolutionIsFound) {
  for (const SpecialSize& size : SpecialSizes) {
    SpecialSizeLevel level = CreateSpecialSizeLevel(size);
    EXPECT_EQ(FindErrorInSpecialSizeLevel(size, level), "");
    // The wrong digit must go into a cell without a given (0). In a given cell, it would also
    // contradict the given.
    const auto emptyCell = std::ranges::find(level.givens, 0) - level.givens.begin();
    int& digit = level.solution[emptyCell];
    // Takes the next digit and wraps around, so the result is in range but different. With a side
    // of 6, 5 becomes 6, and 6 becomes 1.
    digit = digit % size.Side() + 1;
    EXPECT_EQ(FindErrorInSpecialSizeLevel(size, level), "the stored solution is wrong");
  }
}

TEST(FastAndGiantLevels, LevelsWithoutAUniqueSolutionAreFound) {
  const SpecialSize& fastSize = SpecialSizes[0];  // 6 × 6 cells
  const std::vector<int> firstRow{1, 2, 3, 4, 5, 6}, secondRow{4, 5, 6, 1, 2, 3};
  // The stored solution stays all zeros. The errors expected below concern the number of
  // solutions, so they must take precedence over a wrong stored solution.
  SpecialSizeLevel level{.solution = std::vector<int>(36), .givens = firstRow};
  level.givens.insert(level.givens.end(), secondRow.begin(), secondRow.end());
  level.givens.insert(level.givens.end(), {2, 3});
  level.givens.resize(36);
  EXPECT_EQ(FindErrorInSpecialSizeLevel(fastSize, level), "several solutions");
  level.givens[13] = 2;  // the third row now starts with 2 2
  EXPECT_EQ(FindErrorInSpecialSizeLevel(fastSize, level), "no solution");
}

TEST(FastAndGiantLevels, InvalidFilesAreRefused) {
  const core::TemporaryFolder folder;
  base::MakeFolder(folder.path / "classic");
  // Each line breaks one rule: 35 cells instead of 36, a first id that isn't 1, and the seventh
  // letter although a 6 × 6 board has six digits.
  const std::string missingCell = "1\t" + std::string(35, 'a'), wrongId = "2\t" + std::string(36, 'a'),
                    invalidDigit = "1\t" + std::string(36, 'g');
  for (const std::string& line : {missingCell, wrongId, invalidDigit}) {
    base::WriteFileSafely(folder.path / "classic/fast.txt", "id\tcells\n" + line + "\n");
    EXPECT_THROW(ReadSpecialSizeLevels(folder.path, LevelKinds[0], SpecialSizes[0]), std::runtime_error)
        << line;
  }
}

}  // namespace
}  // namespace make_levels
