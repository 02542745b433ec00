// Tests the rules of the puzzle of the day without starting the game: the leaderboard, the choice of the
// level, and the stored bytes.
#include <gmock/gmock.h>

#include <numeric>
#include <set>

#include "features/puzzle_of_the_day/clock/day_timestamp.h"
#include "features/puzzle_of_the_day/leaderboard/leaderboard_simulation.h"
#include "features/puzzle_of_the_day/leaderboard/name_generator.h"
#include "features/puzzle_of_the_day/leaderboard/score_segments.h"
#include "features/puzzle_of_the_day/rules/level_starter.h"
#include "features/puzzle_of_the_day/screens/texts.h"
#include "features/puzzle_of_the_day/wire/sudoku_of_the_day.h"
#include "tests/serialization/container_help.h"

namespace puzzle_of_the_day {
namespace {

using enum base::LevelDifficulty;
using testing::ElementsAre;

constexpr std::int32_t TenthOfMarch = 1'773'100'800;
// The range of times is divided into segments with equal numbers of players.
constexpr std::array SegmentBoundaries{50.f, 100.f, 200.f, 400.f};  // seconds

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

TEST(DayNames, ConsistOfARandomAdjectiveAndARandomAnimal) {
  constexpr int Adjectives = 127, Animals = 266;
  EXPECT_EQ(NameGenerator::GetName(0, 0), "Adorable Aardvark");
  EXPECT_EQ(NameGenerator::GetName(Adjectives - 1, Animals - 1), "Zealous Zebra");

  constexpr int Seed = 7;
  base::SeededRandom random(Seed), sameRandom(Seed);
  const int adjective = sameRandom.Next(Adjectives);
  const int animal = sameRandom.Next(Animals);
  EXPECT_EQ(NameGenerator::GetName(random), NameGenerator::GetName(adjective, animal));
}

TEST(DayNames, AreRememberedForEachTimeAndOtherwiseUnique) {
  base::SeededRandom expectedRandom(7);
  const std::string firstName = NameGenerator::GetName(expectedRandom);
  const std::string secondName = NameGenerator::GetName(expectedRandom);
  NameGenerator::Names usedNames;
  const auto generateName = [&](int seed, int time) {
    base::SeededRandom random(seed);
    return NameGenerator::Generate(random, time, &usedNames);
  };
  EXPECT_EQ(generateName(7, 1000), firstName);
  EXPECT_EQ(generateName(8, 1000), firstName) << "this time already has a name";
  EXPECT_EQ(generateName(7, 2000), secondName) << "the first name is already used";
}

const SudokuOfTheDayData::Levels ThreeHardLevels{{Hard, {{1, Hard}, {2, Hard}, {3, Hard}}}};

TEST(DayLevels, ChangeWithTheDateButNeverIncludeTheLastLevelOfTheList) {
  constexpr std::int64_t SecondsPerDay = 86400;
  std::set<int> pickedIds;
  for (int day = 0; day < 40; ++day)
    pickedIds.insert(PickLevel(ThreeHardLevels, Hard, TenthOfMarch + day * SecondsPerDay)->Id);
  EXPECT_THAT(pickedIds, ElementsAre(1, 2));
}

TEST(DayLevels, DependOnTheLower32BitsOfTheDate) {
  constexpr std::int64_t SameLower32Bits = TenthOfMarch + (1LL << 32);
  EXPECT_EQ(PickLevel(ThreeHardLevels, Hard, SameLower32Bits)->Id,
            PickLevel(ThreeHardLevels, Hard, TenthOfMarch)->Id);
}

TEST(DayLevels, AreEasierIfThereAreNoneOfTheWantedDifficulty) {
  constexpr int EasyLevel = 5, HardLevel = 1;
  const SudokuOfTheDayData::Levels levels{{Easy, {{EasyLevel, Easy}}}, {Hard, {{HardLevel, Hard}}}};
  EXPECT_EQ(PickLevel(levels, Legend, TenthOfMarch)->Id, HardLevel);
  EXPECT_EQ(PickLevel(levels, Medium, TenthOfMarch)->Id, EasyLevel);
  const SudokuOfTheDayData::Levels noLevels;
  EXPECT_FALSE(PickLevel(noLevels, Hard, TenthOfMarch));
}

TEST(DayPlayers, HaveARandomTotalForEachDateAndDifficulty) {
  base::SeededRandom expectedRandom(TenthOfMarch + static_cast<int>(Hard));
  constexpr int MinPlayers = 200'000, MaxPlayers = 250'000;
  EXPECT_EQ(GetTotalUsersCount(TenthOfMarch, Hard), expectedRandom.Next(MinPlayers, MaxPlayers));
}

TEST(DayPlayers, IncreaseAfterQuartersOfSlightlyDifferentLengths) {
  const auto minutesOfQuarters = SeparateWithDeviation(TenthOfMarch);
  EXPECT_NEAR(std::abs(minutesOfQuarters[0] - 15), 0.1, 1e-5);
  EXPECT_FLOAT_EQ(std::accumulate(minutesOfQuarters.begin(), minutesOfQuarters.end(), 0.f), 60);
}

TEST(DayPlayers, IncreaseEveryQuarterOfAnHour) {
  constexpr float SharePerHour = 1.f / 32;
  constexpr float UnusedShareOfLastHour = 100;  // an hour is only added when it is over
  HourShares shares;
  for (int hour = 1; hour <= 23; ++hour) shares[hour] = SharePerHour;
  shares[24] = UnusedShareOfLastHour;
  const auto countPlayersAt = [&](int hour, int minute) {
    return GetPlayersPassedCount(shares, {2026, 3, 10, hour, minute}, Hard);
  };
  constexpr int PlayersAtMidnight = 200;
  const int totalPlayers = GetTotalUsersCount(TenthOfMarch, Hard);
  const auto getExpectedPlayersAfter = [&](double hours) {
    return PlayersAtMidnight + totalPlayers * SharePerHour * hours;
  };
  const auto minutesOfQuarters = SeparateWithDeviation(TenthOfMarch);
  const double endOfFirstQuarter = minutesOfQuarters[0] / 60;  // hours
  const double endOfSecondQuarter = endOfFirstQuarter + minutesOfQuarters[1] / 60;
  EXPECT_EQ(countPlayersAt(0, 30), PlayersAtMidnight)
      << "the increase is estimated from the previous hour, and the first hour has none";
  EXPECT_NEAR(countPlayersAt(2, 14), getExpectedPlayersAfter(2 + endOfFirstQuarter), 1);
  EXPECT_NEAR(countPlayersAt(2, 15), getExpectedPlayersAfter(2 + endOfSecondQuarter), 1);
  EXPECT_NEAR(countPlayersAt(23, 59), getExpectedPlayersAfter(24), 1);
}

TEST(DayPlaces, DependOnTimesThatIncreaseByPercentages) {
  constexpr float UnusedPercentage = 999;
  EXPECT_THAT(MakeTimeBoundaries({.First = 50, .Last = 400}, std::array{100.f, 100.f, UnusedPercentage}),
              ElementsAre(50, 100, 200, 400));
}

TEST(DayPlaces, AreInterpolatedAndNeverBetterThanFourth) {
  constexpr int TotalPlayers = 250, PlayersPerSegment = 10;
  struct Case {
    const char* description;
    int time, timeOfThirdPlace;  // milliseconds
    int expectedPlace;
  };
  const Case cases[] = {
      {"halfway through the first segment", 80'900, 60'500, TopSpots + 5},
      {"halfway through the second segment", 150'000, 60'500, TopSpots + PlayersPerSegment + 5},
      {"a quarter of the second segment, which is 2.5 places", 125'000, 60'500,
       TopSpots + PlayersPerSegment + 2},
      {"slower than all segments", 999'000, 60'500, TopSpots + 3 * PlayersPerSegment},
      {"one millisecond behind the third place", 150'001, 150'000, 4},
      {"less than a second behind the third place", 60'900, 60'500, 4},
      {"as fast as the first boundary", 50'900, 50'100, 4},
      {"at a boundary, together with the third place", 100'900, 100'100, 4}};
  for (const auto& [description, time, timeOfThirdPlace, expectedPlace] : cases)
    EXPECT_EQ(GeneratePlayerPosition(SegmentBoundaries, TotalPlayers, time, timeOfThirdPlace), expectedPlace)
        << description;
}

TEST(DayCountries, HaveABestTimeByTheWeightsOfTheirSegments) {
  constexpr std::array OnlyThird{0, 0, 1'000'000, 0}, OnlySecond{0, 1, 0, 0};
  EXPECT_EQ(GetFirstPlaceTime(SegmentBoundaries, OnlyThird, TenthOfMarch), 200);
  EXPECT_EQ(GetFirstPlaceTime(SegmentBoundaries, OnlySecond, TenthOfMarch), 50);  // the random number is 0
}

TEST(DayCountries, HaveLargerStepsBetweenTimesIfTheyAreSmall) {
  EXPECT_EQ(GetPlaceDifferenceMax(0.5f), 150);
  EXPECT_EQ(GetPlaceDifferenceMax(1), 100);
  EXPECT_EQ(GetPlaceDifferenceMax(500), 1);
}

struct SimulatedLeaderboards {
  LeaderboardData global{LeaderboardType::Global, 25'000};
  LeaderboardData local{LeaderboardType::Local, 5'000};
};

constexpr int FirstHour = 0, LastHour = 23;

struct SimulationSettings {
  int playerTime;  // milliseconds
  int hour = LastHour;
  float countryShare = 0.2f;
  int daysAfterTenthOfMarch = 0;
};

SimulatedLeaderboards SimulateBothLeaderboards(const SimulationSettings& settings) {
  constexpr std::int32_t SecondsPerDay = 86400;
  SimulatedLeaderboards leaderboards;
  SimulateLeaderboards({.DaySeed = TenthOfMarch + settings.daysAfterTenthOfMarch * SecondsPerDay,
                        .Hour = settings.hour,
                        .PlayerTime = settings.playerTime,
                        .SegmentBoundaries = SegmentBoundaries,
                        .BestTimeInCountry = 50,
                        .CountryShare = settings.countryShare},
                       leaderboards.global, leaderboards.local);
  return leaderboards;
}

// The times on a leaderboard increase in random steps. Returns a list whose element n is the sum of the first
// n steps in milliseconds, for the global leaderboard of TenthOfMarch.
std::vector<int> SumUpTimeSteps() {
  base::SeededRandom random(TenthOfMarch);
  std::vector<int> sums{0};
  while (sums.size() < 30) sums.push_back(sums.back() + random.Next(1, 100) * 10);
  return sums;
}

TEST(DayLeaderboards, HaveABestTimeThatImprovesEveryHour) {
  const std::vector<int> sumsOfTimeSteps = SumUpTimeSteps();
  constexpr int BestTimeAtMidnight = 50'000;
  for (const int hour : {FirstHour, LastHour}) {
    const int hoursUntilMidnight = 24 - hour;
    const int bestTime =
        SimulateBothLeaderboards({.playerTime = 150'000, .hour = hour}).global.Players[0].Time;
    EXPECT_EQ(bestTime, BestTimeAtMidnight + sumsOfTimeSteps[hoursUntilMidnight]);
  }
}

// Returns the entry that follows the player's. The player must not be among the first three.
LeaderboardPlayerData GetEntryAfterPlayer(int playerTime) {
  constexpr std::size_t PlayerIndex = TopSpots;
  return SimulateBothLeaderboards({.playerTime = playerTime}).global.Players[PlayerIndex + 1];
}

TEST(DayLeaderboards, ContinueDirectlyBehindThePlayer) {
  constexpr int PlayerTime = 150'000;  // halfway through the second segment
  constexpr int PlayersPerSegment = 1000;
  constexpr int PlayerPlace = TopSpots + PlayersPerSegment + PlayersPerSegment / 2;
  const LeaderboardPlayerData next = GetEntryAfterPlayer(PlayerTime);
  const int firstTimeStep = SumUpTimeSteps()[1];
  EXPECT_EQ(next.Time, PlayerTime + firstTimeStep);
  EXPECT_EQ(next.GlobalPlace.Place, PlayerPlace + 1);
}

TEST(DayLeaderboards, HaveLargerStepsBetweenLongTimes) {
  constexpr int PlayerTime = 3'600'000;  // one hour
  constexpr int LargeStepFactor = 60;
  const int firstTimeStep = SumUpTimeSteps()[1];
  EXPECT_EQ(GetEntryAfterPlayer(PlayerTime).Time, PlayerTime + firstTimeStep * LargeStepFactor)
      << "long times are shown without hundredths of a second";
}

TEST(DayLeaderboards, HaveNamesThatDependOnTheDateAndTheTime) {
  const LeaderboardPlayerData winner = SimulateBothLeaderboards({.playerTime = 150'000}).global.Players[0];
  base::SeededRandom expectedRandom(ToSeed(TenthOfMarch + winner.Time * 1000LL));
  EXPECT_EQ(winner.Name, NameGenerator::GetName(expectedRandom));
}

TEST(DayLeaderboards, ThePlayerCanReachEachOfTheFirstPlaces) {
  const int thirdTime =
      SimulateBothLeaderboards({.playerTime = 150'000, .hour = FirstHour}).global.Players[2].Time;
  const auto getPlace = [](int playerTime) {
    return SimulateBothLeaderboards({.playerTime = playerTime, .hour = FirstHour}).global.PlayerPlace().Place;
  };
  EXPECT_EQ(getPlace(1000), 1);
  EXPECT_EQ(getPlace(thirdTime), 3);
  EXPECT_EQ(getPlace(thirdTime + 1), 4);
}

void ExpectSortedLeaderboardWithUniqueNames(const LeaderboardData& leaderboard) {
  std::set<std::string> names;
  for (const LeaderboardPlayerData& player : leaderboard.Players) names.insert(player.Name);
  EXPECT_EQ(names.size(), leaderboard.Players.size());
  EXPECT_TRUE(names.contains("Me"));
  EXPECT_TRUE(std::ranges::is_sorted(leaderboard.Players, {}, &LeaderboardPlayerData::Time));
  const auto getPlace = [&](const LeaderboardPlayerData& player) {
    return player.GetPlace(leaderboard.Type).Place;
  };
  EXPECT_TRUE(std::ranges::is_sorted(leaderboard.Players, std::less_equal(), getPlace));
}

TEST(DayLeaderboards, ContainEveryPlayerOnce) {
  constexpr std::size_t EntriesOfACountry = 28;
  for (int day = 0; day < 12; ++day)
    for (const int playerTime : {1000, 52'000, 53'150, 56'000, 150'000})
      for (const float countryShare : {0.2f, 1.f}) {
        SCOPED_TRACE(std::to_string(day) + " " + std::to_string(playerTime));
        const SimulatedLeaderboards leaderboards = SimulateBothLeaderboards({.playerTime = playerTime,
                                                                             .hour = 12 + day,
                                                                             .countryShare = countryShare,
                                                                             .daysAfterTenthOfMarch = day});
        EXPECT_EQ(leaderboards.local.Players.size(), EntriesOfACountry);
        ExpectSortedLeaderboardWithUniqueNames(leaderboards.global);
        ExpectSortedLeaderboardWithUniqueNames(leaderboards.local);
      }
}

}  // namespace

}  // namespace puzzle_of_the_day
