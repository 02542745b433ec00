// Tests the best scores of the day, week, month and all time, the next targets, and the saved file. By
// default, the time zone is eight hours behind UTC.
#include <gmock/gmock.h>

#include "base/runtime.h"
#include "features/best_scores/rules/best_scores_controller.h"
#include "tests/core/temporary_folder.h"
#include "tests/features/best_scores/remote_values.h"
#include "tests/serialization/container_help.h"
#include "tests/serialization/stored_record.h"
#include "tests/support/test_config.h"

namespace best_scores {
namespace {

using base::DateTime;
using enum BestScoreType;
using enum base::LevelDifficulty;
using DayWeekMonthAllTime = std::array<int, 4>;

constexpr double UtcOffset = -8;  // hours
constexpr double SecondsPerHour = 3600;

class BestScores : public testing::Test {
 protected:
  BestScores() { Restart(SharedRecords); }
  void Restart(int recordsSetting) {
    _scores.emplace(test::TestConfig("best_scores_type", recordsSetting), _file);
  }
  // Sets the clock to 23:00 local time on `day`. In UTC, the next day has already begun.
  void SetEveningOf(DateTime day) {
    const DateTime localTime = day.AddSeconds(23 * SecondsPerHour);
    static_cast<base::SimulatedClock&>(*_runtime.clock)
        .SetUtc(localTime.AddSeconds(-UtcOffset * SecondsPerHour));
  }
  void StartLevel(base::LevelDifficulty difficulty = Easy) {
    _scores->OnNewGameStarted();
    _scores->OnPreLevelStarted({.Difficulty = difficulty});
  }
  void FinishLevel(int score, base::LevelDifficulty difficulty = Easy) {
    _scores->OnLevelResolved({.Score = score, .Difficulty = difficulty});
  }
  void WinOn(DateTime day, int score, base::LevelDifficulty difficulty = Easy) {
    SetEveningOf(day);
    StartLevel(difficulty);
    FinishLevel(score, difficulty);
  }
  DayWeekMonthAllTime GetBestScores(base::LevelDifficulty difficulty = Easy) {
    return {_scores->GetCurrentBestScore(difficulty, Daily), _scores->GetCurrentBestScore(difficulty, Weekly),
            _scores->GetCurrentBestScore(difficulty, Monthly),
            _scores->GetCurrentBestScore(difficulty, AllTime)};
  }
  std::optional<BestScoreType> FindPeriodOfRecord(int score) const { return _scores->IsHighScore(score); }

  base::Runtime _runtime{
      std::make_unique<base::SimulatedClock>(DateTime(2026, 3, 1), base::TimeSpan::FromHours(UtcOffset))};
  core::TemporaryFolder _folder;
  base::Path _file = _folder.path / "best_scores.dat";
  std::optional<BestScoresController> _scores;
};

TEST_F(BestScores, ExpireWithTheirPeriodButAMonthStartsWithTheScoreOfItsWeek) {
  struct Win {
    std::string weekday;
    DateTime day;
    int score;
    DayWeekMonthAllTime bestScoresAfterwards;
  };
  const Win wins[] = {
      {"Sunday", {2026, 3, 29}, 900, {900, 900, 900, 900}},
      {"Monday", {2026, 3, 30}, 500, {500, 500, 900, 900}},
      {"Monday", {2026, 3, 30}, 400, {500, 500, 900, 900}},
      {"Wednesday", {2026, 4, 1}, 300, {300, 500, 500, 900}},
      {"Monday", {2026, 6, 1}, 200, {200, 200, 200, 900}},
      {"Thursday", {2026, 12, 31}, 700, {700, 700, 700, 900}},
      {"Friday", {2027, 1, 1}, 100, {100, 100, 100, 900}},
      {"Saturday", {2028, 1, 1}, 50, {50, 50, 50, 900}},
  };
  for (const auto& [weekday, day, score, bestScoresAfterwards] : wins) {
    WinOn(day, score);
    Restart(SharedRecords);
    EXPECT_EQ(GetBestScores(Hard), bestScoresAfterwards) << weekday << ", score " << score;
  }
}

TEST_F(BestScores, AreKeptWhenThePlayerTravelsWestOverMidnight) {
  const DateTime sunday(2026, 5, 31), monday(2026, 6, 1);
  const auto setLocalTime = [&](DateTime day, double hour, double utcOffset) {
    const DateTime utc = day.AddSeconds((hour - utcOffset) * SecondsPerHour);
    _runtime.clock = std::make_unique<base::SimulatedClock>(utc, base::TimeSpan::FromHours(utcOffset));
  };
  const DayWeekMonthAllTime bestScores{700, 700, 700, 700};
  setLocalTime(monday, 0, 1);
  StartLevel();
  FinishLevel(700);
  for (const auto& [hour, utcOffset] : {std::pair{23.0, 1.0}, {22.0, 0.0}, {14.0, -8.0}}) {
    setLocalTime(monday, hour, utcOffset);
    EXPECT_EQ(GetBestScores(), bestScores) << utcOffset;
  }
  setLocalTime(sunday, 16, -8);
  EXPECT_EQ(GetBestScores(), bestScores) << "an hour after the win, the player is where it is still Sunday";
}

TEST_F(BestScores, ReadingThemInANewMonthSavesTheScoreOfTheWeekAsThatOfTheMonth) {
  const DateTime tuesday(2026, 3, 31), wednesday(2026, 4, 1), threeWeeksLater(2026, 4, 22);
  WinOn(tuesday, 500);
  const auto fileInMarch = base::ReadFile(_file);
  SetEveningOf(wednesday);
  EXPECT_EQ(GetBestScores(), (DayWeekMonthAllTime{0, 500, 500, 500}))
      << "the best score of the month can't be lower than that of the week";
  EXPECT_NE(base::ReadFile(_file), fileInMarch);
  SetEveningOf(threeWeeksLater);
  EXPECT_EQ(GetBestScores(), (DayWeekMonthAllTime{0, 0, 500, 500}));
}

TEST_F(BestScores, AnyScoreIsARecordInTheFirstLevel) {
  WinOn({2026, 2, 1}, 1200);
  EXPECT_EQ(FindPeriodOfRecord(0), AllTime);
}

TEST_F(BestScores, TheLowestBestScoreThatIsNotBeatenIsTheTarget) {
  WinOn({2026, 2, 1}, 1200);
  WinOn({2026, 3, 9}, 800);
  WinOn({2026, 3, 10}, 500);
  StartLevel();
  const auto getTarget = [&](int currentScore) {
    return _scores->GetScoreTarget({Easy, _scores->LevelStartedDateTime()}, currentScore);
  };
  EXPECT_EQ(getTarget(500), (ScoreTarget{500, Daily}));
  EXPECT_EQ(getTarget(510), (ScoreTarget{800, Monthly}));
  EXPECT_EQ(getTarget(1300), std::nullopt);
}

TEST_F(BestScores, ARecordIsComparedWithTheBestScoresAtTheStartOfTheLevel) {
  WinOn({2026, 2, 1}, 1200);
  WinOn({2026, 3, 9}, 800);
  WinOn({2026, 3, 10}, 500);
  StartLevel();
  const DateTime nextDay(2026, 3, 11);
  SetEveningOf(nextDay);
  FinishLevel(450);
  EXPECT_EQ(GetBestScores(), (DayWeekMonthAllTime{450, 800, 800, 1200}));
  EXPECT_EQ(FindPeriodOfRecord(500), std::nullopt);
  EXPECT_EQ(FindPeriodOfRecord(800), Daily);
  EXPECT_EQ(FindPeriodOfRecord(900), Monthly);
  EXPECT_EQ(FindPeriodOfRecord(1201), AllTime);
}

TEST_F(BestScores, AResetDeletesTheRecordsOfItsDifficultyOrTheSharedOnes) {
  const std::pair<int, DayWeekMonthAllTime> cases[] = {{SharedRecords, {}},
                                                       {RecordsPerDifficulty, {300, 300, 300, 300}}};
  for (const auto& [recordsSetting, easyScoresAfterwards] : cases) {
    Restart(recordsSetting);
    WinOn({2026, 3, 10}, 300, Easy);
    WinOn({2026, 3, 10}, 700, Hard);
    _scores->ResetScore(Hard);
    Restart(recordsSetting);
    EXPECT_EQ(GetBestScores(Hard), DayWeekMonthAllTime{});
    EXPECT_EQ(GetBestScores(Easy), easyScoresAfterwards);
    EXPECT_TRUE(_scores->FirstGamePlayed());
  }
}

TEST_F(BestScores, NothingCountsBeforeALevelWasOpened) {
  FinishLevel(5);
  EXPECT_FALSE(_scores->Available());
  EXPECT_FALSE(_scores->FirstGamePlayed());
  EXPECT_FALSE(base::FileExists(_file));
}

TEST_F(BestScores, HaveAStableFileFormat) {
  Restart(RecordsPerDifficulty);
  EXPECT_EQ(GetBestScores(Evil), DayWeekMonthAllTime{});  // reading doesn't add an entry for this difficulty
  WinOn({2026, 3, 10}, 0x1234, Hard);

  const auto describeBestScores = [](const std::string& score, const std::string& startOfDay) {
    const std::string period = score + startOfDay;
    return period + period + period + score;  // day, week, month and all time
  };
  // The day began at 08:00 UTC, which is midnight in local time.
  const std::string hardScores = describeBestScores("34 12 00 00 ", "80 CF AF 69 00 00 00 00 ");
  const std::string emptySharedScores = describeBestScores("00 00 00 00 ", "00 00 00 00 00 00 00 00 ");
  const std::string marker = "01 ", difficultyCount = "01 00 ", hard = "02 ";
  const std::string firstGamePlayed = "01 ", firstGameStarted = "01 ";
  const base::Bytes content = serialization::Hex(marker + difficultyCount + hard + hardScores +
                                                 emptySharedScores + firstGamePlayed + firstGameStarted);

  const serialization::StoredRecord stored = serialization::SplitRecord(base::ReadFile(_file).value());
  EXPECT_EQ(stored.header, serialization::Hex("01 1E 00 01 00 13 00 00 00 1C 00 2F 00 00 00 55 00 00 00"));
  EXPECT_EQ(stored.content, content);
}

}  // namespace
}  // namespace best_scores
