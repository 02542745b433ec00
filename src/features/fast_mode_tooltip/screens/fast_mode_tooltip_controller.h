// The tooltip that points at the fast mode switch. It appears above the tool buttons, or below them on
// tablets in landscape orientation.
#pragma once

#include "engine/scene/layout.h"
#include "game/window/popups/popup_controller.h"
#include "game/window/window_features.h"

namespace fast_mode_tooltip {

class FastModeTooltipController final : public engine::Component, public game::IFastModeTooltip {
 public:
  // Fields: portrait, landscape (templates with a PopupController), offsetPortrait, offsetLandscape, tool
  // (the name of the button that the tooltip points at)
  void Describe(engine::Fields& fields) override;

  void Show(std::function<void()> onClosed) override { Show(true, std::move(onClosed)); }
  // If `slidesInAndOut` is false, the tooltip appears immediately and doesn't close by itself.
  void Show(bool slidesInAndOut, std::function<void()> onClosed);
  void Close() override;

 private:
  const engine::Node* FindFastModeButton() const;
  base::Vec2 GetArrowPosition(bool isLandscape) const;

  engine::Template _portrait;
  engine::Template _landscape;
  float _bubbleOffsetPortrait = 0;
  float _bubbleOffsetLandscape = 0;
  std::string _fastModeButtonName;
  base::Ref<game::PopupController> _tooltip;
};

// Centres a wide tooltip on a phone's screen without moving its arrow.
class FastModeTooltipFitter final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: arrow, text
  void OnRectChanged() override;

 private:
  base::Ref<engine::Node> _arrow;
  base::Ref<engine::Node> _text;
  bool _isMovedToCenter = false;
};

}  // namespace fast_mode_tooltip
