#include "features/stars/rules/diff_progress_controller.h"

#include "game/core/play/level_controller.h"

namespace stars {

void DiffProgressController::Subscribe(game::LevelController& level, base::GameType gameType) {
  Unsubscribe();
  _secondChance.Dispose();
  _hasStarsToShow = false;
  if (gameType != base::GameType::Default || !IsActive()) return;
  _isFollowing = true;
  DiffProgressStorage& storage = _services.Storage;
  game::BoardModel& board = *level.BoardController().Model();
  // This signal is raised before the level itself handles the last cell, so the level's analytics report
  // already contains the new values.
  _level.Listen(board.CellChanged, [this, &board](const game::CellChangedMeta&) {
    if (board.IsResolved()) OnSolved(board);
  });
  _level.Listen(level.Failed, [this, &storage, lost = level.LevelMetaInfo()](game::FailReason) {
    // This subscription isn't part of `_level`, because the player may get the second chance after leaving
    // the level.
    _secondChance = _services.Events.SecondChance.Subscribe(
        [&storage, lost, streak = storage.Streak()](const game::ILevelMetaInfo* granted) {
          if (granted == lost.get()) storage.SetStreak(streak);
        });
    storage.SetStreak(0);
  });
  const game::LevelConfig& config = board.Config();
  storage.StartLevel(config.LevelId, config.Difficulty,
                     _services.SavedGames.LoadLevelProgress(config.Mode).has_value());
}

void DiffProgressController::Unsubscribe() {
  _level.Clear();
  _isFollowing = false;
  _analytics = {};
}

int DiffProgressController::GetTimeLimit(int levelId, base::LevelDifficulty difficulty) const {
  return _services.TimeLimits ? _services.TimeLimits->GetTimeLimitForLevel(levelId, difficulty) : 0;
}

void DiffProgressController::OnSolved(game::BoardModel& board) {
  _level.Clear();
  DiffProgressStorage& storage = _services.Storage;
  const game::LevelConfig& config = board.Config();
  const game::LevelStatistics& played = board.Data().Statistics;
  const int limit = GetTimeLimit(config.LevelId, config.Difficulty);
  storage.SolveLevel(config.LevelId, config.Difficulty, StarsOf(played.Time1S(), limit, played.AllMistakes));
  _hasStarsToShow = storage.HasStars();

  const LevelAndProgress reached = storage.GetLevelAndProgress(config.Difficulty);
  _analytics.ProgressLevel = reached.Level;
  _analytics.StreakSeries = storage.Streak();
  (storage.HasStars() ? _analytics.OfDifficulty : _analytics.Progress) = reached.Progress;
  if (storage.HasStars()) _analytics.OfLevel = storage.LastResolvedLevelStars();
}

}  // namespace stars
