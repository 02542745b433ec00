// The short animation on a page of the rules, and the things that move in it. It is one sequence in which
// every step has its time, and plays once.
#pragma once

#include "engine/canvas/canvas.h"

namespace tutorial {

class BaseTutorialPageAnimation : public engine::Component {
 public:
  void OnCreate() override { Reset(); }

  bool IsFinished() const { return !_sequence.IsActive(); }
  void Play();
  virtual void Stop() { _sequence.Kill(); }  // everything stays where it is
  void Reset();                              // as before it was played

 protected:
  virtual void AddSteps(engine::Sequence& sequence) = 0;
  virtual void ResetParts() = 0;

 private:
  engine::Sequence _sequence;
};

// Seconds from the start of the animation.
struct Span {
  float From = 0;
  float To = 0;
  float Length() const { return To - From; }
};

void AddFade(engine::Sequence& sequence, Span span, engine::OpacityGroup& part, float alpha);

// Something that moves and grows into its place.
class ScaleObject final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // startScale, endScale, startPosition, endPosition
  void AddScaleAnimation(engine::Sequence& sequence, Span span, bool needScale = true);
  void Reset();

 private:
  float _startScale = 1;
  float _endScale = 1;
  base::Vec2 _startPos;
  base::Vec2 _endPos;
};

// An area of the board that lights up while it grows.
class SelectionItem final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // group, startSize, endSize
  void AddAnimation(engine::Sequence& sequence, Span span);
  void Reset();

 private:
  base::Ref<engine::OpacityGroup> _canvasGroup;
  base::Vec2 _startSize;
  base::Vec2 _endSize;
};

// The hand that taps. The pivot of its node is the tip of the finger.
class FingerObject final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // group, start (a marker), defaultScale, pressedScale
  void AddFadeAnimation(engine::Sequence& sequence, Span span, float alpha);
  // To the middle of the target, also when that is still on its way.
  void AddMoveAnimation(engine::Sequence& sequence, Span span, const engine::Node& target);
  void AddScaleAnimation(engine::Sequence& sequence, Span span, bool isPressed);
  void Reset();

 private:
  base::Vec2 PlaceOf(const engine::Node& target) const;

  base::Ref<engine::OpacityGroup> _canvasGroup;
  base::Ref<engine::Node> _startPosCursor;
  float _defaultScale = 1;
  float _pressedScale = 0.85f;
  base::Vec2 _moveStart;
};

}  // namespace tutorial
