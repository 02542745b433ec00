// The one overlay over everything that covers a change of scene, in the theme's ground colour.
//
//   GlobalFade::Instance()->Show([&] { scenes.Load("Menu"); });     // and the new scene: Hide()
//
// It neither queues nor cancels: every request runs to its end and calls back, so callers pair them.
#pragma once

#include "engine/scene/component.h"
#include "engine/scene/fields.h"
#include "ui/windows/window.h"

namespace engine {
class Image;
}

namespace ui {

class GlobalFade final : public engine::Component {
 public:
  static constexpr float DurationShow = 0.25f;
  static constexpr float DurationHide = 0.25f;
  void Describe(engine::Fields& fields) override;  // overlay (an inactive image), color

  // Once, by the scene that brings it; from then on it survives every scene and is the Instance.
  void Init();
  static GlobalFade* Instance();  // of the running game; none before Init

  bool IsShowing() const { return _isShowing; }
  void Show(Action onComplete = {});
  void Hide(Action onComplete = {});
  void ShowInstant();

 private:
  void Begin(float alpha);

  base::Ref<engine::Image> _overlay;
  base::Colour _fadeColour;  // of the next request; what is seen keeps its own
  bool _isShowing = false;
};

}  // namespace ui
