#include "features/seasons/host/app_state_listener.h"

#include "engine/engine.h"

namespace seasons {

SudokuAppStateListener::SudokuAppStateListener(engine::Engine& engine) {
  _scope.Listen(engine.PauseChanged, [this](bool isPaused) { ApplicationPause.Invoke(isPaused); });
}

void SudokuAppStateListener::OnAnyLevelComplete(base::GameType gameType) {
  OnLevelComplete.Invoke(gameType);
  if (gameType != base::GameType::LiveOps && gameType != base::GameType::EventsLimited)
    OnNotLiveOpsLevelComplete();
}

void SudokuAppStateListener::OnLiveOpsLevelStarted(const game::LiveOpsLevelInfo& info) {
  LiveOpsLevelStarted.Invoke({.EventId = info.EventId, .LevelId = info.LOLevelId, .Stage = info.Stage});
}

void SudokuAppStateListener::OnLiveOpsLevelProgressChanged(const game::LiveOpsLevelInfo& info,
                                                           float progress) {
  LiveOpsLevelProgressChanged.Invoke(
      {.EventId = info.EventId, .LevelId = info.LOLevelId, .Progress = progress});
}

void SudokuAppStateListener::OnLiveOpsLevelFailed(const game::LiveOpsLevelInfo& info, float progress,
                                                  int secondsPlayed) {
  LiveOpsLevelFailed.Invoke({.EventId = info.EventId,
                             .LevelId = info.LOLevelId,
                             .Stage = info.Stage,
                             .Progress = progress,
                             .Time1s = secondsPlayed});
}

void SudokuAppStateListener::OnLiveOpsLevelComplete(const game::LiveOpsLevelInfo& info, float progress,
                                                    int secondsPlayed,
                                                    const game::SudokuAnalytics::Boosters& usedBoosters) {
  LiveOpsLevelComplete.Invoke({.EventId = info.EventId,
                               .LevelId = info.LOLevelId,
                               .Stage = info.Stage,
                               .Progress = progress,
                               .Time1s = secondsPlayed,
                               .UsedBoosters = usedBoosters});
}

}  // namespace seasons
