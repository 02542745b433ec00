#include "engine/controls/control.h"

#include <array>

#include "engine/draw/graphic.h"
#include "engine/engine.h"
#include "engine/input/input.h"
#include "engine/motion/animate.h"

namespace engine {

void StateColours::Describe(Fields& fields) {
  fields("normal", normal);
  fields("highlighted", highlighted);
  fields("pressed", pressed);
  fields("selected", selected);
  fields("disabled", disabled);
  fields("multiplier", multiplier);
  fields("fadeTime", fadeTime);
}

base::Colour StateColours::Of(ControlState state) const {
  // Indexed by ControlState.
  const std::array coloursByState{normal, highlighted, pressed, selected, disabled};
  return coloursByState[static_cast<std::size_t>(state)] *
         base::Colour{multiplier, multiplier, multiplier, multiplier};
}

void Control::Describe(Fields& fields) {
  fields("interactable", _isInteractable);
  fields.Optional("graphic", _graphic);
  fields("colours", _colours);
}

Graphic* Control::TargetGraphic() const {
  return _graphic ? _graphic.Get() : node().Get<Graphic>();
}

bool Control::IsInteractable() const {
  return _isInteractable && IsInteractableInGroups(node());
}

void Control::SetInteractable(bool isInteractable) {
  if (isInteractable == _isInteractable) return;
  _isInteractable = isInteractable;
  ShowState();
}

void Control::SetColours(const StateColours& colours) {
  _colours = colours;
  ShowStateImmediately();
}

void Control::OnPointerDown(Pointer& pointer) {
  if (!pointer.isPrimary) return;
  _isPressed = true;
  ShowState();
}

void Control::OnPointerUp(Pointer& pointer) {
  if (!pointer.isPrimary) return;
  _isPressed = false;
  ShowState();
}

void Control::OnDisable() {
  _isPressed = false;
  _fade.Kill();
  if (Graphic* graphic = TargetGraphic()) graphic->SetStateColour(base::Colour::White());
}

ControlState Control::State() const {
  if (!IsInteractable()) return ControlState::Disabled;
  if (_isPressed) return ControlState::Pressed;
  return engine().GetInput().Focused() == &node() ? ControlState::Selected : ControlState::Normal;
}

void Control::ShowState() {
  if (IsCreated() && IsActiveAndEnabled()) OnStateChanged(State(), /*isImmediate*/ false);
}

void Control::ShowStateImmediately() {
  if (IsCreated() && IsActiveAndEnabled()) OnStateChanged(State(), /*isImmediate*/ true);
}

void Control::ShowPressedForAMoment() {
  OnStateChanged(ControlState::Pressed, /*isImmediate*/ false);
  After(_colours.fadeTime, [this] { ShowState(); }).SetUnscaled();
}

void Control::OnStateChanged(ControlState state, bool isImmediate) {
  _fade.Kill();
  Graphic* graphic = TargetGraphic();
  const base::Colour newColour = _colours.Of(state);
  if (!graphic || graphic->StateColour() == newColour) return;
  if (isImmediate || _colours.fadeTime <= 0) {
    graphic->SetStateColour(newColour);
    return;
  }
  const auto setColour = [target = base::Ref<Graphic>(graphic)](base::Colour currentColour) {
    if (target) target->SetStateColour(currentColour);
  };
  _fade = Animate(*this, graphic->StateColour(), newColour, _colours.fadeTime, setColour);
  _fade.SetUnscaled();
}

}  // namespace engine
