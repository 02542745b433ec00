// The standard button of all screens. While it is pressed, it changes its colour and shrinks a little. It
// fades when it is disabled, and shows a ring when it has the keyboard focus.
//
//   _onPlay = _play->Subscribe([this] { Play(); });  // as long as `_onPlay` exists
//
// Views of windows should use BaseWindowView::OnClick, which also plays the click sound. Together with an
// EmptyGraphic, this is an invisible area that takes taps.
#pragma once

#include "engine/controls/button.h"

namespace ui {

class VardButton : public engine::Button {
 public:
  // Fields: those of Button, colour, pressedColour, shrinks, focusRing, content (fades while the button is
  // disabled; by default its node)
  void Describe(engine::Fields& fields) override;
  void OnFieldsChanged() override;
  void OnDisable() override;

  // The callbacks are called in the order in which they were added.
  [[nodiscard]] base::Subscription Subscribe(std::function<void()> onClick) {
    return Clicked.Subscribe(std::move(onClick));
  }
  void UnsubscribeAll() { Clicked.UnsubscribeAll(); }

  // For buttons whose colours depend on more than the theme. The layout then doesn't contain colours.
  void SetLook(base::Colour colour, base::Colour pressedColour);

 protected:
  void OnStateChanged(engine::ControlState state, bool atOnce) override;

 private:
  void Shrink(bool isShrunk, bool atOnce);

  base::Colour _colour;
  base::Colour _pressedColour;
  bool _shrinks = true;
  bool _isShrunk = false;
  base::Ref<engine::Node> _focusRing;
  base::Ref<engine::OpacityGroup> _content;
  base::Vec2 _restScale{1, 1};
  engine::Tween _scaling;
};

using VardRaycastButton = VardButton;

}  // namespace ui
