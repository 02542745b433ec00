#include "ui/transitions/global_fade.h"

#include "engine/draw/image.h"
#include "engine/engine.h"
#include "engine/motion/animate.h"
#include "engine/scene/scenes.h"

namespace ui {

void GlobalFade::Describe(engine::Fields& fields) {
  fields("overlay", _overlay);
  fields("color", _fadeColour);
}

void GlobalFade::Init() {
  engine().GetScenes().MakePersistent(node());
}

GlobalFade* GlobalFade::Instance() {
  for (engine::Node* persistentNode : engine::Engine::Current().GetScenes().PersistentRoot().Children())
    if (auto* fade = persistentNode->Get<GlobalFade>()) return fade;
  return nullptr;
}

void GlobalFade::ShowOverlay(float alpha) {
  _overlay->SetColour(_fadeColour.WithAlpha(alpha));
  _overlay->node().SetActive(true);
}

void GlobalFade::Show(Action onComplete) {
  _isShowing = true;
  ShowOverlay(0);
  engine::FadeTo(*_overlay, 1, DurationShow).OnComplete(std::move(onComplete));
}

void GlobalFade::Hide(Action onComplete) {
  if (_overlay->Alpha() == 0) return Run(onComplete);
  ShowOverlay(_fadeColour.a);
  engine::FadeTo(*_overlay, 0, DurationHide).OnComplete([this, onComplete = std::move(onComplete)] {
    // The overlay blocks taps, so it must be deactivated even if the callback throws an exception.
    engine::RunSafely(*this, "Hide", [&] { Run(onComplete); });
    _overlay->node().SetActive(false);
    _isShowing = false;
  });
}

void GlobalFade::ShowInstant() {
  ShowOverlay(_fadeColour.a);
  engine::FadeTo(*_overlay, 1, 0);
}

}  // namespace ui
