// The button of all screens: it answers a press with its colours and by shrinking a little, fades while it is
// switched off, and shows a ring while a key could press it.
//
//   _onPlay = _play->Subscribe([this] { Play(); });     // until the handle ends
//
// A view of a window listens through its OnClick, which adds the click sound. On an EmptyGraphic it is an
// invisible area that takes taps.
#pragma once

#include "engine/controls/button.h"

namespace ui {

class VardButton : public engine::Button {
 public:
  // colour, pressedColour, shrinks, focusRing, content (fades while the button is switched off; none: its
  // node)
  void Describe(engine::Fields& fields) override;
  void OnFieldsChanged() override;
  void OnDisable() override;

  // Listeners run in the order they were added.
  [[nodiscard]] base::Subscription Subscribe(std::function<void()> onClick) {
    return Clicked.Subscribe(std::move(onClick));
  }
  void UnsubscribeAll() { Clicked.UnsubscribeAll(); }

  // For a button whose look depends on more than the theme; the layout then names no colours.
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
