#include "game/window/components/game_window_attempts_component.h"

#include "base/terms/window_ids.h"
#include "core/services/project_context.h"
#include "game/analytics/sudoku_analytics.h"
#include "game/flow/absence/sleep_controller.h"
#include "game/flow/kinds/game_type_controller.h"
#include "game/flow/scenes/cross_scene_data.h"
#include "game/screen/bar/in_game_bar_controller.h"

namespace game {

using base::SettingsItemType;
using core::ProjectContext;

GameWindowAttemptsComponent::GameWindowAttemptsComponent(GameWindowModel& window)
    : GameWindowComponentBase(window),
      _crossSceneData(ProjectContext::Get<CrossSceneData>()),
      _store(ProjectContext::Get<core::IDataProvider>()),
      _events(ProjectContext::Get<LevelEventsProvider>()),
      _lastResult(ProjectContext::Get<ILastGameResultStore>()),
      _gameTypes(ProjectContext::Get<GameTypeController>()),
      _sleep(ProjectContext::Get<SleepController>()) {}

void GameWindowAttemptsComponent::Attempt() {
  LevelAnalytics& analytics = Board().Data().Analytics;
  analytics.Add(&LevelAnalyticsData::Attempts);
  const std::string& startScreenId = _crossSceneData.StartingGameWindowId;
  const bool isContinued = analytics->Attempts > 1;
  if (isContinued) return SudokuAnalytics::SendContinueGame(Board(), startScreenId, GameType(), _store);
  SudokuAnalytics::SendStartAnyGame(Board(), GameType(), startScreenId,
                                    Board().GetSettingsValue(SettingsItemType::MistakesLimit),
                                    Board().GetSettingsValue(SettingsItemType::AutoCheckMistakes));
  _events.LevelStarted.Invoke(Level()->LevelMetaInfo().get(), Board().Config());
}

void GameWindowAttemptsComponent::OnSecondChance(const LostLevel& lostLevel) {
  if (!_gameTypes.IsInProgress(*lostLevel.Board)) return;
  // After a loss, the window delays the return to the menu after a long absence, so that the loss can be
  // reported first. The level isn't lost any more, so there is nothing to wait for.
  _sleep.RemoveForceQuitDelayRequest(std::string(base::WindowsId::GameWindow));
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
  _gameTypes.OnSecondChance(info);
  ResetTimeSinceLastAction();
  ShowLimitsInBar();
  _lastResult.Store(std::nullopt);
  SetTimerFrozen(Board(), TimerFreezeFactors::AdsShown, false);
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

}  // namespace game
