#include "features/stars/rules/diff_progress_controller.h"

#include "game/core/play/level_controller.h"

namespace stars {

void DiffProgressController::Subscribe(game::LevelController& level, base::GameType gameType) {
  Unsubscribe();
  _streakRestoration.Dispose();
  _hasStarsToShow = false;
  if (gameType != base::GameType::Default || !IsActive()) return;
  _isInLevel = true;
  game::BoardModel& board = *level.BoardController().Model();
  // CellChanged is raised before the win is reported to analytics, so the report includes the new progress.
  _levelSubscriptions.Listen(board.CellChanged, [this, &board](const game::CellChangedMeta&) {
    if (board.IsResolved()) OnLevelSolved(board);
  });
  _levelSubscriptions.Listen(level.Failed, [this, levelInfo = level.LevelMetaInfo()](game::FailReason) {
    OnLevelFailed(levelInfo);
  });
  const game::LevelConfig& config = board.Config();
  const bool hasSavedGame = _services.SavedGames.LoadLevelProgress(config.Mode).has_value();
  _services.Storage.StartLevel(config.LevelId, config.Difficulty, hasSavedGame);
}

// Ends the streak. A second chance restores it.
void DiffProgressController::OnLevelFailed(const std::shared_ptr<game::ILevelMetaInfo>& failedLevel) {
  DiffProgressStorage& storage = _services.Storage;
  const auto restoreStreak = [&storage, failedLevel,
                              streak = storage.Streak()](const game::ILevelMetaInfo* continuedLevel) {
    if (continuedLevel == failedLevel.get()) storage.SetStreak(streak);
  };
  // Keep this subscription after the end of the level, when the player can still get a second chance.
  _streakRestoration = _services.Events.SecondChance.Subscribe(restoreStreak);
  storage.SetStreak(0);
}

void DiffProgressController::Unsubscribe() {
  _levelSubscriptions.Clear();
  _isInLevel = false;
  _analytics = {};
}

int DiffProgressController::GetTimeLimit(int levelId, base::LevelDifficulty difficulty) const {
  return _services.TimeLimits ? _services.TimeLimits->GetTimeLimitForLevel(levelId, difficulty) : 0;
}

void DiffProgressController::OnLevelSolved(game::BoardModel& board) {
  _levelSubscriptions.Clear();
  DiffProgressStorage& storage = _services.Storage;
  const game::LevelConfig& config = board.Config();
  const game::LevelStatistics& statistics = board.Data().Statistics;
  const int timeLimit = GetTimeLimit(config.LevelId, config.Difficulty);
  const int stars = CalculateStars(statistics.Time1S(), timeLimit, statistics.AllMistakes);
  storage.AddSolvedLevel(config.LevelId, config.Difficulty, stars);
  _hasStarsToShow = storage.HasStars();
  UpdateAnalytics(config.Difficulty);
}

void DiffProgressController::UpdateAnalytics(base::LevelDifficulty difficulty) {
  const DiffProgressStorage& storage = _services.Storage;
  const LevelAndProgress newProgress = storage.GetLevelAndProgress(difficulty);
  _analytics.ProgressLevel = newProgress.Level;
  _analytics.LevelsSolvedInARow = storage.Streak();
  if (storage.HasStars()) {
    _analytics.CollectedStars = newProgress.Progress;
    _analytics.EarnedStars = storage.LastResolvedLevelStars();
  } else {
    _analytics.CollectedWins = newProgress.Progress;
  }
}

}  // namespace stars
