// Manages the player's best scores of the day, the week, the month and all time. Only exists if best scores
// are enabled for the player.
#pragma once

#include "base/terms/global_signals.h"
#include "core/settings/config_controller.h"
#include "features/best_scores/rules/best_scores_serialization_controller.h"
#include "features/statistics/rules/page_features.h"
#include "game/window/window_features.h"
#include "platform/services/feature_config.h"

namespace best_scores {

// Returns true if best scores are enabled for the player. Always false if the puzzle of the day is enabled.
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
  // `file` is the path of "best_scores.dat".
  BestScoresController(const core::IConfigController& config, base::Path file);

  bool Available() const override { return _savedScores.FirstGameStarted(); }
  bool FirstGamePlayed() const { return _savedScores.FirstGamePlayed(); }
  bool SeparateByDifficulty() const override { return _isSeparateByDifficulty; }
  // Whether the win screen also shows the solved board.
  bool HasPreview() const { return _showsBoardOnWinScreen; }

  // --- level events
  void OnNewGameStarted() { _savedScores.SetFirstGameStarted(); }
  void OnPreLevelStarted(const base::LevelSignalData& level);
  void OnLevelResolved(const base::LevelSignalData& level);
  base::DateTime LevelStartedDateTime() const { return _levelStartedDateTime; }
  base::Signal<> LevelStarted;

  // --- scores; `difficulty` is ignored if all difficulties share their best scores
  int GetScore(GetBestScoreArgs args);
  int GetCurrentBestScore(base::LevelDifficulty difficulty, BestScoreType type);
  // Returns the best score to beat next: the lowest one that is at least `currentScore`. If several periods
  // share this score, returns the longest of them.
  std::optional<ScoreTarget> GetScoreTarget(GetBestScoreArgs args, int currentScore);
  // Returns the longest period for which `score` is a new record, or std::nullopt.
  std::optional<BestScoreType> IsHighScore(int score) const;
  void SetScore(base::DateTime date, int score, std::optional<base::LevelDifficulty> difficulty);
  void ResetScore(std::optional<base::LevelDifficulty> difficulty) override;
  void AddBestScores(base::LevelDifficulty difficulty, statistics::StatisticsData& data) override;

  // --- celebration of a new record; the win screen opens after it
  bool RecordWasBeaten() const override { return _recordAnimationInProgress; }
  bool RecordAnimationInProgress() const override { return _recordAnimationInProgress; }
  void StartRecordAnimation() { _recordAnimationInProgress = true; }
  void FinishRecordAnimation();
  // Call this when the level is closed, so that nothing keeps waiting for the celebration.
  void AbandonRecordAnimation() { _recordAnimationInProgress = false; }

 private:
  std::optional<base::LevelDifficulty> GetDifficulty(std::optional<base::LevelDifficulty> difficulty) const {
    return _isSeparateByDifficulty ? difficulty : std::nullopt;
  }

  bool _isSeparateByDifficulty;
  bool _showsBoardOnWinScreen;
  BestScoresSerializationController _savedScores;
  BestScoresDataSnapshot _snapshot{};
  base::DateTime _levelStartedDateTime;
  bool _recordAnimationInProgress = false;
};

}  // namespace best_scores
