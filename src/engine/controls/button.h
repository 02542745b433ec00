// Buttons and switches.
#pragma once

#include <string>

#include "base/signal.h"
#include "engine/controls/control.h"

namespace engine {

class Button : public Control, public IPointerClick, public ISubmit {
 public:
  base::Signal<> Clicked;  // listeners in order
  void OnPointerClick(Pointer& pointer) override;
  void OnSubmit() override;
  void Click();  // as a tap does; nothing when it is not interactable
};

// Keeps exactly one of its toggles on.
class ToggleGroup final : public Component {
 public:
  void Describe(Fields& fields) override;  // allowsNone
  bool allowsNone = false;
};

class Toggle : public Control, public IPointerClick, public ISubmit {
 public:
  void Describe(Fields& fields) override;  // on, mark (a graphic shown while on), group
  base::Signal<bool> Changed;
  void OnEnable() override;
  void OnPointerClick(Pointer& pointer) override;
  void OnSubmit() override;

  bool IsOn() const { return _isOn; }
  void SetOn(bool isOn);  // reports like a tap
  void SetOnSilently(bool isOn);
  void SetGroup(ToggleGroup* group);
  ToggleGroup* Group() const { return _group.Get(); }

 protected:
  virtual void OnValueShown(bool /*isOn*/, bool /*atOnce*/) {}

 private:
  bool _isOn = false;
  base::Ref<Graphic> _mark;
  base::Ref<ToggleGroup> _group;
};

class Slider final : public Control, public IDragPossible, public IDrag {
 public:
  void Describe(Fields& fields) override;  // value, fill, knob
  base::Signal<float> Changed;
  void OnPointerDown(Pointer& pointer) override;
  void OnDragPossible(Pointer&) override {}
  void OnDrag(Pointer& pointer) override;
  void OnRectChanged() override;
  float Value() const { return _value; }  // 0..1
  void SetValue(float value);
  void SetValueSilently(float value);

 private:
  void Follow(const Pointer& pointer);
  void Show();
  float _value = 0;
  base::Ref<Node> _fill;
  base::Ref<Node> _knob;
};

}  // namespace engine
