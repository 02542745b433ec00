// What tells the player, once each, that the digits of the board may have another font: a badge on the button
// that opens the theme selector, bubbles, and a finger that moves over the choice.
#pragma once

#include "engine/canvas/canvas.h"
#include "engine/draw/image.h"
#include "engine/motion/animate.h"
#include "ui/themes/styles_controller.h"

namespace ui {

// None where this game has no choice of fonts.
StylesController* FindOfferedStyles();

// On the button of the theme selector.
class StyleBadgeController final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override { fields("badge", _obj); }
  void OnCreate() override { UpdatedState(); }
  void UpdatedState();

 private:
  base::Ref<engine::Node> _obj;
};

// A bubble that points at something. Animated, it moves in with a finger that presses what it points at.
class StyleTutorController final : public engine::Component {
 public:
  // bubble, arrow, animated, bubbleEnd, finger (an image), fingerEnd, defaultScale, pressedScale
  void Describe(engine::Fields& fields) override;
  void OnDestroy() override { StopAnimation(); }
  void OnQuit() override { StopAnimation(); }

  // Plays for a player who has finished exactly one level, else hides.
  void CheckAnimation();
  void StopAnimation();  // it counts as seen then
  void OnShow(bool isRightPos);
  void OnClose();

 private:
  void PlayAnimation();
  void Finish();

  base::Ref<engine::Node> _bubble;
  base::Ref<engine::Node> _arrow;
  bool _isAnimated = false;
  base::Vec2 _bubbleEndPosition;
  base::Ref<engine::Image> _finger;
  base::Vec2 _fingerEndPosition;
  float _defaultScale = 1;
  float _pressedScale = 0.85f;
  engine::Sequence _sequenceBubble;
  engine::Sequence _sequenceFinger;
  bool _isShowing = false;
};

// A finger that moves over the choice itself.
class StyleFingerTutorController final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // finger, start, middle, end
  void OnDestroy() override { StopAnimation(); }
  void OnQuit() override { StopAnimation(); }

  void CheckAnimation();  // not for a player who has finished no level yet
  void StopAnimation();

 private:
  void Finish();

  base::Ref<engine::Image> _finger;
  base::Vec2 _startPosition;
  base::Vec2 _middlePosition;
  base::Vec2 _endPosition;
  engine::Sequence _sequence;
};

}  // namespace ui
