#include "ui/transitions/window_transitions.h"

#include "engine/engine.h"
#include "engine/motion/animate.h"

namespace ui {

namespace {
// Returns the offset of a new window before it slides in. A closing window slides out to the opposite offset.
base::Vec2 GetStartOffset(ESwipeAnimationType type, base::Vec2 size) {
  const base::Vec2 leftOfScreen{-size.x, 0};
  const base::Vec2 rightOfScreen{size.x, 0};
  const base::Vec2 belowScreen{0, -size.y};
  const base::Vec2 aboveScreen{0, size.y};
  switch (type) {
    case ESwipeAnimationType::FromLeftToRight:
      return leftOfScreen;
    case ESwipeAnimationType::FromRightToLeft:
      return rightOfScreen;
    case ESwipeAnimationType::Down:
      return belowScreen;
    case ESwipeAnimationType::DownUp:
      return aboveScreen;
  }
  return {};
}

engine::Tween SlideIn(const engine::Node* oldWindow, engine::Node& newWindow, ESwipeAnimationType type,
                      float seconds) {
  newWindow.SetPosition(GetStartOffset(type, (oldWindow ? *oldWindow : newWindow).Size()));
  engine::Tween slide = engine::MoveTo(newWindow, {}, seconds);
  slide.SetEase(engine::Ease::OutQuart);
  return slide;
}
}  // namespace

void WindowSwipeTransitionForward::Transition(engine::Node* oldWindow, engine::Node* newWindow,
                                              Action onComplete) {
  if (!newWindow) return Run(onComplete);
  SlideIn(oldWindow, *newWindow, _type, _seconds).OnComplete(std::move(onComplete));
}

void WindowSwipeTransitionForwardSkipFrame::Transition(engine::Node* oldWindow, engine::Node* newWindow,
                                                       Action onComplete) {
  if (!newWindow) return Run(onComplete);
  constexpr float StartDelay = 0.03f;
  SlideIn(oldWindow, *newWindow, _type, _seconds).SetDelay(StartDelay);
  engine::Tween completionTimer = newWindow->engine().GetTweens().Add(_seconds, {});
  completionTimer.SetUnscaled().LinkTo(*newWindow).OnComplete(std::move(onComplete));
}

void WindowSwipeTransitionBack::Transition(engine::Node* oldWindow, engine::Node*, Action onComplete) {
  if (!oldWindow) return Run(onComplete);
  oldWindow->SetAsLastSibling();
  engine::MoveTo(*oldWindow, -GetStartOffset(_type, oldWindow->Size()), _seconds)
      .SetEase(engine::Ease::OutQuart)
      .OnComplete([window = base::Ref(oldWindow), onComplete = std::move(onComplete)] {
        Run(onComplete);
        if (window) window->SetPosition({});
      });
}

}  // namespace ui
