#include "ui/controls/vard_toggle.h"

#include "engine/draw/image.h"
#include "engine/motion/animate.h"

namespace ui {

namespace {
constexpr float AnimationDuration = 0.2f;
constexpr float DisabledTintAlpha = 0.5f;
}  // namespace

void VardToggle::Describe(engine::Fields& fields) {
  fields("interactable", _interactable);
  fields("on", _state);
  fields("back", _background);
  fields("tint", _tint);
  fields("handle", _handle);
  fields("onFace", _onFace);
  fields("lock", _lock);
  fields("onColour", _enableBackColor);
  fields("offColour", _disableBackColor);
  fields("tintColour", _tintColor);
}

float VardToggle::GetHandleX(bool state) const {
  return state ? _handleDistance : -_handleDistance;
}

float VardToggle::GetTintAlpha() const {
  return _interactable ? 0 : DisabledTintAlpha;
}

void VardToggle::UpdateAppearance() {
  if (_handleDistance == 0) _handleDistance = std::abs(_handle->Position().x);
  if (!_handleAnimation.IsActive()) _handle->SetX(GetHandleX(_state));
  _background->SetColour(_state ? _enableBackColor : _disableBackColor);
  _tintAnimation.Kill();
  _tint->SetColour(_tintColor.WithAlpha(GetTintAlpha()));
  _faceAnimation.Kill();
  _onFace->SetAlpha(_state ? 1 : 0);
  _lock->SetActive(!_interactable);
}

void VardToggle::OnPointerDown(engine::Pointer& pointer) {
  if (pointer.isPrimary && _interactable && !_handleAnimation.IsActive()) SetState(!_state);
}

void VardToggle::SetState(bool isOn, bool isSilent) {
  if (isOn == _state) return;
  _state = isOn;
  if (!isSilent && _onClick) _onClick(isOn);

  // Read `_state` again, because the callback may have changed it.
  _background->SetColour(_state ? _enableBackColor : _disableBackColor);
  FadeTint();
  _handleAnimation.Kill();
  _handleAnimation = engine::MoveXTo(*_handle, GetHandleX(_state), AnimationDuration);
  _faceAnimation.Kill();
  _faceAnimation = engine::FadeTo(*_onFace, _state ? 1 : 0, AnimationDuration);
}

void VardToggle::FadeTint() {
  _tintAnimation.Kill();
  _tintAnimation = engine::FadeTo(*_tint, GetTintAlpha(), AnimationDuration);
}

void VardToggle::SetStartValue(bool state) {
  _handleAnimation.Kill();
  _state = state;
  UpdateAppearance();
}

void VardToggle::SetInteractable(bool interactable) {
  _interactable = interactable;
  _lock->SetActive(!interactable);
  // If the handle is moving, fade the tint as well. Otherwise, change it immediately.
  _handleAnimation.IsActive() ? FadeTint() : UpdateAppearance();
}

}  // namespace ui
