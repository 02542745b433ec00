// The switch of settings. It acts when the finger goes down and takes no second tap while its knob moves. On
// a row of a list, VardToggleReach lies over it and waits.
//
//   sound.SetStartValue(settings.Sound());
//   sound.Subscribe([&](bool isOn) { settings.SetSound(isOn); });
#pragma once

#include <functional>

#include "engine/input/pointer.h"
#include "engine/motion/tween.h"
#include "engine/scene/component.h"
#include "engine/scene/fields.h"

namespace engine {
class Image;
}

namespace ui {

class VardToggle final : public engine::Component, public engine::IPointerDown {
 public:
  // interactable, on, back (the track), tint (over all of it), handle (the knob, at rest on one side), and
  // the colours onColour, offColour, tintColour
  void Describe(engine::Fields& fields) override;
  void OnFieldsChanged() override { Recolour(); }
  void OnPointerDown(engine::Pointer& pointer) override;

  // One handler; a new one takes its place.
  void Subscribe(std::function<void(bool)> onClick) { _onClick = std::move(onClick); }
  void Unsubscribe() { _onClick = nullptr; }

  bool State() const { return _state; }
  void SetState(bool value, bool silent = false);
  void SetStartValue(bool state);  // at once and without telling anybody
  bool Interactable() const { return _interactable; }
  void SetInteractable(bool interactable);

 private:
  float RestOf(bool state) const;  // of the knob
  float TintAlpha() const;
  void Recolour();
  void FadeTint();

  bool _interactable = true;
  bool _state = false;
  base::Ref<engine::Image> _back;
  base::Ref<engine::Image> _tint;
  base::Ref<engine::Node> _handle;
  base::Colour _enableBackColor;
  base::Colour _disableBackColor;
  base::Colour _tintColor;
  std::function<void(bool)> _onClick;
  float _rest = 0;  // the knob's distance from the middle
  engine::Tween _move;
  engine::Tween _tinting;
};

}  // namespace ui
