// Fades in a node after a short delay, so that loading indicators don't flash during short waits.
//
//   <node name="sign"> <OpacityGroup/> <LateAppearance delay="0.3"/> … </node>
#pragma once

#include "engine/motion/tween.h"
#include "engine/scene/component.h"

namespace ui {

class LateAppearance final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: delay, time
  void OnEnable() override;
  void OnDisable() override { _fade.Kill(); }

 private:
  float _delay = 0.3f;
  float _duration = 0.1f;
  engine::Tween _fade;
};

}  // namespace ui
