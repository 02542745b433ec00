// Tests how the won puzzles of the day are counted on the statistics pages, and deleted when a page is reset.
#include "base/time_utils.h"
#include "core/services/project_context.h"
#include "features/puzzle_of_the_day/rules/statistics_provider.h"
#include "features/statistics/rules/statistics_pages.h"
#include "tests/support/scenario.h"

namespace puzzle_of_the_day {
namespace {

using core::ProjectContext;
using statistics::StatisticsPages;
using enum base::LevelDifficulty;
using enum base::StatisticsPeriod;

class DayStatistics : public test::ScenarioTest {
 protected:
  void SetUp() override {
    setup.features = {{"me", "statistics", "puzzle_of_the_day"}};
    // Local time is Tuesday, 10 March, 01:30. In UTC, it is still Monday.
    setup.options = "--zone +05:30";
    SetNow({2026, 3, 9, 20, 0, 0, base::DateKind::Utc});
    Start();
  }

  // Looks the controller up on each call, so that after a restart the tests read the data of the
  // new game and not through an old reference.
  static SudokuOfTheDaySerializableData& SavedData() {
    return ProjectContext::Get<SudokuOfTheDaySerializationController>().Data();
  }
  // Stores the win under the timestamp of the day's midnight, with the difficulty as a byte, so a
  // second win on the same day replaces the first.
  static void AddWin(int dayInMarch, base::LevelDifficulty difficulty) {
    const std::int64_t day = base::ConvertToTimestamp(base::DateTime{2026, 3, dayInMarch});
    SavedData().Statistic[static_cast<std::uint64_t>(day)] = static_cast<std::uint8_t>(difficulty);
  }
  static StatisticsPages GetPages() {
    return {{.Ordinary = ProjectContext::Get<statistics::DefaultStatisticsProvider>(),
             .SudokuOfTheDay = &ProjectContext::Get<SudokuOfTheDayStatisticsProvider>()},
            base::GameMode::Classic,
            {Easy, Hard}};
  }
  static constexpr statistics::StatisticsPage HardPage{.Difficulty = Hard};
};

TEST_F(DayStatistics, CountTheWinsOfAWeekByDifficulty) {
  constexpr int Friday = 6, Sunday = 8, Monday = 9, Tuesday = 10;
  AddWin(Friday, Easy);
  for (const int day : {Sunday, Monday, Tuesday}) AddWin(day, Hard);
  // The week starts on Monday: the hard wins of the 9th and 10th give 2, and the one of the 8th
  // falls in the previous week. The easy win of the 6th is left out because the page is for hard
  // levels.
  const auto week = GetPages().Read(HardPage, ThisWeek);
  EXPECT_EQ(week.Current->SudokuOfTheDayWon, 2);
  EXPECT_EQ(week.Previous->SudokuOfTheDayWon, 1);
}

TEST_F(DayStatistics, ChangeAtMidnightInUtc) {
  AddWin(9, Hard);
  // With the local date, the win would belong to yesterday, and the count for today would be 0.
  EXPECT_EQ(GetPages().Read(HardPage, Today).Current->SudokuOfTheDayWon, 1)
      << "it is the 10th in local time, but still the 9th in UTC";
}

TEST_F(DayStatistics, AreResetForOneDifficulty) {
  AddWin(7, Easy);
  AddWin(8, Hard);
  SavedData().PrevLevel = {
      .GlobalPlace = 5, .LocalPlace = 3, .CountryCode = "us", .Difficulty = static_cast<std::uint8_t>(Hard)};
  EXPECT_TRUE(GetPages().Read(HardPage, AllTime).CanReset);
  GetPages().Reset(HardPage);
  EXPECT_FALSE(GetPages().Read(HardPage, AllTime).CanReset);
  // The restart without a regular quit shows that the reset itself saved the data.
  KillAndStart();
  EXPECT_EQ(SavedData().Statistic.size(), 1u) << "only the easy one is left";
  EXPECT_EQ(SavedData().PrevLevel.GlobalPlace, 0) << "the previous puzzle was hard";
}

}  // namespace
}  // namespace puzzle_of_the_day
