// One-time hints that tell the player about other fonts for the digits: a badge, speech bubbles and a moving
// finger.
#pragma once

#include "engine/draw/image.h"
#include "engine/motion/animate.h"
#include "ui/themes/styles_controller.h"

namespace ui {

// Returns the font settings, or null if the player can't choose a font in this level.
StylesController* FindOfferedStyles();

// Shows a badge on the button that opens the theme selector, until the player has opened it.
class StyleBadgeController final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override { fields("badge", _obj); }
  void OnCreate() override { UpdatedState(); }
  void UpdatedState();

 private:
  base::Ref<engine::Node> _obj;
};

// A speech bubble that points at a button. With `animated`, the bubble slides in and a finger presses the
// button.
class StyleTutorController final : public engine::Component {
 public:
  // Fields: bubble, arrow, animated, bubbleEnd, finger (an image), fingerEnd, defaultScale, pressedScale
  void Describe(engine::Fields& fields) override;
  void OnDestroy() override { StopAnimation(); }
  void OnQuit() override { StopAnimation(); }

  // Plays the animation if the player can choose a font, has finished exactly one level, and hasn't seen the
  // hints yet. Otherwise, hides the node. Has no effect unless the layout sets `animated`.
  void CheckAnimation();
  void StopAnimation();  // if the hint is visible, marks it as seen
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

// An animated finger that moves across the font buttons.
class StyleFingerTutorController final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: finger, start, middle, end
  void OnDestroy() override { StopAnimation(); }
  void OnQuit() override { StopAnimation(); }

  void CheckAnimation();  // plays only once, after the player has finished a level
  void StopAnimation();

 private:
  void PlayAnimation();
  void Finish();

  base::Ref<engine::Image> _finger;
  base::Vec2 _startPosition;
  base::Vec2 _middlePosition;
  base::Vec2 _endPosition;
  engine::Sequence _sequence;
};

}  // namespace ui
