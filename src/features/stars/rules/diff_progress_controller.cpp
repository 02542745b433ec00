#include "features/stars/rules/diff_progress_controller.h"

#include "game/core/play/level_controller.h"

namespace stars {

void DiffProgressController::Subscribe(game::LevelController& level, base::GameType gameType) {
  Unsubscribe();
  _secondChanceSubscription.Dispose();
  _hasStarsToShow = false;
  if (gameType != base::GameType::Default || !IsActive()) return;
  _isInLevel = true;
  DiffProgressStorage& storage = _services.Storage;
  game::BoardModel& board = *level.BoardController().Model();
  // This signal is raised before the level itself handles the last cell, so the level's analytics report
  // already contains the new values.
  _levelSubscriptions.Listen(board.CellChanged, [this, &board](const game::CellChangedMeta&) {
    if (board.IsResolved()) OnSolved(board);
  });
  _levelSubscriptions.Listen(
      level.Failed, [this, &storage, failedLevel = level.LevelMetaInfo()](game::FailReason) {
        // This subscription isn't part of `_levelSubscriptions`, because the player may get the second chance
        // after leaving the level.
        _secondChanceSubscription = _services.Events.SecondChance.Subscribe(
            [&storage, failedLevel, streak = storage.Streak()](const game::ILevelMetaInfo* continuedLevel) {
              if (continuedLevel == failedLevel.get()) storage.SetStreak(streak);
            });
        storage.SetStreak(0);
      });
  const game::LevelConfig& config = board.Config();
  storage.StartLevel(config.LevelId, config.Difficulty,
                     _services.SavedGames.LoadLevelProgress(config.Mode).has_value());
}

void DiffProgressController::Unsubscribe() {
  _levelSubscriptions.Clear();
  _isInLevel = false;
  _analytics = {};
}

int DiffProgressController::GetTimeLimit(int levelId, base::LevelDifficulty difficulty) const {
  return _services.TimeLimits ? _services.TimeLimits->GetTimeLimitForLevel(levelId, difficulty) : 0;
}

void DiffProgressController::OnSolved(game::BoardModel& board) {
  _levelSubscriptions.Clear();
  DiffProgressStorage& storage = _services.Storage;
  const game::LevelConfig& config = board.Config();
  const game::LevelStatistics& statistics = board.Data().Statistics;
  const int timeLimit = GetTimeLimit(config.LevelId, config.Difficulty);
  storage.SolveLevel(config.LevelId, config.Difficulty,
                     CalculateStars(statistics.Time1S(), timeLimit, statistics.AllMistakes));
  _hasStarsToShow = storage.HasStars();

  const LevelAndProgress newProgress = storage.GetLevelAndProgress(config.Difficulty);
  _analytics.ProgressLevel = newProgress.Level;
  _analytics.StreakSeries = storage.Streak();
  if (storage.HasStars()) {
    _analytics.OfDifficulty = newProgress.Progress;
    _analytics.OfLevel = storage.LastResolvedLevelStars();
  } else {
    _analytics.Progress = newProgress.Progress;
  }
}

}  // namespace stars
