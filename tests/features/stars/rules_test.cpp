#include "base/vdr/vdr_packer.h"
#include "features/stars/rules/diff_progress_storage.h"
#include "features/stars/rules/diff_progress_time_limit_manager.h"
#include "tests/serialization/stored_form.h"
#include "tests/support/game_test.h"

namespace stars {
namespace {

using enum base::LevelDifficulty;
using StarRules = test::GameTest;

TEST(StarRecord, HasItsContainer) {
  serialization::ExpectContainerFormat<DiffProgressData>(
      1, 32, "#1 int short #2 #3 map<short,int> map<short,int>; #2 int short; #3 3:byte 1:int short");
}

TEST(StarsOfALevel, AreLostForTimeAndForAnyMistake) {
  for (const auto& [seconds, mistakes, stars] :
       {std::tuple{660, 0, 3}, {661, 0, 2}, {600, 1, 2}, {700, 2, 1}})
    EXPECT_EQ(CalculateStars(seconds, 11, mistakes), stars) << seconds;
}

TEST_F(StarRules, StarsFillTheGoalAndARepeatedLevelAddsOnlyItsImprovement) {
  struct Win {
    int id, stars;
    LevelAndProgress then;
    int streak;
  };
  const Win wins[] = {{1, 2, {1, 2, 10}, 1}, {1, 3, {1, 3, 10}, 1}, {1, 2, {1, 3, 10}, 1},
                      {2, 3, {1, 6, 10}, 2}, {1, 2, {1, 8, 10}, 3}, {3, 3, {2, 1, 15}, 4}};
  for (const Win& win : wins) {
    DiffProgressStorage(DiffProgressType::Stars_2, _folder / "dp.dat").SolveLevel(win.id, Hard, win.stars);
    const DiffProgressStorage read(DiffProgressType::Stars_2, _folder / "dp.dat");
    EXPECT_EQ(read.GetLevelAndProgress(Hard), win.then) << &win - wins;
    EXPECT_EQ(read.Streak(), win.streak) << &win - wins;
    EXPECT_EQ(read.GetLevelAndProgress(Easy), (LevelAndProgress{1, 0, 10}));
  }
}

TEST_F(StarRules, GamesCountOneEachWithoutStreakAndOneWinRaisesOneLevel) {
  DiffProgressStorage byStars(DiffProgressType::Stars_1, _folder / "dp.dat");
  for (const int id : {1, 2, 3}) byStars.SolveLevel(id, Easy, 3);
  DiffProgressStorage byGames(DiffProgressType::Games, _folder / "dp.dat");
  for (const int id : {4, 4}) byGames.SolveLevel(id, Easy, 3);
  EXPECT_EQ(byGames.GetLevelAndProgress(Easy), (LevelAndProgress{2, 7, 5}));
  EXPECT_EQ(byGames.Streak(), 3);
}

TEST_F(StarRules, ALevelThatWasGivenUpEndsTheStreak) {
  DiffProgressStorage storage(DiffProgressType::Stars_1, _folder / "dp.dat");
  storage.SolveLevel(1, Easy, 3);
  storage.StartLevel(2, Hard, false);
  storage.StartLevel(2, Hard, true);
  EXPECT_EQ(storage.Streak(), 1);
  EXPECT_EQ(storage.ActiveDifficulty(), Hard);
  storage.StartLevel(3, Hard, false);
  EXPECT_EQ(storage.Streak(), 0);
}

TEST_F(StarRules, TimeLimitsComeFromTheirPackagesOrAreTheDefaults) {
  for (const auto& [name, text] : {std::pair<std::string, std::string>{"medium", "[1,2,3,4,5,6,7,8,9,10]"},
                                   {"hard", "[]"},
                                   {"expert", "[1,"}}) {
    std::string failure;
    ASSERT_TRUE(base::PackResources({{"data", {text.begin(), text.end()}}}, _folder / (name + ".vdr"), true,
                                    failure));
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
  RunUntil("the copy", [&] { return base::FileExists(_folder / "evil.vdr"); });
  EXPECT_GT(limits.GetTimeLimitForLevel(1, Evil), 15);
}

}  // namespace
}  // namespace stars
