/*
 * Connects the hint panel to the running level: the panel receives the board when the level
 * starts, is told when it ends, and blocks the window's input while it explains a hint. The panel
 * can be null, and then no hint is available and the active type is "none".
 */
#include "game/window/components/game_window_smart_hint_component.h"

#include "core/services/project_context.h"
#include "game/hints/game_hint_board.h"
#include "game/levels/saves/hints_data.h"
#include "game/screen/bar/in_game_bar_controller.h"
#include "game/window/hint/smart_hint_controller.h"

namespace game {

using core::ProjectContext;

void GameWindowSmartHintComponent::OnInitialize() {
  if (SmartHintController* panel = View().SmartHintPanel())
    panel->Init(Board(), Level()->BoardController().View(), Window().Bar.Model(), GameType());
  auto& hintCount = Board().Data().HintsCount;
  // Only an empty count changes: with extra hints, 0 becomes 1, while 2 stays 2.
  if (hintCount.Value() == 0 && ProjectContext::Get<HintsData>().HasExtraHints()) hintCount.Set(1);
}

void GameWindowSmartHintComponent::OnUnInitialize() {
  if (SmartHintController* panel = View().SmartHintPanel()) panel->EndLevel();
}

bool GameWindowSmartHintComponent::SmartHintAvailable() const {
  if (!View().SmartHintPanel() || !Level()) return false;
  return HasSmartHints(Board().Config()) &&
         ProjectContext::Get<base::ISettings>().GetValue(base::SettingsItemType::SmartHint);
}

bool GameWindowSmartHintComponent::ActivateSmartHint() {
  SmartHintController* panel = View().SmartHintPanel();
  const bool isHintShown = panel && panel->ActivateHint();
  // Input may be stopped only after the panel has really opened a hint. Otherwise, OnClose might
  // never come to resume it.
  if (!isHintShown) return false;
  StopInput();
  View().SetZoomEnabled(false);
  _hintClosed = panel->OnClose.Subscribe([this] {
    View().SetZoomEnabled(true);
    ResumeInput();
  });
  return true;
}

std::string GameWindowSmartHintComponent::SmartHintActive() const {
  const SmartHintController* panel = View().SmartHintPanel();
  return panel ? panel->ActiveType() : "none";
}

void GameWindowSmartHintComponent::Subscribe() {
  // The theme selector is closed when the bubble appears, so that the two aren't open together.
  if (SmartHintController* panel = View().SmartHintPanel())
    _promoBubbleShown = panel->OnPromoBubbleShow.Subscribe([this] { View().Header().CloseThemeSelector(); });
}

}  // namespace game
