#include "tools/make-levels/fast_and_giant_levels.h"

#include <gtest/gtest.h>

#include "tests/core/temporary_folder.h"

namespace make_levels {
namespace {

TEST(FastAndGiantSizes, AreProvedAndReadAsTheyWereWritten) {
  const core::TemporaryFolder folder;
  base::Random random(1);
  for (const FastOrGiantSize& size : FastAndGiantSizes) {
    std::optional<FastOrGiantLevel> level;
    while (!level) level = TryCreateFastOrGiantLevel(size, random);
    EXPECT_EQ(FindErrorInFastOrGiantLevel(size, *level), "");
    ASSERT_TRUE(WriteFastOrGiantLevels(folder.path, LevelKinds[0], size, {*level}));
    EXPECT_TRUE(ReadFastOrGiantLevels(folder.path, LevelKinds[0], size) == std::vector{*level});

    int& hidden = level->solution[std::ranges::find(level->givens, 0) - level->givens.begin()];
    hidden = hidden % size.Side() + 1;
    EXPECT_EQ(FindErrorInFastOrGiantLevel(size, *level), "the stored solution is wrong");
  }
}

TEST(FastAndGiantSizes, ShowTheirFaults) {
  const FastOrGiantSize& fast = FastAndGiantSizes[0];
  FastOrGiantLevel level{std::vector<int>(36), {1, 2, 3, 4, 5, 6, 4, 5, 6, 1, 2, 3, 2, 3}};
  level.givens.resize(36);
  EXPECT_EQ(FindErrorInFastOrGiantLevel(fast, level), "several solutions");
  level.givens[13] = 2;
  EXPECT_EQ(FindErrorInFastOrGiantLevel(fast, level), "no solution");

  const core::TemporaryFolder folder;
  base::MakeFolder(folder.path / "classic");
  for (const std::string& line :
       {"1\t" + std::string(35, 'a'), "2\t" + std::string(36, 'a'), "1\t" + std::string(36, 'g')}) {
    base::WriteFileSafely(folder.path / "classic/fast.txt", "id\tcells\n" + line + "\n");
    EXPECT_THROW(ReadFastOrGiantLevels(folder.path, LevelKinds[0], fast), std::runtime_error) << line;
  }
}

}  // namespace
}  // namespace make_levels
