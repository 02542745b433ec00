/*
 * Holds the rules for best scores: whether the player has them, which score to beat next and
 * whether a result is a record. Saved scores live in the serialization controller, which works out
 * the periods. Here they are combined with a snapshot taken when a level starts, so that a result
 * can still be compared with the old records after it has been saved. Difficulties pass through
 * GetDifficulty, which drops them when all difficulties share their scores.
 */
#include "features/best_scores/rules/best_scores_controller.h"

#include "base/runtime.h"

namespace best_scores {

using base::LevelDifficulty;

namespace {
// If the value is 1, all difficulties share their best scores. If it is 2, each difficulty has its own.
constexpr std::string_view TypeKey = "best_scores_type";
constexpr std::string_view PreviewKey = "best_scores_preview";  // if 1, the win screen also shows the board

base::DateTime Today() {
  return base::Runtime::Current().clock->Now().Date();
}
}  // namespace

bool HasBestScores(const platform::FeatureConfig& features, const core::IConfigController& config,
                   bool isPuzzleOfTheDayEnabled) {
  using platform::Feature;
  if (features.IsAlwaysDisabled(Feature::BestScores)) return false;
  // An enabled puzzle of the day takes precedence, unless its own feature flag is always disabled.
  if (isPuzzleOfTheDayEnabled && !features.IsAlwaysDisabled(Feature::SudokuOfTheDay)) return false;
  // A missing type counts as 0 and turns the feature off. For example, type 2 with preview 0 is
  // accepted, but type 3 or preview 2 is not.
  const int type = config.GetConfigValue(TypeKey, 0);
  const int preview = config.GetConfigValue(PreviewKey, 0);
  return (type == 1 || type == 2) && (preview == 0 || preview == 1);
}

// Both settings are read once, so a later change of the configuration doesn't affect this object.
BestScoresController::BestScoresController(const core::IConfigController& config, base::Path file)
    : _isSeparateByDifficulty(config.GetConfigValue(TypeKey, 1) == 2),
      _showsBoardOnWinScreen(config.GetConfigValue(PreviewKey, 1) == 1),
      _savedScores(std::move(file)) {}

void BestScoresController::OnPreLevelStarted(const base::LevelSignalData& level) {
  _levelStartedDateTime = Today();
  // Must come before the signal, so that listeners asking for snapshot scores get those of this
  // level.
  _snapshot = _savedScores.GetSnapshot(_levelStartedDateTime, GetDifficulty(level.Difficulty));
  LevelStarted.Invoke();
}

void BestScoresController::OnLevelResolved(const base::LevelSignalData& level) {
  // Uses the day on which the level ends. A level finished after midnight counts for the new day,
  // although its snapshot belongs to the day before.
  SetScore(Today(), level.Score, level.Difficulty);
}

int BestScoresController::GetScore(GetBestScoreArgs args) {
  // The date and difficulty in `args` have no effect here, as both were fixed when the snapshot
  // was taken.
  if (args.UseSnapshot) return _snapshot.at(static_cast<std::size_t>(args.Type));
  args.LevelDifficulty = GetDifficulty(args.LevelDifficulty);
  return _savedScores.GetScore(args);
}

int BestScoresController::GetCurrentBestScore(LevelDifficulty difficulty, BestScoreType type) {
  return GetScore({difficulty, Today(), type});
}

std::optional<ScoreTarget> BestScoresController::GetScoreTarget(GetBestScoreArgs args, int currentScore) {
  const auto getBestScore = [this, &args](BestScoreType type) {
    args.Type = type;
    return GetScore(args);
  };
  const bool hasAnyScore = getBestScore(BestScoreType::AllTime) != 0;
  if (!hasAnyScore) return std::nullopt;
  std::optional<ScoreTarget> lowestTarget;
  for (const BestScoreType type : BestScoreTypes) {
    const int bestScore = getBestScore(type);
    // A tied score is still to be beaten, because a record needs a strictly higher one. With best
    // scores of 300, 500, 500 and 900 and a current score of 400, the day is skipped, the week
    // sets 500, the month replaces it through `<=`, and 900 is too high, so the result is 500 for
    // the month.
    const bool isStillToBeat = bestScore != 0 && bestScore >= currentScore;
    if (!isStillToBeat) continue;
    if (!lowestTarget || bestScore <= lowestTarget->Score) lowestTarget = {bestScore, type};
  }
  return lowestTarget;
}

std::optional<BestScoreType> BestScoresController::IsHighScore(int score) const {
  // Without an all-time score, the first result is a record whatever its value.
  if (_snapshot.back() == 0) return BestScoreType::AllTime;
  std::optional<BestScoreType> longestPeriod;
  // Periods run from shortest to longest, so the last match wins. A score of 600 against 300, 500,
  // 500 and 900 gives Monthly.
  for (const BestScoreType type : BestScoreTypes)
    if (_snapshot[static_cast<std::size_t>(type)] < score) longestPeriod = type;
  return longestPeriod;
}

void BestScoresController::SetScore(base::DateTime date, int score,
                                    std::optional<LevelDifficulty> difficulty) {
  // Results are dropped until the first new game has been started.
  if (Available()) _savedScores.SetScore(date, score, GetDifficulty(difficulty));
}

void BestScoresController::ResetScore(std::optional<LevelDifficulty> difficulty) {
  _savedScores.ResetScore(GetDifficulty(difficulty));
}

void BestScoresController::AddBestScores(LevelDifficulty difficulty, statistics::StatisticsData& data) {
  data.DailyBestScore = GetCurrentBestScore(difficulty, BestScoreType::Daily);
  data.WeeklyBestScore = GetCurrentBestScore(difficulty, BestScoreType::Weekly);
  data.MonthlyBestScore = GetCurrentBestScore(difficulty, BestScoreType::Monthly);
  data.AllTimeBestScore = GetCurrentBestScore(difficulty, BestScoreType::AllTime);
}

void BestScoresController::FinishRecordAnimation() {
  // The flag is cleared before the signal, so listeners already see the celebration as finished. A
  // repeated call, or one after AbandonRecordAnimation, raises no signal.
  const bool wasInProgress = std::exchange(_recordAnimationInProgress, false);
  if (wasInProgress) RecordAnimationCompleted.Invoke();
}

}  // namespace best_scores
