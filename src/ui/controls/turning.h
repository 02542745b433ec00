// Components that rotate something for as long as their node is active, such as loading spinners.
#pragma once

#include "engine/motion/tween.h"
#include "engine/scene/component.h"
#include "engine/scene/fields.h"

namespace ui {

// A loading spinner. It rotates clockwise at a constant speed, even while the game's time scale is 0.
class LoaderRotationAnimation final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override { fields("cycleTime", _cycleTime); }
  void OnEnable() override;
  void OnDisable() override { _rotationAnimation.Kill(); }

 private:
  float _cycleTime = 1;  // seconds for a full rotation
  engine::Tween _rotationAnimation;
};
using RotationObject = LoaderRotationAnimation;

// Rotates its node at a constant speed, starting at the current angle. Positive speeds rotate it
// anticlockwise.
class SteadyRotation : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override { fields("degreePerSecond", _degreePerSecond); }
  void OnUpdate() override;

 private:
  float _degreePerSecond = 0;
};

// Animates a clock hand that advances by a quarter turn at a time.
class DynamicTimer final : public engine::Component {
 public:
  // Fields: arrow, quarterDuration, quarterDelay, quarterEase, unscaled
  void Describe(engine::Fields& fields) override;
  void OnEnable() override;
  void OnDisable() override { _tickAnimation.Kill(); }

 private:
  base::Ref<engine::Node> _arrowDynamic;
  float _quarterDuration = 0.3f;
  float _quarterDelay = 0.7f;
  engine::Ease _quarterEase = engine::Ease::OutSine;
  bool _isIndependentUpdate = true;
  engine::Sequence _tickAnimation;
};

}  // namespace ui
