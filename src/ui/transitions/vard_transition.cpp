#include "ui/transitions/vard_transition.h"

#include "engine/draw/image.h"
#include "engine/engine.h"
#include "engine/motion/animate.h"
#include "ui/transitions/dimming.h"
#include "ui/transitions/window_transitions.h"

namespace ui {

namespace {
constexpr base::Curve TransitionCurve = AnimationCurves::DefaultCurve;

engine::Node& GetMovingContent(engine::Node& window) {
  const auto* transitionWindow = window.Get<TransitionWindowBehaviour>();
  engine::Node* content = transitionWindow ? transitionWindow->GetContent() : nullptr;
  return content ? *content : window;
}

// Returns how far a window of this size has to move to leave the screen.
base::Vec2 GetExitOffset(VardTransitionDirection direction, base::Vec2 size) {
  switch (direction) {
    case VardTransitionDirection::FromLeftToRight:
      return {size.x, 0};
    case VardTransitionDirection::FromRightToLeft:
      return {-size.x, 0};
    case VardTransitionDirection::UpToDown:
      return {0, -size.y};
    case VardTransitionDirection::DownToUp:
      return {0, size.y};
  }
  return {};
}

void SwipeIn(engine::Node& newWindow, base::Vec2 screenSize, VardTransitionDirection direction,
             Action onComplete) {
  engine::Node& content = GetMovingContent(newWindow);
  content.SetPosition(-GetExitOffset(direction, screenSize));
  engine::MoveTo(content, {}, VardTransition::AnimationDuration)
      .SetEase(TransitionCurve)
      .SetUnscaled()
      .OnComplete(std::move(onComplete));
}

void SwipeOut(engine::Node& oldWindow, VardTransitionDirection direction, Action onComplete) {
  oldWindow.SetAsLastSibling();
  engine::Node& content = GetMovingContent(oldWindow);
  engine::MoveTo(content, GetExitOffset(direction, content.Size()), VardTransition::AnimationDuration)
      .SetEase(TransitionCurve)
      .SetUnscaled()
      .OnComplete([content = base::Ref(content), onComplete = std::move(onComplete)] {
        Run(onComplete);
        if (content) content->SetPosition({});
      });
}
}  // namespace

void VardTransition::Transition(engine::Node* oldWindow, engine::Node* newWindow, Action onComplete) {
  const bool isForward = _type == VardTransitionType::Forward;
  if (!(isForward ? newWindow : oldWindow)) return Run(onComplete);
  if (!isForward) return SwipeOut(*oldWindow, _direction, std::move(onComplete));
  // The old window may already have been destroyed.
  const base::Vec2 screenSize = GetMovingContent(oldWindow ? *oldWindow : *newWindow).Size();
  SwipeIn(*newWindow, screenSize, _direction, std::move(onComplete));
}

void VardTransitionWithFading::Transition(engine::Node* oldWindow, engine::Node* newWindow,
                                          Action onComplete) {
  VardTransition::Transition(oldWindow, newWindow, std::move(onComplete));
  engine::Node* lowerWindow = _type == VardTransitionType::Forward ? oldWindow : newWindow;
  if (auto* transitionWindow = lowerWindow ? lowerWindow->Get<TransitionWindowBehaviour>() : nullptr)
    transitionWindow->PlayContentBlackoutFade(_type, AnimationDuration, TransitionCurve);
}

void HideLaterTransition::Transition(engine::Node* oldWindow, engine::Node* newWindow, Action onComplete) {
  engine::Node* window = newWindow ? newWindow : oldWindow;
  if (!window) return Run(onComplete);
  engine::Tween hideDelay = window->engine().GetTweens().Add(_animationDuration, {});
  hideDelay.SetUnscaled().LinkTo(*window).OnComplete(std::move(onComplete));
}

void TransitionWindowBehaviour::Describe(engine::Fields& fields) {
  fields("content", _contentRect);
  fields.Optional("blackout", _contentBlackout);
}

void TransitionWindowBehaviour::PlayContentBlackoutFade(VardTransitionType type, float duration,
                                                        const base::Curve& curve) {
  PlayDimming(*_contentBlackout, type == VardTransitionType::Forward ? Dim::In : Dim::Out, duration, curve);
}

void TransitionWindowBehaviour::DisableBlackout() {
  _contentBlackout->node().SetActive(false);
}

}  // namespace ui
