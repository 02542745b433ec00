#include "ui/windows/window_transitions.h"

#include "engine/engine.h"
#include "engine/motion/animate.h"

namespace ui {

namespace {
// Returns the offset of a new window before it slides in. A closing window slides out to the opposite offset.
base::Vec2 GetStartOffset(ESwipeAnimationType type, base::Vec2 size) {
  switch (type) {
    case ESwipeAnimationType::FromLeftToRight:
      return {-size.x, 0};
    case ESwipeAnimationType::FromRightToLeft:
      return {size.x, 0};
    case ESwipeAnimationType::Down:
      return {0, -size.y};
    case ESwipeAnimationType::DownUp:
      return {0, size.y};
  }
  return {};
}
}  // namespace

void WindowSwipeTransitionForward::Transition(engine::Node* oldWindow, engine::Node* newWindow,
                                              Action onComplete) {
  if (!newWindow) return Run(onComplete);
  newWindow->SetPosition(GetStartOffset(_type, oldWindow ? oldWindow->Size() : newWindow->Size()));
  engine::MoveTo(*newWindow, {}, _seconds).SetEase(engine::Ease::OutQuart).OnComplete(std::move(onComplete));
}

void WindowSwipeTransitionForwardSkipFrame::Transition(engine::Node* oldWindow, engine::Node* newWindow,
                                                       Action onComplete) {
  if (!newWindow) return Run(onComplete);
  constexpr float StartDelay = 0.03f;
  newWindow->SetPosition(GetStartOffset(_type, oldWindow ? oldWindow->Size() : newWindow->Size()));
  engine::MoveTo(*newWindow, {}, _seconds).SetEase(engine::Ease::OutQuart).SetDelay(StartDelay);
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
