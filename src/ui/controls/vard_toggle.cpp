#include "ui/controls/vard_toggle.h"

#include "engine/draw/image.h"
#include "engine/motion/animate.h"

namespace ui {

namespace {
constexpr float Time = 0.2f;
constexpr float LockedTint = 0.5f;
}  // namespace

void VardToggle::Describe(engine::Fields& fields) {
  fields("interactable", _interactable);
  fields("on", _state);
  fields("back", _back);
  fields("tint", _tint);
  fields("handle", _handle);
  fields("onColour", _enableBackColor);
  fields("offColour", _disableBackColor);
  fields("tintColour", _tintColor);
}

float VardToggle::HandleX(bool state) const {
  return state ? _handleDistance : -_handleDistance;
}

float VardToggle::TintAlpha() const {
  return _interactable ? 0 : LockedTint;
}

void VardToggle::Recolour() {
  if (_handleDistance == 0) _handleDistance = std::abs(_handle->Position().x);
  if (!_move.IsActive()) _handle->SetX(HandleX(_state));
  _back->SetColour(_state ? _enableBackColor : _disableBackColor);
  _tinting.Kill();
  _tint->SetColour(_tintColor.WithAlpha(TintAlpha()));
}

void VardToggle::OnPointerDown(engine::Pointer& pointer) {
  if (pointer.isPrimary && _interactable && !_move.IsActive()) SetState(!_state);
}

void VardToggle::SetState(bool value, bool silent) {
  if (value == _state) return;
  _state = value;
  if (!silent && _onClick) _onClick(value);

  // Read `_state` again, because the callback may have changed it.
  _back->SetColour(_state ? _enableBackColor : _disableBackColor);
  FadeTint();
  _move.Kill();
  _move = engine::MoveXTo(*_handle, HandleX(_state), Time);
}

void VardToggle::FadeTint() {
  _tinting.Kill();
  _tinting = engine::FadeTo(*_tint, TintAlpha(), Time);
}

void VardToggle::SetStartValue(bool state) {
  _move.Kill();
  _state = state;
  Recolour();
}

void VardToggle::SetInteractable(bool interactable) {
  _interactable = interactable;
  // Don't interrupt the handle if it is moving, for example because another switch has just changed this one.
  _move.IsActive() ? FadeTint() : Recolour();
}

}  // namespace ui
