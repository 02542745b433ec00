#include "features/events/screens/event_screen.h"

#include "engine/draw/image.h"
#include "engine/scene/layout.h"
#include "features/events/event_instance.h"
#include "ui/transitions/dimming.h"
#include "ui/windows/windows_manager.h"

namespace events {

namespace {
constexpr float FadeSeconds = 0.1f;  // same as in the menu
}

void EventScreen::OnInit() {
  _fadeCover = engine::Template("layouts/events/ground_cover").Make<engine::Image>(node());
}

bool EventScreen::HasRunningEvent() const {
  const EventInstance* event = FindEvent();
  return event && !event->IsRetired();
}

void EventScreen::ShowLogic(ui::Action onComplete) {
  ui::FadeCover(*_fadeCover, 1, 0, FadeSeconds, engine::Ease::Linear, {});
  AbstractWindowViewController::ShowLogic({});
  if (HasRunningEvent()) ShowEvent();
  ui::Run(onComplete);
}

void EventScreen::OnSubscribe() {
  Start(ContinueInNextFrame());
  if (HasRunningEvent()) SubscribeToButtons();
}

// Waits for the next frame, because no popup should open while the window manager is still opening this
// screen or closing a popup above it.
engine::Routine EventScreen::ContinueInNextFrame() {
  co_await engine::NextFrame();
  const bool isStillOnTop = IsSubscribed();
  if (!isStillOnTop) co_return;
  if (HasRunningEvent())
    OnReady();
  else
    Manager().Back();
}

bool EventScreen::OnBackKey() {
  if (FindEvent()) OnBackButton();
  return true;
}

void EventScreen::Hide(bool beforePopup, bool playAnimation, ui::Action onComplete) {
  _mustFadeOut = playAnimation;
  AbstractWindowViewController::Hide(beforePopup, playAnimation, std::move(onComplete));
}

void EventScreen::HideLogic(ui::Action onComplete) {
  if (FindEvent()) HideEvent();
  if (!_mustFadeOut) return AbstractWindowViewController::HideLogic(std::move(onComplete));
  _mustFadeOut = false;
  const auto closeWindow = [this, onComplete = std::move(onComplete)] {
    AbstractWindowViewController::HideLogic(onComplete);
  };
  constexpr float transparent = 0, opaque = 1;
  ui::FadeCover(*_fadeCover, transparent, opaque, FadeSeconds, engine::Ease::Linear, closeWindow);
}

}  // namespace events
