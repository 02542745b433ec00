#include "game/window/components/game_window_attempts_component.h"

#include "base/terms/window_ids.h"
#include "core/scene/frames.h"
#include "core/services/project_context.h"
#include "game/analytics/sudoku_analytics.h"
#include "game/flow/absence/sleep_controller.h"
#include "game/flow/kinds/game_type_controller.h"
#include "game/flow/scenes/cross_scene_data.h"
#include "game/levels/saves/save_managers.h"
#include "game/screen/bar/in_game_bar_controller.h"

namespace game {

using base::SettingsItemType;
using core::ProjectContext;

namespace {
constexpr float ProgressReportDelay = 0.05f;  // seconds to wait before reporting the progress
// 0 would mean that there is no level to continue.
constexpr float MinProgress = 0.001f;
}  // namespace

void GameWindowAttemptsComponent::Attempt() {
  LevelAnalytics& analytics = Board().Data().Analytics;
  analytics.Add(&LevelAnalyticsData::Attempts);
  const std::string& startScreenId = ProjectContext::Get<CrossSceneData>().StartingGameWindowId;
  const bool isContinued = analytics->Attempts > 1;
  if (isContinued)
    return SudokuAnalytics::SendContinueGame(Board(), startScreenId, GameType(),
                                             ProjectContext::Get<core::IDataProvider>());
  SudokuAnalytics::SendStartAnyGame(Board(), GameType(), startScreenId,
                                    Board().GetSettingsValue(SettingsItemType::MistakesLimit),
                                    Board().GetSettingsValue(SettingsItemType::AutoCheckMistakes));
  ProjectContext::Get<LevelEventsProvider>().LevelStarted.Invoke(Level()->LevelMetaInfo().get(),
                                                                 Board().Config());
}

namespace {
// After a loss, players who return to the game after a long absence are taken to the menu with a delay. This
// isn't needed when the level continues.
void CancelDelayOfReturnToMenu() {
  ProjectContext::Get<SleepController>().RemoveForceQuitDelayRequest(
      std::string(base::WindowsId::GameWindow));
}
}  // namespace

// Grants a second chance. The player may have left the level since they asked for it.
void GameWindowAttemptsComponent::OnSecondChance(const LostLevel& lostLevel) {
  if (!ProjectContext::Get<GameTypeController>().IsInProgress(*lostLevel.Board)) return;
  CancelDelayOfReturnToMenu();
  const bool isLevelStillOpen = Level() != nullptr;
  if (isLevelStillOpen)
    ContinueLostLevel(lostLevel.LevelMetaInfo.get());
  else
    ApplySecondChanceToSaveFile(lostLevel);
}

void GameWindowAttemptsComponent::ContinueLostLevel(const ILevelMetaInfo* info) {
  Window().LostGame = false;
  View().SetZoomEnabled(true);
  // Don't accept input before the offer has closed.
  StopInput();
  SudokuAnalytics::SendSecondChanceTap(Board(), GameType());
  Level()->SecondChance();
  ProjectContext::Get<GameTypeController>().OnSecondChance(info);
  ResetTimeSinceLastAction();
  ShowLimitsInBar();
  ProjectContext::Get<ILastGameResultStore>().Store(std::nullopt);
  Board().SetTimerFrozen(TimerFreezeFactors::AdsShown, false);
}

// The longer ago the last action was, the fewer points the next digit earns.
void GameWindowAttemptsComponent::ResetTimeSinceLastAction() {
  LevelStatistics& statistics = Board().Data().Statistics;
  statistics.LastActionTime = statistics.TimePlayed;
}

void GameWindowAttemptsComponent::ShowLimitsInBar() {
  InGameBarModel& bar = Window().Bar.Model();
  bar.Mistakes.Set(Board().Data().Statistics.Mistakes);
  bar.TimeLimit.Set(Board().Config().TimeLimit);
}

namespace {
// Removes the loss from the statistics, so that it doesn't end a winning streak.
void RevokeLoss(const LostLevel& lostLevel) {
  const ILevelMetaInfo* info = lostLevel.LevelMetaInfo.get();
  ProjectContext::Get<ICommonSaveManager>().RemoveLastStartedLevel(lostLevel.Board->Config().LevelId,
                                                                   GameTypeOf(info));
  ProjectContext::Get<ILastGameResultStore>().Store(std::nullopt);
  ProjectContext::Get<LevelEventsProvider>().SecondChance.Invoke(info);
}

void ReportProgressLater(const BoardModel& board) {
  const float progress = std::max(MinProgress, CalculateLevelProgress(board));
  const auto reportProgress = [progress] {
    ProjectContext::Get<GameTypeController>().OnLevelProgressChanged(progress);
  };
  core::InvokeAction(reportProgress, ProgressReportDelay, core::RealTime::Yes);
}
}  // namespace

// Called if the player left the level before they got the second chance.
void GameWindowAttemptsComponent::ApplySecondChanceToSaveFile(const LostLevel& lostLevel) {
  auto& gameTypes = ProjectContext::Get<GameTypeController>();
  if (!gameTypes.IsInProgress(*lostLevel.Board)) return;
  RevokeLoss(lostLevel);
  GrantSecondChance(*lostLevel.Board, lostLevel.FailReason);
  gameTypes.SaveLevelProgress(*lostLevel.Board);
  ReportProgressLater(*lostLevel.Board);
}

}  // namespace game
