// Tests the rules of the puzzle of the day on plain data: the leaderboard, the choice of the level, and the
// stored bytes.
#include <gmock/gmock.h>

#include <numeric>
#include <set>

#include "features/puzzle_of_the_day/clock/day_timestamp.h"
#include "features/puzzle_of_the_day/clock/time_formatter.h"
#include "features/puzzle_of_the_day/leaderboard/leaderboard_simulation.h"
#include "features/puzzle_of_the_day/leaderboard/name_generator.h"
#include "features/puzzle_of_the_day/leaderboard/score_segments.h"
#include "features/puzzle_of_the_day/rules/level_starter.h"
#include "features/puzzle_of_the_day/wire/sudoku_of_the_day.h"
#include "tests/serialization/container_help.h"

namespace puzzle_of_the_day {
namespace {

using enum base::LevelDifficulty;
using testing::ElementsAre;

constexpr std::int32_t TenthOfMarch = 1'773'100'800;

TEST(DaySave, IsStoredByteForByte) {
  EXPECT_EQ(serialization::Serialize(SudokuOfTheDaySerializableData{})->size(), 150u);
  const SudokuOfTheDaySerializableData record{.PassedLevel = {1, 2, 3, 4, 5, "us", 6, 1.f},
                                              .PrevLevel = {.GlobalPlace = 9},
                                              .SavedLevel = {7, 8, 2, {0xAB}},
                                              .Statistic = {{1, 6}},
                                              .TutorialCompleted = true,
                                              .FinishPopupLastShowTimestamp = 10};
  const auto bytes = serialization::Hex(
      "01 14 00 01 00 13 00 00 00 2F 00 42 00 00 00 5F 00 00 00 "
      "C8 07 01 CA 02 CA 03 C9 04 D3 CF C9 05 C8 06 CF 07 C8 "
      "CA 08 01 CF 02 CC 03 CC 04 CC 05 CB 06 D0 07 C9 08 D5 "
      "C9 04 01 CF 02 CB 03 C9 04 D1 C9 C8 "
      "01 00 00 00 00 00 00 00 02 00 00 00 03 00 00 00 04 00 00 00 05 00 02 00 75 73 06 00 00 80 3F "
      "00 00 00 00 00 00 00 00 09 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 "
      "07 00 00 00 00 00 00 00 08 00 02 01 00 AB "
      "01 00 01 00 00 00 00 00 00 00 06 01 0A 00 00 00 00 00 00 00 00");
  EXPECT_EQ(serialization::Serialize(record), bytes);
  EXPECT_EQ(serialization::TryDeserialize<SudokuOfTheDaySerializableData>(bytes), record);
}

TEST(DayTimes, HaveThreeForms) {
  for (const auto& [milliseconds, text] : {std::pair{59'999, "00:59,99"},
                                           {61'500, "01:01,50"},
                                           {3'599'990, "59:59,99"},
                                           {3'600'000, "01:00:00"},
                                           {90'184'000, "1:01:03:04"}})
    EXPECT_EQ(SudokuOfTheDayTimeFormatter::FormatTime(milliseconds), text);
}

TEST(DayNames, AreUniqueAndDependOnTheTime) {
  EXPECT_EQ(NameGenerator::GetName(0, 0), "Adorable Aardvark");
  EXPECT_EQ(NameGenerator::GetName(126, 265), "Zealous Zebra");
  base::SeededRandom expectedRandom(7);
  const int adjective = expectedRandom.Next(127);
  const std::string first = NameGenerator::GetName(adjective, expectedRandom.Next(266));
  NameGenerator::Names usedNames;
  const auto generateName = [&](int seed, int time) {
    base::SeededRandom random(seed);
    return NameGenerator::Generate(random, time, &usedNames);
  };
  EXPECT_EQ(generateName(7, 1000), first);
  EXPECT_EQ(generateName(8, 1000), first);
  EXPECT_EQ(generateName(7, 2000), NameGenerator::GetName(expectedRandom));
}

TEST(DayLevels, DependOnTheDateAndFallBackToEasierOnes) {
  const SudokuOfTheDayData::Levels levels{{Easy, {{5, Easy}}}, {Hard, {{1, Hard}, {2, Hard}, {3, Hard}}}};
  std::set<int> picked;
  for (std::int64_t day = TenthOfMarch; day < TenthOfMarch + 40 * 86400; day += 86400)
    picked.insert(PickLevel(levels, Legend, day)->Id);
  EXPECT_THAT(picked, ElementsAre(1, 2));
  EXPECT_EQ(PickLevel(levels, Medium, TenthOfMarch)->Id, 5);
  EXPECT_EQ(PickLevel(levels, Hard, TenthOfMarch + (1LL << 32))->Id,
            PickLevel(levels, Hard, TenthOfMarch)->Id);
  EXPECT_FALSE(PickLevel({}, Hard, TenthOfMarch));
}

TEST(DayPlayers, IncreaseEveryHour) {
  HourShares shares;
  for (int hour = 1; hour <= 24; ++hour) shares[hour] = hour == 24 ? 100 : 1.f / 32;
  const int totalPlayers = GetTotalUsersCount(TenthOfMarch, Hard);
  EXPECT_EQ(totalPlayers, base::SeededRandom(TenthOfMarch + 2).Next(200'000, 250'000));
  const auto quarters = SeparateWithDeviation(TenthOfMarch);
  EXPECT_FLOAT_EQ(std::accumulate(quarters.begin(), quarters.end(), 0.f), 60);
  EXPECT_NEAR(std::abs(quarters[0] - 15), 0.1, 1e-5);
  const auto getCount = [&](int hour, int minute) {
    return GetPlayersPassedCount(shares, {2026, 3, 10, hour, minute}, Hard);
  };
  EXPECT_EQ(getCount(0, 30), 200);
  EXPECT_NEAR(getCount(2, 14), 200 + totalPlayers / 32.0 * (2 + quarters[0] / 60), 1);
  EXPECT_NEAR(getCount(2, 15), 200 + totalPlayers / 32.0 * (2 + (quarters[0] + quarters[1]) / 60), 1);
  EXPECT_NEAR(getCount(23, 59), 200 + totalPlayers / 32.0 * 24, 1);
}

TEST(DayPlaces, AreInterpolatedAndNeverBetterThanFourth) {
  const auto segments = MakeScoreSegments({.First = 50, .Last = 400}, std::array{100.f, 100.f, 999.f});
  ASSERT_THAT(segments, ElementsAre(50, 100, 200, 400));
  // With 250 players, each segment has 10 players.
  const std::tuple<int, int, int> cases[] = {
      {80'900, 60'500, 8},   {150'000, 60'500, 18}, {125'000, 60'500, 15},  // 2.5 is rounded to 2
      {999'000, 60'500, 33}, {150'001, 150'000, 4}, {50'900, 50'100, 4},    // the first segment
      {100'900, 100'100, 4},                                                // equal limits of a segment
      {60'900, 60'500, 4}};
  for (const auto& [time, third, place] : cases)
    EXPECT_EQ(GeneratePlayerPosition(segments, 250, time, third), place) << time;
  EXPECT_EQ(GetFirstPlaceTime(segments, std::array{0, 0, 1'000'000, 0}, TenthOfMarch), 200);
  EXPECT_EQ(GetFirstPlaceTime(segments, std::array{0, 1, 0, 0}, TenthOfMarch), 50);  // the random number is 0
  EXPECT_THAT((std::array{GetPlaceDifferenceMax(0.5f), GetPlaceDifferenceMax(1), GetPlaceDifferenceMax(500)}),
              ElementsAre(150, 100, 1));
}

std::array<LeaderboardData, 2> Simulate(int time, int hour = 23, float share = 0.2f, int day = 0) {
  static constexpr std::array Segments{50.f, 100.f, 200.f, 400.f};
  std::array boards{LeaderboardData{LeaderboardType::Global, 25'000},
                    LeaderboardData{LeaderboardType::Local, 5'000}};
  SimulateLeaderboards({TenthOfMarch + day * 86400, hour, time, Segments, 50, share}, boards[0], boards[1]);
  return boards;
}

TEST(DayBoards, DependOnTheSeedOfTheDay) {
  base::SeededRandom random(TenthOfMarch);
  std::vector<int> sums{0};
  while (sums.size() < 30) sums.push_back(sums.back() + random.Next(1, 100) * 10);
  EXPECT_EQ(Simulate(150'000, 23)[0].Players[0].Time, 50'000 + sums[1]);
  const LeaderboardData early = Simulate(150'000, 0)[0];
  EXPECT_EQ(early.Players[0].Time, 50'000 + sums[24]);
  EXPECT_EQ(early.Players[4].Time, 150'000 + sums[1]);
  EXPECT_EQ(early.Players[4].GlobalPlace.Place, 3 + 1000 + 500 + 1);
  base::SeededRandom name(ToSeed(TenthOfMarch + early.Players[0].Time * 1000LL));
  EXPECT_EQ(early.Players[0].Name, NameGenerator::GetName(name));
  EXPECT_EQ(Simulate(3'600'000)[0].Players[4].Time, 3'600'000 + sums[1] * 60);

  const int third = early.Players[2].Time;
  EXPECT_EQ(Simulate(1000, 0)[0].PlayerPlace().Place, 1);
  EXPECT_EQ(Simulate(third, 0)[0].PlayerPlace().Place, 3);
  EXPECT_EQ(Simulate(third + 1, 0)[0].PlayerPlace().Place, 4);
}

TEST(DayBoards, ContainEveryPlayerOnce) {
  for (int day = 0; day < 12; ++day)
    for (const int time : {1000, 52'000, 53'150, 56'000, 150'000})
      for (const float share : {0.2f, 1.f}) {
        const auto boards = Simulate(time, 12 + day, share, day);
        EXPECT_EQ(boards[1].Players.size(), 28u);
        for (const LeaderboardData& board : boards) {
          std::set<std::string> names;
          for (const auto& entry : board.Players) names.insert(entry.Name);
          EXPECT_EQ(names.size(), board.Players.size());
          EXPECT_TRUE(names.contains("Me"));
          EXPECT_TRUE(std::ranges::is_sorted(board.Players, {}, &LeaderboardPlayerData::Time));
          const auto placeOf = [&](const auto& entry) { return entry.GetPlace(board.Type).Place; };
          EXPECT_TRUE(std::ranges::is_sorted(board.Players, std::less_equal(), placeOf))
              << day << " " << time;
        }
      }
}

}  // namespace

}  // namespace puzzle_of_the_day
