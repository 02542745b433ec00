// Animations that play when one window replaces another.
#pragma once

#include "base/geometry.h"
#include "ui/windows/window.h"

namespace ui {

// `Down` slides the window upwards from the bottom edge, and `DownUp` slides it downwards from the top edge.
enum class ESwipeAnimationType { FromLeftToRight = 0, FromRightToLeft = 1, Down = 2, DownUp = 3 };

// The settings that all slide transitions have.
class SwipeTransition : public IWindowTransition {
 public:
  SwipeTransition(ESwipeAnimationType type, float seconds) : _type(type), _seconds(seconds) {}

 protected:
  const ESwipeAnimationType _type;
  const float _seconds;
};

// Slides the new window over the old one.
class WindowSwipeTransitionForward final : public SwipeTransition {
 public:
  using SwipeTransition::SwipeTransition;
  void Transition(engine::Node* oldWindow, engine::Node* newWindow, Action onComplete) override;
};

// Like WindowSwipeTransitionForward, but starts a little later, because a new window's first frames can be
// slow. Still calls `onComplete` at the same time.
class WindowSwipeTransitionForwardSkipFrame final : public SwipeTransition {
 public:
  using SwipeTransition::SwipeTransition;
  void Transition(engine::Node* oldWindow, engine::Node* newWindow, Action onComplete) override;
};

// Slides the old window away and reveals the new one below it.
class WindowSwipeTransitionBack final : public SwipeTransition {
 public:
  using SwipeTransition::SwipeTransition;
  void Transition(engine::Node* oldWindow, engine::Node* newWindow, Action onComplete) override;
};

class EmptyTransition final : public IWindowTransition {
 public:
  void Transition(engine::Node*, engine::Node*, Action onComplete) override { Run(onComplete); }
};

// Easing curves for screen animations. CustomCurve overshoots before it settles.
struct AnimationCurves {
  static constexpr base::Curve DefaultCurve{0.25f, 0.1f, 0.25f, 1.0f};
  static constexpr base::Curve CustomCurve{0.34f, 1.56f, 0.64f, 1.0f};
};

}  // namespace ui
