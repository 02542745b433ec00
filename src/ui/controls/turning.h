// Small things that turn as long as they are shown.
#pragma once

#include "engine/motion/tween.h"
#include "engine/scene/component.h"
#include "engine/scene/fields.h"

namespace ui {

// A spinner: even turns, clockwise, also while the game is paused.
class LoaderRotationAnimation final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override { fields("cycleTime", _cycleTime); }
  void OnEnable() override;
  void OnDisable() override { _turning.Kill(); }

 private:
  float _cycleTime = 1;  // seconds for a whole turn
  engine::Tween _turning;
};
using RotationObject = LoaderRotationAnimation;

// Turns on from where it stands, anticlockwise, in the game's time.
class SteadyRotation : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override { fields("degreePerSecond", _degreePerSecond); }
  void OnUpdate() override;

 private:
  float _degreePerSecond = 0;
};

// The hand of a clock, which ticks a quarter turn at a time.
class DynamicTimer final : public engine::Component {
 public:
  // arrow, quarterDuration, quarterDelay, quarterEase, unscaled
  void Describe(engine::Fields& fields) override;
  void OnEnable() override;
  void OnDisable() override { _ticking.Kill(); }

 private:
  base::Ref<engine::Node> _arrowDynamic;
  float _quarterDuration = 0.3f;
  float _quarterDelay = 0.7f;
  engine::Ease _quarterEase = engine::Ease::OutSine;
  bool _isIndependentUpdate = true;
  engine::Sequence _ticking;
};

}  // namespace ui
