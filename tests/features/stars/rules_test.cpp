/*
 * Checks how stars are calculated, added up and saved, and where the time limits of the levels
 * come from. Wins go into a storage that keeps its state in a file, so a second storage with the
 * same file continues with the progress and the streak of the first, even if it counts in another
 * way. The time limits are read from one pack per difficulty in a folder that the tests fill
 * themselves or let the game fill.
 */
#include "base/vdr/vdr_packer.h"
#include "features/stars/rules/diff_progress_storage.h"
#include "features/stars/rules/diff_progress_time_limit_manager.h"
#include "tests/serialization/stored_form.h"
#include "tests/support/game_test.h"

namespace stars {
namespace {

using enum base::LevelDifficulty;
using StarRules = test::GameTest;

TEST(StarRecord, HasAStableFormat) {
  serialization::ExpectContainerFormat<DiffProgressData>(
      1, 32, "#1 int short #2 #3 map<short,int> map<short,int>; #2 int short; #3 3:byte 1:int short");
}

TEST(StarsOfALevel, AreLostForTimeAndForAnyMistake) {
  constexpr int TimeLimitMinutes = 11;
  struct Case {
    int seconds, mistakes, expectedStars;
  };
  // The limit is 11 * 60 = 660 seconds and still counts as in time. Being late costs one star, and
  // so do mistakes, however many there are: 700 seconds with two mistakes leave 3 - 1 - 1 = 1
  // star.
  for (const auto& [seconds, mistakes, expectedStars] :
       {Case{660, 0, 3}, {661, 0, 2}, {600, 1, 2}, {700, 2, 1}})
    EXPECT_EQ(CalculateStars(seconds, TimeLimitMinutes, mistakes), expectedStars) << seconds;
}

TEST_F(StarRules, ALevelThatIsWonTwiceInARowOnlyAddsItsNewStars) {
  struct Win {
    int levelId, stars, expectedTotal, expectedStreak;
  };
  // The second win improves level 1 from 2 to 3 stars and adds 1. The third is worse and adds
  // nothing. After a win of level 2, level 1 counts in full again: 6 + 2 = 8. The streak grows
  // only when the level changes.
  const Win wins[]{{.levelId = 1, .stars = 2, .expectedTotal = 2, .expectedStreak = 1},
                   {.levelId = 1, .stars = 3, .expectedTotal = 3, .expectedStreak = 1},
                   {.levelId = 1, .stars = 2, .expectedTotal = 3, .expectedStreak = 1},
                   {.levelId = 2, .stars = 3, .expectedTotal = 6, .expectedStreak = 2},
                   {.levelId = 1, .stars = 2, .expectedTotal = 8, .expectedStreak = 3}};
  const base::Path file = _folder / "dp.dat";
  for (const Win& win : wins) {
    DiffProgressStorage(DiffProgressType::Stars_2, file).AddSolvedLevel(win.levelId, Hard, win.stars);
    // Reads the file again, so the checks see what was saved and not what the first storage had in
    // memory.
    const DiffProgressStorage reloadedStorage(DiffProgressType::Stars_2, file);
    EXPECT_EQ(reloadedStorage.GetLevelAndProgress(Hard).Progress, win.expectedTotal);
    EXPECT_EQ(reloadedStorage.Streak(), win.expectedStreak);
  }
}

TEST_F(StarRules, TenStarsLeadToTheNextProgressLevelOfTheirDifficulty) {
  DiffProgressStorage storage(DiffProgressType::Stars_2, _folder / "dp.dat");
  for (const int levelId : {1, 2, 3}) storage.AddSolvedLevel(levelId, Hard, 3);
  EXPECT_EQ(storage.GetLevelAndProgress(Hard), (LevelAndProgress{.Level = 1, .Progress = 9, .Goal = 10}));
  storage.AddSolvedLevel(4, Hard, 2);
  // 9 + 2 = 11 stars exceed the goal of 10 by one, which is carried over to the next progress
  // level.
  EXPECT_EQ(storage.GetLevelAndProgress(Hard), (LevelAndProgress{.Level = 2, .Progress = 1, .Goal = 15}));
  EXPECT_EQ(storage.GetLevelAndProgress(Easy), (LevelAndProgress{.Level = 1, .Progress = 0, .Goal = 10}));
}

TEST_F(StarRules, OtherPlayersCollectOnePointForEachWonLevel) {
  DiffProgressStorage storageByStars(DiffProgressType::Stars_1, _folder / "dp.dat");
  for (const int levelId : {1, 2, 3}) storageByStars.AddSolvedLevel(levelId, Easy, 3);
  DiffProgressStorage storageByWins(DiffProgressType::Games, _folder / "dp.dat");
  for (const int levelId : {4, 4}) storageByWins.AddSolvedLevel(levelId, Easy, 3);
  // The first win of level 4 makes 9 + 1 = 10 points. The goal of 3 is subtracted once, which
  // leaves 7 at progress level 2, although the goal there is 5. The second win repeats the level
  // and adds nothing.
  EXPECT_EQ(storageByWins.GetLevelAndProgress(Easy), (LevelAndProgress{2, 7, 5}));
  EXPECT_EQ(storageByWins.Streak(), 3) << "the streak only counts wins with stars";
}

TEST_F(StarRules, ALevelThatWasGivenUpEndsTheStreak) {
  const bool hasSavedGame = true;
  DiffProgressStorage storage(DiffProgressType::Stars_1, _folder / "dp.dat");
  storage.AddSolvedLevel(1, Easy, 3);
  storage.StartLevel(2, Hard, !hasSavedGame);
  // Continuing the saved game of level 2 keeps the streak. Starting level 3 ends it, because level
  // 2 was begun but not won.
  storage.StartLevel(2, Hard, hasSavedGame);
  EXPECT_EQ(storage.Streak(), 1);
  EXPECT_EQ(storage.ActiveDifficulty(), Hard);
  storage.StartLevel(3, Hard, !hasSavedGame);
  EXPECT_EQ(storage.Streak(), 0);
}

class StarTimeLimits : public test::GameTest {
 protected:
  // `minutes` is a JSON array with the time limit of each level.
  void WritePack(const std::string& difficulty, const std::string& minutes) {
    std::string error;
    const bool isCompressed = true;
    ASSERT_TRUE(base::PackResources({{"data", {minutes.begin(), minutes.end()}}},
                                    _folder / (difficulty + ".vdr"), isCompressed, error));
  }
};

TEST_F(StarTimeLimits, AreRepeatedForLevelsAfterTheEndOfTheirPack) {
  WritePack("medium", "[1,2,3,4,5,6,7,8,9,10]");
  const DiffProgressTimeLimitManager limits(_engine, _folder);
  EXPECT_EQ(limits.GetTimeLimitForLevel(10, Medium), 10);
  // The pack has ten limits, so level 11 uses the first one again and level 12 the second.
  EXPECT_EQ(limits.GetTimeLimitForLevel(12, Medium), 2);
}

TEST_F(StarTimeLimits, HaveDefaults) {
  WritePack("medium", "[1]");
  WritePack("hard", "[]");
  WritePack("expert", "[1,");
  const DiffProgressTimeLimitManager limits(_engine, _folder);
  constexpr int InvalidLevel = 0;
  // The pack of this difficulty is valid, but there is no level 0. The result is the default of
  // the difficulty and not the limit of 1 from the pack.
  EXPECT_EQ(limits.GetTimeLimitForLevel(InvalidLevel, Medium), 11);
  EXPECT_EQ(limits.GetTimeLimitForLevel(1, Hard), 15) << "its pack is empty";
  EXPECT_EQ(limits.GetTimeLimitForLevel(1, Expert), 17) << "its pack is damaged";
  EXPECT_EQ(limits.GetTimeLimitForLevel(1, Legend), 10) << "it has no pack";
}

TEST_F(StarTimeLimits, AreReadFromTheShippedPacksOnceTheseAreCopied) {
  constexpr int DefaultLimit = 15;
  const DiffProgressTimeLimitManager limits(_engine, _folder);
  EXPECT_EQ(limits.GetTimeLimitForLevel(1, Evil), DefaultLimit);
  RunUntil("the shipped packs are copied", [&] { return base::FileExists(_folder / "evil.vdr"); });
  // The same object finds the pack now, so its earlier answer without a file wasn't final.
  EXPECT_GT(limits.GetTimeLimitForLevel(1, Evil), DefaultLimit);
}

}  // namespace
}  // namespace stars
