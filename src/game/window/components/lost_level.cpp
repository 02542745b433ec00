/*
 * Turns a lost level back into one that can be continued: takes back the loss, changes the board,
 * saves it and reports the new progress a little later.
 */
#include "game/window/components/lost_level.h"

#include "core/scene/frames.h"
#include "core/services/project_context.h"
#include "game/core/play/level_controller.h"
#include "game/flow/kinds/game_type_controller.h"
#include "game/levels/saves/save_managers.h"

namespace game {

using core::ProjectContext;

namespace {
constexpr float ProgressReportDelay = 0.05f;  // seconds
constexpr float MinProgress = 0.001f;         // 0 would mean that there is no level to continue

// Removes the loss from the statistics, so that it doesn't end a winning streak.
void RevokeLoss(const LostLevel& lostLevel) {
  const ILevelMetaInfo* info = lostLevel.LevelMetaInfo.get();
  ProjectContext::Get<ICommonSaveManager>().RemoveLastStartedLevel(lostLevel.Board->Config().LevelId,
                                                                   GameTypeOf(info));
  ProjectContext::Get<ILastGameResultStore>().Store(std::nullopt);
  ProjectContext::Get<LevelEventsProvider>().SecondChance.Invoke(info);
}
}  // namespace

void ApplySecondChanceToSaveFile(const LostLevel& lostLevel) {
  auto& gameTypes = ProjectContext::Get<GameTypeController>();
  BoardModel& board = *lostLevel.Board;
  // Must come first, because the steps below change the statistics and the saved progress.
  if (!gameTypes.IsInProgress(board)) return;
  RevokeLoss(lostLevel);
  GrantSecondChance(board, lostLevel.FailReason);
  gameTypes.SaveLevelProgress(board);
  // Calculated after the second chance has changed the board. A progress of 0 becomes 0.001, while
  // 0.4 stays 0.4.
  const float progress = std::max(MinProgress, CalculateLevelProgress(board));
  // Copies the number instead of using the board, so the board doesn't have to exist until the
  // delay has passed.
  const auto reportProgress = [&gameTypes, progress] { gameTypes.OnLevelProgressChanged(progress); };
  core::InvokeAction(reportProgress, ProgressReportDelay, core::RealTime::Yes);
}

}  // namespace game
