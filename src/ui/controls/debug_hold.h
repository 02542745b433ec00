// Clicks a button on a debug screen repeatedly, faster and faster, while it is held down.
#pragma once

#include "engine/controls/button.h"
#include "engine/engine.h"

namespace ui {

class DebugHold final : public engine::Component, public engine::IPointerDown, public engine::IPointerUp {
 public:
  void OnCreate() override { _button = node().GetInParents<engine::Button>(); }
  void OnEnable() override { _isHold = false; }
  void OnPointerDown(engine::Pointer&) override {
    _isHold = true;
    _holdTimer = 0;
    _activeDelay = SecondRepetitionDelay;
  }
  void OnPointerUp(engine::Pointer&) override { _isHold = false; }
  void OnUpdate() override {
    if (!_isHold || !_button) return;
    _holdTimer += engine().DeltaTime();
    if (_holdTimer <= FirstRepetitionDelay) return;
    _button->Click();
    _holdTimer = FirstRepetitionDelay - _activeDelay;
    _activeDelay *= Acceleration;
  }

 private:
  static constexpr float FirstRepetitionDelay = 0.6f;   // seconds until the first repetition
  static constexpr float SecondRepetitionDelay = 0.1f;  // seconds from the first to the second repetition
  static constexpr float Acceleration = 0.98f;

  base::Ref<engine::Button> _button;
  float _holdTimer = 0;
  float _activeDelay = 0;
  bool _isHold = false;
};

}  // namespace ui
