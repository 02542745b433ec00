#include "features/best_scores/rules/best_scores_serialization_controller.h"

#include <algorithm>

#include "base/time_utils.h"

namespace best_scores {

using base::DateTime;
using base::LevelDifficulty;

namespace {
using Period = BestScorePeriodSerializableData;

bool BelongToSameTimePeriod(const Period& period, BestScoreType type, DateTime date) {
  // A damaged file may contain a timestamp that isn't a valid date.
  constexpr std::uint64_t MaximumTimestamp = 253'402'000'000;
  if (period.SetTimestamp == 0 || period.SetTimestamp > MaximumTimestamp) return false;
  DateTime scoreDate = base::DayOfTimestamp(static_cast<std::int64_t>(period.SetTimestamp));
  // Treat a score from tomorrow as one from today. The local date can go back by a day when the player
  // travels.
  const DateTime today = date.Date();
  const bool hasLocalDateGoneBack = scoreDate == today.AddDays(1);
  if (hasLocalDateGoneBack) scoreDate = today;
  if (type == BestScoreType::Daily) return scoreDate == today;
  if (type == BestScoreType::Weekly) return base::AreDatesInSameWeek(scoreDate, date);
  return base::AreDatesInSameMonth(scoreDate, date);
}

std::optional<int> GetScoreIfCurrent(const Period& period, BestScoreType type, DateTime date) {
  return BelongToSameTimePeriod(period, type, date) ? std::optional(period.Score) : std::nullopt;
}

Period MakePeriod(DateTime date, int score) {
  return {score, static_cast<std::uint64_t>(base::ToUnixTimestamp(date.Date()))};
}
}  // namespace

BestScoreSerializableData& BestScoresSerializationController::GetData(
    std::optional<LevelDifficulty> difficulty) {
  BestScoresSerializableData& data = _file.EditWithoutSaving();
  return difficulty ? data.BestScoresByDifficulty[static_cast<std::uint8_t>(*difficulty)]
                    : data.UniversalDailyBestScores;
}

int BestScoresSerializationController::GetScore(const GetBestScoreArgs& args) {
  const std::optional<LevelDifficulty> difficulty = args.LevelDifficulty;
  if (difficulty && !_file.Get().BestScoresByDifficulty.contains(static_cast<std::uint8_t>(*difficulty)))
    return 0;
  BestScoreSerializableData& record = GetData(difficulty);
  switch (args.Type) {
    case BestScoreType::Daily:
      return GetScoreIfCurrent(record.DailyBestScore, args.Type, args.DateTime).value_or(0);
    case BestScoreType::Weekly:
      return GetScoreIfCurrent(record.WeeklyBestScore, args.Type, args.DateTime).value_or(0);
    case BestScoreType::Monthly:
      CarryWeeklyScoreIntoNewMonth(record, args.DateTime);
      return record.MonthlyBestSCore.Score;
    case BestScoreType::AllTime:
      return record.AllTimeBestScore;
  }
  return 0;
}

// Starts a new month with the current week's best score, so that the best score of the month is never lower
// than that of the week. Saves the new month immediately, because the score of the week is replaced when the
// next week begins.
void BestScoresSerializationController::CarryWeeklyScoreIntoNewMonth(BestScoreSerializableData& record,
                                                                     DateTime date) {
  if (BelongToSameTimePeriod(record.MonthlyBestSCore, BestScoreType::Monthly, date)) return;
  const auto weeklyScore = GetScoreIfCurrent(record.WeeklyBestScore, BestScoreType::Weekly, date);
  record.MonthlyBestSCore = MakePeriod(date, weeklyScore.value_or(0));
  _file.Save();
}

void BestScoresSerializationController::SetScore(DateTime date, int score,
                                                 std::optional<LevelDifficulty> difficulty) {
  BestScoreSerializableData& record = GetData(difficulty);
  const auto keepBestScore = [&](Period& period, BestScoreType type, int minimumInNewPeriod) {
    const int previousScore = GetScoreIfCurrent(period, type, date).value_or(minimumInNewPeriod);
    period = MakePeriod(date, std::max(score, previousScore));
  };
  keepBestScore(record.DailyBestScore, BestScoreType::Daily, score);
  keepBestScore(record.WeeklyBestScore, BestScoreType::Weekly, score);
  // The best score of the month must never be lower than that of the week.
  keepBestScore(record.MonthlyBestSCore, BestScoreType::Monthly, record.WeeklyBestScore.Score);
  record.AllTimeBestScore = std::max(record.AllTimeBestScore, score);
  _file.Change([](BestScoresSerializableData& data) { data.FirstGamePlayed = true; });
}

void BestScoresSerializationController::ResetScore(std::optional<LevelDifficulty> difficulty) {
  GetData(difficulty) = {};
  _file.Save();
}

BestScoresDataSnapshot BestScoresSerializationController::GetSnapshot(
    DateTime date, std::optional<LevelDifficulty> difficulty) {
  BestScoresDataSnapshot snapshot;
  std::ranges::transform(BestScoreTypes, snapshot.begin(), [&](BestScoreType type) {
    return GetScore({difficulty, date, type});
  });
  return snapshot;
}

void BestScoresSerializationController::SetFirstGameStarted() {
  if (!FirstGameStarted())
    _file.Change([](BestScoresSerializableData& data) { data.FirstGameStarted = true; });
}

}  // namespace best_scores
