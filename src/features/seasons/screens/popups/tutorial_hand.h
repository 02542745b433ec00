// The animated hand on the first page of the postcard tutorial. It moves over the stamps, presses one of
// them, and starts again.
#pragma once

#include <array>

#include "engine/draw/image.h"

namespace seasons {

class LiveOpsTutorialPostcardStep1 final : public engine::Component {
 public:
  // Fields:
  //
  //   hand, cell, position0 to position3, fixHandOnArabic, ease
  //   handScale: the hand's scale while it presses
  //   fadeOn, move, scaleClick, cellFadeOn, cellDelay, fadeOff: durations in seconds
  void Describe(engine::Fields& fields) override;
  void OnEnable() override;
  void OnDisable() override { _animation.Kill(); }

 private:
  base::Ref<engine::Image> _hand;
  base::Ref<engine::Image> _cell;
  std::array<base::Vec2, 4> _handPositions;
  base::Vec2 _handScale{0.825f, 0.825f};
  bool _fixHandOnArabic = false;
  engine::Ease _ease = engine::Ease::InOutCubic;
  struct {
    float fadeOn = 0.4f, move = 0.5f, scaleClick = 0.3f, cellFadeOn = 0.1f, cellDelay = 0.2f, fadeOff = 0.3f;
  } _seconds;
  engine::Sequence _animation;
};

}  // namespace seasons
