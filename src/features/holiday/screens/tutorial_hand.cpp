/*
 * Loops a hand that fades in while it glides to the pivot, shrinks and grows back as a press, and
 * fades out. StartAnimation() and StopAnimation() both call Reset(), so a loop begins from the
 * same hidden pose wherever the last one was cut off.
 */
#include "features/holiday/screens/tutorial_hand.h"

#include "engine/motion/animate.h"

namespace holiday {

namespace {
constexpr float HandPause = 2;  // seconds before and after each press
constexpr float HandStepDuration = 0.3f;
constexpr base::Vec2 HandStartPosition{26, -24};
constexpr float HandPressScale = 0.8f;
}  // namespace

void EventPreparationTutorialHand::Describe(engine::Fields& fields) {
  fields("image", _image);
}

void EventPreparationTutorialHand::StartAnimation() {
  if (_pressAnimation.IsActive()) return;
  node().SetActive(true);
  Reset();
  constexpr int forever = -1;
  _pressAnimation = engine::MakeSequence(*this);
  // One loop lasts 2 + 4 * 0.3 + 2 = 5.2 seconds, as the move and the first fade run together. The
  // pauses of two loops adjoin, so the hand is hidden for 4 seconds between presses.
  _pressAnimation.AppendInterval(HandPause)
      .Append(engine::MoveLocalTo(node(), {0, 0}, HandStepDuration).From(HandStartPosition))
      .Join(engine::FadeTo(*_image, 1, HandStepDuration))
      .Append(engine::ScaleTo(node(), HandPressScale, HandStepDuration))
      .Append(engine::ScaleTo(node(), 1, HandStepDuration))
      .Append(engine::FadeTo(*_image, 0, HandStepDuration))
      .AppendInterval(HandPause)
      .SetLoops(forever);
}

void EventPreparationTutorialHand::StopAnimation() {
  _pressAnimation.Kill();
  Reset();
  node().SetActive(false);
}

void EventPreparationTutorialHand::Reset() {
  node().SetLocalPosition({0, 0});
  node().SetScale(1);
  _image->SetAlpha(0);
}

}  // namespace holiday
