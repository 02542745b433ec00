// The standard button of the game. It changes colour while pressed, fades when disabled, and shows a ring
// when it has the keyboard focus. If its graphic has a RaisedEdge, the face moves down while the button is
// pressed or disabled. Otherwise, a pressed button shrinks a little.
//
//   _onPlay = _play->Subscribe([this] { Play(); });  // subscribed for as long as `_onPlay` exists
//
// In windows, use BaseWindowView::OnClick instead, which also plays the click sound. To make an area tappable
// without drawing anything, combine a VardButton with an EmptyGraphic.
#pragma once

#include "engine/controls/button.h"

namespace ui {

class VardButton : public engine::Button {
 public:
  // Fields: colour, pressedColour, shrinks, focusRing, content (the node that fades while the button is
  // disabled; by default the button's own node); plus those of Button
  void Describe(engine::Fields& fields) override;
  void OnFieldsChanged() override;
  void OnDisable() override;

  // Callbacks run in the order they were added.
  [[nodiscard]] base::Subscription Subscribe(std::function<void()> onClick) {
    return Clicked.Subscribe(std::move(onClick));
  }
  void UnsubscribeAll() { Clicked.UnsubscribeAll(); }

  // For buttons whose colours don't only depend on the theme. Omit the colours from their layouts.
  void SetButtonColours(base::Colour colour, base::Colour pressedColour);

 protected:
  void OnStateChanged(engine::ControlState state, bool isInstant) override;

 private:
  void ShowPressed(bool isPressed, bool isInstant);
  void SetShrunk(bool isShrunk, bool isInstant);

  base::Colour _colour;
  base::Colour _pressedColour;
  bool _shrinks = true;
  bool _isShrunk = false;
  base::Ref<engine::Node> _focusRing;
  base::Ref<engine::OpacityGroup> _content;
  base::Vec2 _normalScale{1, 1};
  engine::Tween _scaleAnimation;
};

using VardRaycastButton = VardButton;

}  // namespace ui
