#include "ui/controls/vard_button.h"

#include "engine/canvas/canvas.h"
#include "engine/engine.h"
#include "engine/motion/animate.h"

namespace ui {

namespace {
constexpr float PressedScale = 0.97f;
constexpr float ShrinkTime = 0.08f;
constexpr float GrowTime = 0.12f;
constexpr float DisabledAlpha = 0.5f;
}  // namespace

void VardButton::Describe(engine::Fields& fields) {
  Button::Describe(fields);
  fields("colour", _colour);
  fields("pressedColour", _pressedColour);
  fields("shrinks", _shrinks);
  fields.Optional("focusRing", _focusRing);
  fields.Optional("content", _content);
}

void VardButton::OnFieldsChanged() {
  engine::StateColours colours;
  colours.normal = colours.highlighted = colours.selected = colours.disabled = _colour;
  colours.pressed = _pressedColour;
  colours.fadeTime = 0;
  SetColours(colours);
}

void VardButton::SetLook(base::Colour colour, base::Colour pressedColour) {
  _colour = colour;
  _pressedColour = pressedColour;
  OnFieldsChanged();
}

void VardButton::OnDisable() {
  Shrink(false, true);
  Button::OnDisable();
}

void VardButton::OnStateChanged(engine::ControlState state, bool atOnce) {
  using engine::ControlState;
  Button::OnStateChanged(state, atOnce);
  if (_focusRing) _focusRing->SetActive(state == ControlState::Selected);
  if (auto* group = _content ? _content.Get() : node().Get<engine::OpacityGroup>())
    group->SetAlpha(state == ControlState::Disabled ? DisabledAlpha : 1);
  Shrink(_shrinks && state == ControlState::Pressed, atOnce);
}

void VardButton::Shrink(bool isShrunk, bool atOnce) {
  if (std::exchange(_isShrunk, isShrunk) == isShrunk) return;
  // Remember the normal scale, unless the animation of a previous press is still running.
  if (isShrunk && !_scaling.IsActive()) _restScale = node().Scale();
  _scaling.Kill();
  if (atOnce) return node().SetScale(_restScale);
  _scaling = engine::ScaleTo(node(), isShrunk ? _restScale * PressedScale : _restScale,
                             isShrunk ? ShrinkTime : GrowTime);
  _scaling.SetUnscaled();
}

}  // namespace ui
