/*
 * Turns the game's calls about levels into signals for the seasonal events. The calls about
 * seasonal levels are first packed into a LevelReport, and the signals are raised directly within
 * the call.
 */
#include "features/seasons/host/app_state_listener.h"

#include "engine/engine.h"

namespace seasons {

namespace {
// Fields that a caller doesn't supply stay at 0, and UsedBoosters stays at its default. A time of
// 0 can therefore mean that no time was given.
LevelReport MakeReport(const game::LiveOpsLevelInfo& info, float progress = 0, int secondsPlayed = 0) {
  return {.EventId = info.EventId,
          .LevelId = info.LOLevelId,
          .Stage = info.Stage,
          .Progress = progress,
          .Time1s = secondsPlayed};
}
}  // namespace

SudokuAppStateListener::SudokuAppStateListener(engine::Engine& engine) {
  _scope.Listen(engine.PauseChanged, [this](bool isPaused) { ApplicationPause.Invoke(isPaused); });
}

void SudokuAppStateListener::OnAnyLevelComplete(base::GameType gameType) {
  OnLevelComplete.Invoke(gameType);
  // A seasonal level raises only the general signal here, and its own report arrives through
  // OnLiveOpsLevelComplete. EventsLimited levels are excluded as well.
  if (gameType != base::GameType::LiveOps && gameType != base::GameType::EventsLimited)
    OnNotLiveOpsLevelComplete();
}

void SudokuAppStateListener::OnLiveOpsLevelStarted(const game::LiveOpsLevelInfo& info) {
  LiveOpsLevelStarted.Invoke(MakeReport(info));
}

void SudokuAppStateListener::OnLiveOpsLevelProgressChanged(const game::LiveOpsLevelInfo& info,
                                                           float progress) {
  // Carries no playing time, so Time1s is 0 even in the middle of a level.
  LiveOpsLevelProgressChanged.Invoke(MakeReport(info, progress));
}

void SudokuAppStateListener::OnLiveOpsLevelFailed(const game::LiveOpsLevelInfo& info, float progress,
                                                  int secondsPlayed) {
  LiveOpsLevelFailed.Invoke(MakeReport(info, progress, secondsPlayed));
}

void SudokuAppStateListener::OnLiveOpsLevelComplete(const game::LiveOpsLevelInfo& info, float progress,
                                                    int secondsPlayed,
                                                    const game::SudokuAnalytics::Boosters& usedBoosters) {
  LevelReport report = MakeReport(info, progress, secondsPlayed);
  // Only the report of a won level includes the boosters.
  report.UsedBoosters = usedBoosters;
  LiveOpsLevelComplete.Invoke(report);
}

}  // namespace seasons
