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
  for (const auto& [seconds, mistakes, expectedStars] :
       {Case{660, 0, 3}, {661, 0, 2}, {600, 1, 2}, {700, 2, 1}})
    EXPECT_EQ(CalculateStars(seconds, TimeLimitMinutes, mistakes), expectedStars) << seconds;
}

TEST_F(StarRules, ARepeatedLevelOnlyAddsItsNewStars) {
  struct Win {
    int levelId, stars;
    LevelAndProgress expectedProgress;
    int expectedStreak;
  };
  const Win wins[] = {{1, 2, {1, 2, 10}, 1}, {1, 3, {1, 3, 10}, 1}, {1, 2, {1, 3, 10}, 1},
                      {2, 3, {1, 6, 10}, 2}, {1, 2, {1, 8, 10}, 3}, {3, 3, {2, 1, 15}, 4}};
  const base::Path file = _folder / "dp.dat";
  for (const auto& [levelId, stars, expectedProgress, expectedStreak] : wins) {
    DiffProgressStorage(DiffProgressType::Stars_2, file).SolveLevel(levelId, Hard, stars);
    const DiffProgressStorage reloadedStorage(DiffProgressType::Stars_2, file);
    EXPECT_EQ(reloadedStorage.GetLevelAndProgress(Hard), expectedProgress) << expectedStreak;
    EXPECT_EQ(reloadedStorage.Streak(), expectedStreak);
    EXPECT_EQ(reloadedStorage.GetLevelAndProgress(Easy), (LevelAndProgress{1, 0, 10}));
  }
}

TEST_F(StarRules, OtherPlayersCollectOnePointForEachWonLevel) {
  DiffProgressStorage storageByStars(DiffProgressType::Stars_1, _folder / "dp.dat");
  for (const int levelId : {1, 2, 3}) storageByStars.SolveLevel(levelId, Easy, 3);
  DiffProgressStorage storageByWins(DiffProgressType::Games, _folder / "dp.dat");
  for (const int levelId : {4, 4}) storageByWins.SolveLevel(levelId, Easy, 3);
  EXPECT_EQ(storageByWins.GetLevelAndProgress(Easy), (LevelAndProgress{2, 7, 5}));
  EXPECT_EQ(storageByWins.Streak(), 3) << "the streak only counts wins with stars";
}

TEST_F(StarRules, ALevelThatWasGivenUpEndsTheStreak) {
  const bool hasSavedGame = true;
  DiffProgressStorage storage(DiffProgressType::Stars_1, _folder / "dp.dat");
  storage.SolveLevel(1, Easy, 3);
  storage.StartLevel(2, Hard, !hasSavedGame);
  storage.StartLevel(2, Hard, hasSavedGame);
  EXPECT_EQ(storage.Streak(), 1);
  EXPECT_EQ(storage.ActiveDifficulty(), Hard);
  storage.StartLevel(3, Hard, !hasSavedGame);
  EXPECT_EQ(storage.Streak(), 0);
}

TEST_F(StarRules, TimeLimitsAreReadFromPacksOrHaveDefaults) {
  const std::pair<std::string, std::string> packs[]{
      {"medium", "[1,2,3,4,5,6,7,8,9,10]"}, {"hard", "[]"}, {"expert", "[1,"}};
  for (const auto& [name, minutes] : packs) {
    std::string error;
    const bool isCompressed = true;
    ASSERT_TRUE(base::PackResources({{"data", {minutes.begin(), minutes.end()}}}, _folder / (name + ".vdr"),
                                    isCompressed, error));
  }
  const DiffProgressTimeLimitManager limits(_engine, _folder);
  for (const auto& [difficulty, id, minutes] : {std::tuple{Medium, 12, 2},
                                                {Medium, 10, 10},
                                                {Medium, 0, 11},
                                                {Hard, 1, 15},
                                                {Expert, 1, 17},
                                                {Evil, 1, 15},
                                                {Legend, 1, 10}})
    EXPECT_EQ(limits.GetTimeLimitForLevel(id, difficulty), minutes) << id;
  RunUntil("the shipped packs are copied", [&] { return base::FileExists(_folder / "evil.vdr"); });
  EXPECT_GT(limits.GetTimeLimitForLevel(1, Evil), 15);
}

}  // namespace
}  // namespace stars
