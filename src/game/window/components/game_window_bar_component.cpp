/*
 * Keeps the model of the bar in step with the running level. When a level starts, it subscribes to
 * the board's signals and then fills the bar once, because the signals report only later changes.
 * From then on, timer ticks, changed cells and changed settings update the fields they affect.
 * Cells that become correct are also turned into requests for an advertisement; whether one is
 * shown is decided by the listeners of those signals.
 */
#include "game/window/components/game_window_bar_component.h"

#include "core/services/project_context.h"
#include "game/flow/kinds/game_type_controller.h"
#include "game/screen/bar/in_game_bar_controller.h"

namespace game {

using base::SettingsItemType;
using core::ProjectContext;

// Subscriptions made with Listen() end with the level, so they are made again for each new one.
void GameWindowBarComponent::OnInitialize() {
  Listen(Board().TimerTick, [this](float time) { Window().Bar.Model().PlayTime.Set(time); });
  Listen(Board().AfterCellChanged, [this](const CellChangedMeta&) { OnAfterCellChanged(); });
  Listen(Board().AfterCellStateChanged,
         [this](const CellChangedMeta& meta, CellState state) { OnAfterCellStateChanged(meta, state); });
  Listen(Board().Data().LocalSettings.Changed, [this](SettingsItemType) { UpdateFromLocalSettings(); });
  SetupInGameBar();
  UpdateFromLocalSettings();
}

void GameWindowBarComponent::UnSubscribe() {
  Window().Bar.Unsubscribe();
}

void GameWindowBarComponent::SetupInGameBar() {
  InGameBarModel& bar = Window().Bar.Model();
  const LevelConfig& config = Board().Config();
  const LevelStatistics& statistics = Board().Data().Statistics;
  ProjectContext::Get<GameTypeController>().SetupInGameBar(bar);
  bar.Difficulty.Set(config.Difficulty);
  bar.Score.Set(statistics.Score);
  bar.Mistakes.Set(statistics.Mistakes);
  bar.MaxMistakes.Set(config.MaxMistakesCount);
  bar.PlayTime.Set(statistics.TimePlayed);
  bar.TimeLimit.Set(config.TimeLimit);
}

void GameWindowBarComponent::UpdateFromLocalSettings() {
  InGameBarModel& bar = Window().Bar.Model();
  const LocalLevelSettings& settings = Board().Data().LocalSettings;
  const auto* bestScores = ProjectContext::GetInstance<IBestScoresController>();
  const bool isScoreShownInHeader = bestScores && bestScores->Available();
  const bool isTimerOn = settings.GetValue(SettingsItemType::Timer);
  bar.TimerEnabled.Set(isTimerOn);
  // If best scores are available, the bar hides the score even when its setting is on. Without a
  // best scores controller, the setting alone decides.
  bar.ScoreEnabled.Set(!isScoreShownInHeader && settings.GetValue(SettingsItemType::Score));
  bar.MistakesEnabled.Set(settings.GetValue(SettingsItemType::MistakesLimit));
  // If the timer is turned off, a pause ends as soon as the window accepts input again.
  if (!isTimerOn && bar.Paused.Value()) Window().UnpauseOnSubscribe = true;
}

void GameWindowBarComponent::OnAfterCellChanged() {
  InGameBarModel& bar = Window().Bar.Model();
  const LevelStatistics& statistics = Board().Data().Statistics;
  bar.Mistakes.Set(statistics.Mistakes);
  const auto* animation = ProjectContext::GetInstance<IScoreAnimationController>();
  const bool isScoreAnimated = animation && animation->Enabled();
  // With the animation enabled, the bar keeps its old score here, and the new one goes out only
  // through the signal.
  if (isScoreAnimated)
    ProjectContext::Get<base::GlobalSignals>().ScoreChanged.Invoke(statistics.Score);
  else
    bar.Score.Set(statistics.Score);
}

void GameWindowBarComponent::OnAfterCellStateChanged(const CellChangedMeta& meta, CellState state) {
  if (state != CellState::Ok) return;
  // The digit that resolves the board makes no request here, since the level is over.
  if (!Board().IsResolved())
    InterRequestedOnCellStateChanged.Invoke(GameInterTriggerType::Cells, Board().Config().Difficulty,
                                            Board().Cells().CountEmptyCells());
  // Autocomplete stops here, so the digits it fills in can raise only the request above.
  if (Has(meta.Type, EventType::Autocomplete)) return;
  InterRequestedOnCellChanged.Invoke(GameInterTriggerType::Numbers, Has(meta.Type, EventType::Hint));
}

}  // namespace game
