#include "features/events/screens/event_screen.h"

#include "engine/draw/image.h"
#include "engine/scene/layout.h"
#include "ui/transitions/dimming.h"

namespace events {

namespace {
constexpr float FadeSeconds = 0.1f;  // same as in the menu
}

void EventScreen::OnInit() {
  _fadeCover = engine::Template("layouts/events/ground_cover").Make<engine::Image>(node());
}

void EventScreen::ShowLogic(ui::Action onComplete) {
  ui::FadeCover(*_fadeCover, 1, 0, FadeSeconds, engine::Ease::Linear, {});
  AbstractWindowViewController::ShowLogic(std::move(onComplete));
}

void EventScreen::Hide(bool beforePopup, bool playAnimation, ui::Action onComplete) {
  _mustFadeOut = playAnimation;
  AbstractWindowViewController::Hide(beforePopup, playAnimation, std::move(onComplete));
}

void EventScreen::HideLogic(ui::Action onComplete) {
  if (!_mustFadeOut) return AbstractWindowViewController::HideLogic(std::move(onComplete));
  _mustFadeOut = false;
  const auto closeWindow = [this, onComplete = std::move(onComplete)] {
    AbstractWindowViewController::HideLogic(onComplete);
  };
  constexpr float transparent = 0, opaque = 1;
  ui::FadeCover(*_fadeCover, transparent, opaque, FadeSeconds, engine::Ease::Linear, closeWindow);
}

}  // namespace events
