/*
 * Creates the tooltip from the layout for the current orientation, aims it at the fast mode button
 * and passes a tap on it to that button. The button is looked up by name each time, beside the
 * hint button. Once the tooltip is shown, a forced layout pass lets the fitter centre it if it is
 * wide.
 */
#include "features/fast_mode_tooltip/screens/fast_mode_tooltip_controller.h"

#include "base/terms/window_ids.h"
#include "core/device/screen_utils.h"
#include "engine/canvas/layout_system.h"
#include "game/window/views/game_window_view.h"
#include "platform/analytics/screens_analytics.h"

namespace fast_mode_tooltip {

namespace {
constexpr float MinimumWideText = 200;
}

void FastModeTooltipController::Describe(engine::Fields& fields) {
  fields("portrait", _portrait);
  fields("landscape", _landscape);
  fields("offsetPortrait", _bubbleOffsetPortrait);
  fields("offsetLandscape", _bubbleOffsetLandscape);
  fields("tool", _fastModeButtonName);
}

void FastModeTooltipController::Show(bool slidesInAndOut, std::function<void()> onClosed) {
  // The previous tooltip must be closed before DestroyChildren removes its node.
  Close();
  platform::ScreensAnalytics::SendScreen("fast_mode_tooltip", base::WindowsId::GameWindow);
  const bool isLandscape = core::ScreenUtils::IsTablet() && core::ScreenUtils::IsLandscape();
  node().DestroyChildren();
  const engine::Template& layout = isLandscape ? _landscape : _portrait;
  _tooltip = layout.Make<game::PopupController>(node());
  // A tap on the tooltip also turns on fast mode, because the tooltip says "Tap here".
  const auto turnOnFastMode = [this] {
    Close();
    // Without a button, the tap just closes the tooltip.
    if (const engine::Node* button = FindFastModeButton()) button->Get<engine::Toggle>()->OnSubmit();
  };
  _tooltip->Listen(_tooltip->node().GetInChildren<ui::VardButton>()->Clicked, turnOnFastMode);
  _tooltip->Fill();
  const std::function<void()> onShown = nullptr;
  const bool staysOpen = !slidesInAndOut;
  _tooltip->Show(GetArrowPosition(isLandscape), onShown, std::move(onClosed), staysOpen);
  engine::LayoutNow(node());  // FastModeTooltipFitter must move the tooltip before the animation starts
}

void FastModeTooltipController::Close() {
  if (_tooltip) _tooltip->Close();
}

const engine::Node* FastModeTooltipController::FindFastModeButton() const {
  const auto* window = node().GetInParents<game::GameWindowView>();
  const engine::Node* hintButton = window ? window->FindHintButton() : nullptr;
  // The search starts from the hint button's parent, so both buttons must be under that node.
  return hintButton ? hintButton->Parent()->Find(_fastModeButtonName) : nullptr;
}

base::Vec2 FastModeTooltipController::GetArrowPosition(bool isLandscape) const {
  const engine::Node* button = FindFastModeButton();
  if (!button) return {};
  const float halfHeight = button->Size().y / 2;
  // The offset is measured from the button's centre. For a height of 80 and a bubble offset of 10,
  // it is 50 in portrait and -50 in landscape, in the button's local units until the transform is
  // applied.
  const float offsetY =
      isLandscape ? -(halfHeight + _bubbleOffsetLandscape) : halfHeight + _bubbleOffsetPortrait;
  return button->WorldTransform().Apply(button->LocalRect().Center() + base::Vec2{0, offsetY});
}

void FastModeTooltipFitter::Describe(engine::Fields& fields) {
  fields("arrow", _arrow);
  fields("text", _text);
}

void FastModeTooltipFitter::OnRectChanged() {
  // The move must happen only once: on a second pass the node's x would already be 0, and the
  // arrow would lose its place.
  if (_isMovedToCenter || core::ScreenUtils::IsTablet() || _text->Size().x < MinimumWideText) return;
  _isMovedToCenter = true;
  // The arrow takes over the node's x before that is cleared. For a node at 60, the arrow gets 60
  // and the node 0.
  _arrow->SetX(node().Position().x);
  node().SetX(0);
}

}  // namespace fast_mode_tooltip
