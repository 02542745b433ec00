// The player's best scores of the day, the week, the month and all time: what a running game is chasing, and
// what a won one has beaten. Where the player has no best scores nothing is bound, and every screen does
// without.
#pragma once

#include "base/terms/global_signals.h"
#include "core/settings/config_controller.h"
#include "features/best_scores/rules/best_scores_serialization_controller.h"
#include "features/statistics/rules/page_features.h"
#include "game/window/window_features.h"
#include "platform/services/feature_config.h"

namespace best_scores {

// Never together with the puzzle of the day.
bool HasBestScores(const platform::FeatureConfig& features, const core::IConfigController& config,
                   bool isPuzzleOfTheDayEnabled);

struct ScoreTarget {
  int Score = 0;
  BestScoreType Type = BestScoreType::AllTime;
  friend bool operator==(const ScoreTarget&, const ScoreTarget&) = default;
};

class BestScoresController final : public game::IBestScoresController,
                                   public statistics::IBestScoresStatistics {
 public:
  // `file`: "best_scores.dat".
  BestScoresController(const core::IConfigController& config, base::Path file);

  bool Available() const override { return _store.FirstGameStarted(); }
  bool FirstGamePlayed() const { return _store.FirstGamePlayed(); }
  bool SeparateByDifficulty() const override { return _isSeparateByDifficulty; }
  bool HasPreview() const { return _hasPreview; }  // the win screen still shows the board

  // --- the course of a level
  void OnNewGameStarted() { _store.SetFirstGameStarted(); }
  void OnPreLevelStarted(const base::LevelSignalData& level);
  void OnLevelResolved(const base::LevelSignalData& level);
  base::DateTime LevelStartedDateTime() const { return _levelStartedDateTime; }
  base::Signal<> LevelStarted;

  // --- scores. With one record for all, the difficulty does not matter.
  int GetScore(GetBestScoreArgs args);
  int GetScoreToday(base::LevelDifficulty difficulty, BestScoreType type);
  // The lowest best that the score has not passed; of equal ones the longer period.
  std::optional<ScoreTarget> GetScoreTarget(GetBestScoreArgs args, int currentScore);
  // The longest period whose best, as it was when the level started, the score beats.
  std::optional<BestScoreType> IsHighScore(int score) const;
  void SetScore(base::DateTime date, int score, std::optional<base::LevelDifficulty> difficulty);
  void ResetScore(std::optional<base::LevelDifficulty> difficulty) override;
  void AddBestScores(base::LevelDifficulty difficulty, statistics::StatisticsData& data) override;

  // --- a record is being celebrated; the win screen waits for its end
  bool RecordWasBeaten() const override { return _recordWasBeaten; }
  void SetRecordWasBeaten(bool wasBeaten) { _recordWasBeaten = wasBeaten; }
  bool RecordAnimationInProgress() const override { return _recordAnimationInProgress; }
  void SetRecordAnimationInProgress(bool isInProgress);
  // The level has gone, and nobody is to go on with it.
  void AbandonRecordAnimation() { _recordWasBeaten = _recordAnimationInProgress = false; }

 private:
  std::optional<base::LevelDifficulty> GetDifficulty(std::optional<base::LevelDifficulty> difficulty) const {
    return _isSeparateByDifficulty ? difficulty : std::nullopt;
  }

  bool _isSeparateByDifficulty;
  bool _hasPreview;
  BestScoresSerializationController _store;
  BestScoresDataSnapshot _snapshot{};
  base::DateTime _levelStartedDateTime;
  bool _recordWasBeaten = false;
  bool _recordAnimationInProgress = false;
};

}  // namespace best_scores
