/*
 * Connects the board's taps and the input mode to a FastModeTooltipManager, which calls back into
 * TryShow when a tooltip is due. The manager and both listeners are created only if fast mode is
 * enabled and the board has data for it, so the handlers use the manager without checking that it
 * exists.
 */
#include "features/fast_mode_tooltip/screens/tooltip_component.h"

#include "engine/scene/layout.h"
#include "game/screen/pad/input_view_base.h"
#include "game/window/game_window_controller.h"

namespace fast_mode_tooltip {

namespace {
constexpr std::string_view TapsKey = "fastmode_tooltip_taps_count";
constexpr int DefaultTaps = 3;
constexpr float TooltipHeight = 24;
}  // namespace

void TooltipComponent::OnInitialize() {
  const bool isFastModeAvailable = _services.FastMode.IsEnabled() && Board().Data().FastMode.has_value();
  if (!isFastModeAvailable) return;
  const int tapsUntilTooltip = _services.Config.GetConfigValue(TapsKey, DefaultTaps);
  const FastModeTooltipManager::Services services{.Store = _services.Store,
                                                  .Clock = *base::Runtime::Current().clock,
                                                  .TryShow = [this] { return TryShow(); }};
  // The manager must exist before the listeners below are added, because they dereference it.
  _manager.emplace(services, Board().Config().LevelId, tapsUntilTooltip);
  Listen(Level()->BoardController().View().Cells().CellClick,
         [this](game::CellPosition position) { OnCellClick(position); });
  Listen(GameWindow().Input().Model().NumericInputTypeChanged, [this](game::NumericInputType type) {
    // Choosing fast mode by any route counts, not just through the tooltip.
    if (type == game::NumericInputType::FastMode) _manager->OnFastModeChosen();
  });
}

game::GameWindowController& TooltipComponent::GameWindow() const {
  return static_cast<game::GameWindowController&>(Window().Window);
}

// Called after the board has handled the tap, so the cell already contains the new digit.
void TooltipComponent::OnCellClick(game::CellPosition position) {
  const game::BoardModelCells& cells = Board().Cells();
  const int digit = cells.GetCell(position);
  // An empty cell holds 0 and counts as a wrong tap, which ends the run.
  const bool isCorrectDigit = digit != 0 && digit == cells.GetCellAnswer(position);
  _manager->OnCellClick(isCorrectDigit);
}

bool TooltipComponent::TryShow() {
  // Returning false leaves the manager's run at its maximum, so the next correct tap tries again.
  if (!View().Tooltips().CanShowTooltip() || !HasSpaceForTooltip()) return false;
  ShowTooltip();
  return true;
}

// On short phones with an advertising banner, the tooltip would cover the digits.
bool TooltipComponent::HasSpaceForTooltip() const {
  return View().NumberPad().GetToolsGap() >= TooltipHeight;
}

void TooltipComponent::ShowTooltip() {
  // The layout is created on first use, before the window is asked to show the tooltip, and is
  // reused while the reference remains set.
  if (!_tooltipLayout)
    _tooltipLayout = engine::CreateLayout(View().engine(), "layouts/fast_mode_tooltip/tooltip",
                                          &View().Messages().Layer());
  GameWindow().ShowFastModeTooltip();
}

}  // namespace fast_mode_tooltip
