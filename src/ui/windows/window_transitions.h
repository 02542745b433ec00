// How one window replaces another: slides, or nothing at all.
#pragma once

#include "base/geometry.h"
#include "ui/windows/window.h"

namespace ui {

// Where the moving window goes. `Down` moves upwards, as its name has always meant the edge it starts from.
enum class ESwipeAnimationType { FromLeftToRight = 0, FromRightToLeft = 1, Down = 2, DownUp = 3 };

// The new window slides over the old one.
class WindowSwipeTransitionForward : public IWindowTransition {
 public:
  WindowSwipeTransitionForward(ESwipeAnimationType type, float seconds) : _type(type), _seconds(seconds) {}
  void Transition(engine::Node* oldWindow, engine::Node* newWindow, Action onComplete) override;

 private:
  ESwipeAnimationType _type;
  float _seconds;
};

// The same for a window that is opened for the first time: the slide begins when its first frames are over,
// and the end is reported by real time.
class WindowSwipeTransitionForwardSkipFrame final : public IWindowTransition {
 public:
  WindowSwipeTransitionForwardSkipFrame(ESwipeAnimationType type, float seconds)
      : _type(type), _seconds(seconds) {}
  void Transition(engine::Node* oldWindow, engine::Node* newWindow, Action onComplete) override;

 private:
  ESwipeAnimationType _type;
  float _seconds;
};

// The old window slides away and shows the new one.
class WindowSwipeTransitionBack final : public IWindowTransition {
 public:
  WindowSwipeTransitionBack(ESwipeAnimationType type, float seconds) : _type(type), _seconds(seconds) {}
  void Transition(engine::Node* oldWindow, engine::Node* newWindow, Action onComplete) override;

 private:
  ESwipeAnimationType _type;
  float _seconds;
};

class EmptyTransition final : public IWindowTransition {
 public:
  void Transition(engine::Node*, engine::Node*, Action onComplete) override { Run(onComplete); }
};

// Two easings that screens share; the second overshoots before it settles.
struct AnimationCurves {
  static constexpr base::Curve DefaultCurve{0.25f, 0.1f, 0.25f, 1.0f};
  static constexpr base::Curve CustomCurve{0.34f, 1.56f, 0.64f, 1.0f};
};

}  // namespace ui
