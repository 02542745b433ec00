#include "features/holiday/screens/appear_animation.h"

#include "engine/motion/animate.h"

namespace holiday {

namespace {
constexpr float ScreenAppearDuration = 0.3f;
}

void EventPreparationScreenAppearAnimation::Describe(engine::Fields& fields) {
  fields("cover", _cover);
}

void EventPreparationScreenAppearAnimation::PlayShow(ui::Action showLogic, ui::Action onComplete) {
  _cover->node().SetActive(true);
  ui::Run(showLogic);
  _fade.Kill();
  _fade = engine::FadeTo(*_cover, 0, ScreenAppearDuration).From(1).SetEase(engine::Ease::InOutQuad);
  _fade.OnComplete([this, onComplete = std::move(onComplete)] {
    _cover->node().SetActive(false);
    ui::Run(onComplete);
  });
  if (_isPaused) _fade.Pause();
}

void EventPreparationScreenAppearAnimation::SetPaused(bool isPaused) {
  _isPaused = isPaused;
  _cover->node().SetActive(isPaused || _fade.IsActive());
  if (isPaused)
    _fade.Pause();
  else
    _fade.Resume();
}

}  // namespace holiday
