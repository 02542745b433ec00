/*
 * Builds two animations for the Killer tutorial. In one, a pointer moves to a place, presses it
 * and disappears, while a number and a background light up; the other enlarges an image.
 * ResetParts sets the starting state that the steps rely on. Unlike the classic pages, the steps
 * are chained, so changing KillerStepSeconds stretches everything evenly.
 */
#include "features/tutorial/animations/killer_animations.h"

#include "engine/motion/animate.h"

namespace tutorial {

namespace {
constexpr float KillerStepSeconds = 0.4f;
constexpr float PressedPointerScale = 0.875f;
constexpr float PressedPointerOffsetX = 10;
constexpr float InitScale = 0.724f;
}  // namespace

void KillerTutorialAnimationStep3::Describe(engine::Fields& fields) {
  fields("number", _number);
  fields("pointer", _pointer);
  fields("start", _pointStart);
  fields("end", _pointEnd);
  fields("hintBackground", _hintBackground);
}

void KillerTutorialAnimationStep3::AddSteps(engine::Sequence& sequence) {
  engine::Node& pointer = _pointer->node();
  const base::Vec2 end = _pointEnd->Position();
  // Append starts a new phase and Join runs alongside it. Three phases of 0.4 s make 1.2 s.
  sequence.Append(engine::MoveTo(pointer, end, KillerStepSeconds))
      .Join(engine::FadeTo(*_pointer, 1, KillerStepSeconds));
  // The pointer shrinks and shifts by 10 to the right to look pressed.
  sequence.Append(engine::FadeTo(*_number, 1, KillerStepSeconds))
      .Join(engine::FadeTo(*_hintBackground, 1, KillerStepSeconds))
      .Join(engine::ScaleTo(pointer, PressedPointerScale, KillerStepSeconds))
      .Join(engine::MoveXTo(pointer, end.x + PressedPointerOffsetX, KillerStepSeconds));
  // Undoes the press and hides the pointer and the background. The number isn't faded out, so it
  // remains visible.
  sequence.Append(engine::FadeTo(*_pointer, 0, KillerStepSeconds))
      .Join(engine::FadeTo(*_hintBackground, 0, KillerStepSeconds))
      .Join(engine::ScaleTo(pointer, 1, KillerStepSeconds))
      .Join(engine::MoveXTo(pointer, end.x, KillerStepSeconds));
}

void KillerTutorialAnimationStep3::ResetParts() {
  _pointer->node().SetPosition(_pointStart->Position());
  _pointer->node().SetScale(1);
  for (const auto& part : {_pointer, _number, _hintBackground}) part->SetAlpha(0);
}

void KillerTutorialAnimationStepScale::AddSteps(engine::Sequence& sequence) {
  sequence.Append(engine::ScaleTo(*_image, 1, KillerStepSeconds));
}

void KillerTutorialAnimationStepScale::ResetParts() {
  // The image starts at 72.4 % of its full size, to which AddSteps enlarges it.
  _image->SetScale(InitScale);
}

}  // namespace tutorial
