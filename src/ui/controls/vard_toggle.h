// An on/off switch, for example in the settings. It reacts as soon as it is touched. In a scrolling list,
// cover it with a VardToggleReach, which waits until the finger is lifted.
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
  // Fields:
  //   interactable, on
  //   back: the track that the handle moves along
  //   tint: covers the whole switch
  //   handle: placed at one end of the track
  //   onFace: covers the handle while the switch is on
  //   lock: covers the handle while the switch can't be changed
  //   onColour, offColour, tintColour
  void Describe(engine::Fields& fields) override;
  void OnFieldsChanged() override { UpdateAppearance(); }
  void OnPointerDown(engine::Pointer& pointer) override;

  // Replaces the previous callback.
  void Subscribe(std::function<void(bool)> onClick) { _onClick = std::move(onClick); }
  void Unsubscribe() { _onClick = nullptr; }

  bool State() const { return _state; }
  void SetState(bool isOn, bool isSilent = false);
  void SetStartValue(bool state);  // doesn't animate the switch or call the callback
  bool Interactable() const { return _interactable; }
  void SetInteractable(bool interactable);

 private:
  float GetHandleX(bool state) const;
  float GetTintAlpha() const;
  void UpdateAppearance();
  void FadeTint();

  bool _interactable = true;
  bool _state = false;
  base::Ref<engine::Image> _background;
  base::Ref<engine::Image> _tint;
  base::Ref<engine::Node> _handle;
  base::Ref<engine::Image> _onFace;
  base::Ref<engine::Node> _lock;
  base::Colour _enableBackColor;
  base::Colour _disableBackColor;
  base::Colour _tintColor;
  std::function<void(bool)> _onClick;
  float _handleDistance = 0;  // distance between the handle and the middle of the track
  engine::Tween _handleAnimation;
  engine::Tween _tintAnimation;
  engine::Tween _faceAnimation;
};

}  // namespace ui
