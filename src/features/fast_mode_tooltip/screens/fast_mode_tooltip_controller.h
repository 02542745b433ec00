// The bubble among the tools of a level: above them, or below them on a tablet that lies on its side.
#pragma once

#include "engine/scene/layout.h"
#include "game/window/popups/popup_controller.h"
#include "game/window/window_features.h"

namespace fast_mode_tooltip {

class FastModeTooltipController final : public engine::Component, public game::IFastModeTooltip {
 public:
  // portrait and landscape (templates with a PopupController), offsetPortrait, offsetLandscape, tool (the
  // name of the one beside the hint that it points at)
  void Describe(engine::Fields& fields) override;

  void Show(std::function<void()> onClosed) override { Show(true, std::move(onClosed)); }
  // Without animation it is there at once, and stays.
  void Show(bool isAnimated, std::function<void()> onClosed);
  void Close() override;

 private:
  const engine::Node* FindTool() const;
  base::Vec2 PlaceOfTip(bool isLandscape) const;

  engine::Template _portrait;
  engine::Template _landscape;
  float _bubbleOffsetPortrait = 0;
  float _bubbleOffsetLandscape = 0;
  std::string _toolName;
  base::Ref<game::PopupController> _tooltip;
};

// A wide bubble would stick out of a phone: it goes to the middle, and only its arrow stays.
class FastModeTooltipFitter final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // arrow, text
  void OnRectChanged() override;

 private:
  base::Ref<engine::Node> _arrow;
  base::Ref<engine::Node> _text;
  bool _isMovedToCenter = false;
};

}  // namespace fast_mode_tooltip
