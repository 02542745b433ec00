#include "features/fast_mode_tooltip/screens/tooltip_component.h"

#include "engine/scene/layout.h"
#include "game/screen/pad/input_view_base.h"
#include "game/window/game_window_controller.h"

namespace fast_mode_tooltip {

namespace {
constexpr std::string_view TapsKey = "fastmode_tooltip_taps_count";
constexpr int DefaultTaps = 3;
constexpr float BubbleRoom = 22;  // the space that the tooltip needs, including its gap to the tools
}  // namespace

void TooltipComponent::OnInitialize() {
  if (!_services.FastMode.IsEnabled() || !Board().Data().FastMode.has_value()) return;
  _manager.emplace(FastModeTooltipManager::Services{_services.Store, *base::Runtime::Current().clock,
                                                    [this] { return TryShow(); }},
                   Board().Config().LevelId, _services.Config.GetConfigValue(TapsKey, DefaultTaps));
  // This signal is raised after the board has handled the tap.
  Listen(Level()->BoardController().View().Cells().CellClick, [this](game::CellPosition at) {
    const game::BoardModelCells& cells = Board().Cells();
    const int digit = cells.GetCell(at);
    _manager->OnCellClick(digit != 0 && digit == cells.GetCellAnswer(at));
  });
  auto& window = static_cast<game::GameWindowController&>(Window().Window);
  Listen(window.Input().Model().NumericInputTypeChanged, [this](game::NumericInputType type) {
    if (type == game::NumericInputType::FastMode) _manager->OnFastModeChosen();
  });
}

bool TooltipComponent::TryShow() {
  if (!View().Tooltips().CanShowTooltip() || !HasRoom()) return false;
  ShowTooltip();
  return true;
}

// On short phones with an advertising banner, the digits are so close to the tools that the tooltip would
// cover them.
bool TooltipComponent::HasRoom() const {
  const engine::Node& hint = *View().HintButtonPlace();
  const auto& pad = *hint.GetInParents<game::InputViewBase>();
  const base::Rect tool = hint.BoundsIn(pad.node());
  const base::Rect digit = pad.NumberButtons().front()->node().BoundsIn(pad.node());
  return std::max(digit.y - tool.Max().y, tool.y - digit.Max().y) >= BubbleRoom;
}

void TooltipComponent::ShowTooltip() {
  if (!_bubbles)
    _bubbles =
        engine::CreateLayout(View().engine(), "layouts/fast_mode_tooltip/tooltip", &View().MessagesLayer());
  static_cast<game::GameWindowController&>(Window().Window).ShowFastModeTooltip();
}

}  // namespace fast_mode_tooltip
