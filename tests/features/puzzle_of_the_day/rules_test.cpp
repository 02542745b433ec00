// Tests the rules of the puzzle of the day without starting the game: the leaderboard, the choice of the
// level, and the stored bytes.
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

TEST(DaySave, HasAStableFormat) {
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

TEST(DayTimes, HaveAFormatWithOrWithoutHoursAndDays) {
  for (const auto& [milliseconds, text] : {std::pair{59'999, "00:59,99"},
                                           {61'500, "01:01,50"},
                                           {3'599'990, "59:59,99"},
                                           {3'600'000, "01:00:00"},
                                           {90'184'000, "1:01:03:04"}})
    EXPECT_EQ(SudokuOfTheDayTimeFormatter::FormatTime(milliseconds), text);
}

TEST(DayNames, AreUniqueAndDependOnTheTime) {
  constexpr int Adjectives = 127, Animals = 266;
  EXPECT_EQ(NameGenerator::GetName(0, 0), "Adorable Aardvark");
  EXPECT_EQ(NameGenerator::GetName(Adjectives - 1, Animals - 1), "Zealous Zebra");

  base::SeededRandom expectedRandom(7);
  const int adjective = expectedRandom.Next(Adjectives);
  const std::string firstName = NameGenerator::GetName(adjective, expectedRandom.Next(Animals));
  const std::string secondName = NameGenerator::GetName(expectedRandom);
  NameGenerator::Names usedNames;
  const auto generateName = [&](int seed, int time) {
    base::SeededRandom random(seed);
    return NameGenerator::Generate(random, time, &usedNames);
  };
  EXPECT_EQ(generateName(7, 1000), firstName);
  EXPECT_EQ(generateName(8, 1000), firstName) << "players with the same time have the same name";
  EXPECT_EQ(generateName(7, 2000), secondName) << "the first name is already used";
}

TEST(DayLevels, DependOnTheDateAndFallBackToEasierOnes) {
  const SudokuOfTheDayData::Levels levels{{Easy, {{5, Easy}}}, {Hard, {{1, Hard}, {2, Hard}, {3, Hard}}}};
  constexpr std::int64_t SecondsPerDay = 86400;
  std::set<int> pickedIds;
  for (int day = 0; day < 40; ++day)
    pickedIds.insert(PickLevel(levels, Legend, TenthOfMarch + day * SecondsPerDay)->Id);
  EXPECT_THAT(pickedIds, ElementsAre(1, 2));
  EXPECT_EQ(PickLevel(levels, Medium, TenthOfMarch)->Id, 5);
  constexpr std::int64_t SameLower32Bits = TenthOfMarch + (1LL << 32);
  EXPECT_EQ(PickLevel(levels, Hard, SameLower32Bits)->Id, PickLevel(levels, Hard, TenthOfMarch)->Id);
  EXPECT_FALSE(PickLevel({}, Hard, TenthOfMarch));
}

TEST(DayPlayers, IncreaseEveryQuarterOfAnHour) {
  constexpr float SharePerHour = 1.f / 32;
  HourShares shares;
  for (int hour = 1; hour <= 23; ++hour) shares[hour] = SharePerHour;
  constexpr float ShareOfLastHour = 100;  // more than all players
  shares[24] = ShareOfLastHour;
  const int totalPlayers = GetTotalUsersCount(TenthOfMarch, Hard);
  EXPECT_EQ(totalPlayers, base::SeededRandom(TenthOfMarch + 2).Next(200'000, 250'000));
  const auto quarters = SeparateWithDeviation(TenthOfMarch);
  EXPECT_FLOAT_EQ(std::accumulate(quarters.begin(), quarters.end(), 0.f), 60);
  EXPECT_NEAR(std::abs(quarters[0] - 15), 0.1, 1e-5);

  const auto countPlayers = [&](int hour, int minute) {
    return GetPlayersPassedCount(shares, {2026, 3, 10, hour, minute}, Hard);
  };
  constexpr int MinPlayers = 200;
  const auto countPlayersAfter = [&](double hours) {
    return MinPlayers + totalPlayers * SharePerHour * hours;
  };
  EXPECT_EQ(countPlayers(0, 30), MinPlayers);
  EXPECT_NEAR(countPlayers(2, 14), countPlayersAfter(2 + quarters[0] / 60), 1);
  EXPECT_NEAR(countPlayers(2, 15), countPlayersAfter(2 + (quarters[0] + quarters[1]) / 60), 1);
  EXPECT_NEAR(countPlayers(23, 59), countPlayersAfter(24), 1);
}

TEST(DayPlaces, AreInterpolatedAndNeverBetterThanFourth) {
  const auto segments = MakeScoreSegments({.First = 50, .Last = 400}, std::array{100.f, 100.f, 999.f});
  ASSERT_THAT(segments, ElementsAre(50, 100, 200, 400));
  constexpr int TotalPlayers = 250;  // 10 players in each segment
  struct Case {
    int time, timeOfThirdPlace;
    int expectedPlace;
  };
  const Case cases[] = {
      {80'900, 60'500, 8},   {150'000, 60'500, 18}, {125'000, 60'500, 15},  // 2.5 is rounded to 2
      {999'000, 60'500, 33}, {150'001, 150'000, 4}, {50'900, 50'100, 4},    // the first segment
      {100'900, 100'100, 4},                                                // equal limits of a segment
      {60'900, 60'500, 4}};
  for (const auto& [time, timeOfThirdPlace, expectedPlace] : cases)
    EXPECT_EQ(GeneratePlayerPosition(segments, TotalPlayers, time, timeOfThirdPlace), expectedPlace) << time;
}

TEST(DayCountries, HaveABestTimeByTheWeightsOfTheirSegments) {
  constexpr std::array Segments{50.f, 100.f, 200.f, 400.f};
  constexpr std::array OnlyThird{0, 0, 1'000'000, 0}, OnlySecond{0, 1, 0, 0};
  EXPECT_EQ(GetFirstPlaceTime(Segments, OnlyThird, TenthOfMarch), 200);
  EXPECT_EQ(GetFirstPlaceTime(Segments, OnlySecond, TenthOfMarch), 50);  // the random number is 0
}

TEST(DayCountries, HaveLargerStepsBetweenTimesIfTheyAreSmall) {
  EXPECT_EQ(GetPlaceDifferenceMax(0.5f), 150);
  EXPECT_EQ(GetPlaceDifferenceMax(1), 100);
  EXPECT_EQ(GetPlaceDifferenceMax(500), 1);
}

struct Boards {
  LeaderboardData global{LeaderboardType::Global, 25'000};
  LeaderboardData local{LeaderboardType::Local, 5'000};
};

Boards SimulateBoards(int playerTime, int hour = 23, float countryShare = 0.2f, int day = 0) {
  static constexpr std::array Segments{50.f, 100.f, 200.f, 400.f};
  Boards boards;
  SimulateLeaderboards({.DaySeed = TenthOfMarch + day * 86400,
                        .Hour = hour,
                        .PlayerTime = playerTime,
                        .Segments = Segments,
                        .CountryFirstTime = 50,
                        .CountryShare = countryShare},
                       boards.global, boards.local);
  return boards;
}

// The times on a leaderboard increase in random steps. Returns the sum of the first n steps at index n, in
// milliseconds, for the global leaderboard of TenthOfMarch.
std::vector<int> CalculateTimeSteps() {
  base::SeededRandom random(TenthOfMarch);
  std::vector<int> sums{0};
  while (sums.size() < 30) sums.push_back(sums.back() + random.Next(1, 100) * 10);
  return sums;
}

TEST(DayBoards, DependOnTheSeedOfTheDay) {
  const std::vector<int> steps = CalculateTimeSteps();
  constexpr int BestTime = 50'000, PlayerTime = 150'000;
  EXPECT_EQ(SimulateBoards(PlayerTime, 23).global.Players[0].Time, BestTime + steps[1]);
  const LeaderboardData firstHour = SimulateBoards(PlayerTime, 0).global;
  EXPECT_EQ(firstHour.Players[0].Time, BestTime + steps[24]);
  EXPECT_EQ(firstHour.Players[4].Time, PlayerTime + steps[1]);
  EXPECT_EQ(firstHour.Players[4].GlobalPlace.Place, 3 + 1000 + 500 + 1);
  base::SeededRandom nameRandom(ToSeed(TenthOfMarch + firstHour.Players[0].Time * 1000LL));
  EXPECT_EQ(firstHour.Players[0].Name, NameGenerator::GetName(nameRandom));
  constexpr int AnHour = 3'600'000;
  EXPECT_EQ(SimulateBoards(AnHour).global.Players[4].Time, AnHour + steps[1] * 60);
}

TEST(DayBoards, ThePlayerCanReachEachOfTheFirstPlaces) {
  const int thirdTime = SimulateBoards(150'000, 0).global.Players[2].Time;
  const auto getPlace = [](int playerTime) {
    return SimulateBoards(playerTime, 0).global.PlayerPlace().Place;
  };
  EXPECT_EQ(getPlace(1000), 1);
  EXPECT_EQ(getPlace(thirdTime), 3);
  EXPECT_EQ(getPlace(thirdTime + 1), 4);
}

void ExpectSortedBoardWithUniqueNames(const LeaderboardData& board) {
  std::set<std::string> names;
  for (const LeaderboardPlayerData& player : board.Players) names.insert(player.Name);
  EXPECT_EQ(names.size(), board.Players.size());
  EXPECT_TRUE(names.contains("Me"));
  EXPECT_TRUE(std::ranges::is_sorted(board.Players, {}, &LeaderboardPlayerData::Time));
  const auto getPlace = [&](const LeaderboardPlayerData& player) {
    return player.GetPlace(board.Type).Place;
  };
  EXPECT_TRUE(std::ranges::is_sorted(board.Players, std::less_equal(), getPlace));
}

TEST(DayBoards, ContainEveryPlayerOnce) {
  for (int day = 0; day < 12; ++day)
    for (const int playerTime : {1000, 52'000, 53'150, 56'000, 150'000})
      for (const float countryShare : {0.2f, 1.f}) {
        SCOPED_TRACE(std::to_string(day) + " " + std::to_string(playerTime));
        const Boards boards = SimulateBoards(playerTime, 12 + day, countryShare, day);
        EXPECT_EQ(boards.local.Players.size(), 28u);
        ExpectSortedBoardWithUniqueNames(boards.global);
        ExpectSortedBoardWithUniqueNames(boards.local);
      }
}

}  // namespace

}  // namespace puzzle_of_the_day
