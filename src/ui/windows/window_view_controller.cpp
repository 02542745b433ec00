#include "ui/windows/window_view_controller.h"

#include "engine/canvas/canvas.h"
#include "engine/engine.h"
#include "ui/windows/windows_manager.h"

namespace ui {

void AbstractWindowViewController::InitShowHideAnimations() {
  ShowAnimation = node().Get<IShowAnimation>();
  HideAnimation = node().Get<IHideAnimation>();
}

void AbstractWindowViewController::InitView(AbstractWindowView*) {
  InitShowHideAnimations();
  _canvas = node().Get<engine::Canvas>();
  // Don't accept input before Subscribe is called, because a popup may already cover the window.
  SetTakesInput(false);
}

void AbstractWindowViewController::SetTakesInput(bool takesInput) {
  if (_canvas) _canvas->SetTakesInput(takesInput);
}

void AbstractWindowViewController::Appear(bool playAnimation, Action onComplete) {
  if (_properties.safeArea && !_properties.safeArea->IsApplied()) _properties.safeArea->Apply();
  if (playAnimation && ShowAnimation)
    ShowAnimation->PlayShow([this] { ShowAndNotify({}); }, std::move(onComplete));
  else
    ShowAndNotify(std::move(onComplete));
}

void AbstractWindowViewController::ShowAndNotify(Action onComplete) {
  ShowLogic([this, onComplete = std::move(onComplete)] {
    ApplyCurrentLanguage();
    AfterShow();
    Run(onComplete);
  });
}

void AbstractWindowViewController::Disappear(bool playAnimation, Action onHidden) {
  if (playAnimation && HideAnimation)
    HideAnimation->PlayHide([this] { MakeInvisible({}); }, std::move(onHidden));
  else
    MakeInvisible(std::move(onHidden));
}

// Hides the window and stops following the screen's orientation. Disappear() can't stop this earlier, because
// the window is still visible during its hide animation.
void AbstractWindowViewController::MakeInvisible(Action onInvisible) {
  _orientationSubscription.Dispose();
  HideLogic(std::move(onInvisible));
}

void AbstractWindowViewController::OnOrientationChanged(VardScreenOrientation orientation) {
  _orientation = Manager().Orientation();
  if (_properties.safeArea) _properties.safeArea->OnRotate(orientation);
}

void AbstractWindowViewController::ShowLogic(Action onComplete) {
  node().SetActive(true);
  node().SetAsLastSibling();
  // If the screen was rotated while the window was hidden, adapt the window now. Later, this would interrupt
  // its animations.
  if (_orientation != Manager().Orientation()) OnOrientationChanged(Manager().Orientation());
  Run(onComplete);
}

void AbstractWindowViewController::HideLogic(Action onComplete) {
  node().SetActive(false);
  Run(onComplete);
}

void AbstractWindowViewController::Unload() {
  if (_isUnloaded) return;
  _isUnloaded = true;
  // The scene may be unloaded during the hide animation.
  const bool isStillVisible(_orientationSubscription);
  if (isStillVisible) {
    _isShown = false;
    // This also calls HideLogic, in which some windows release resources.
    MakeInvisible({});
    AfterHide();
  }
  OnUnload();
  node().Destroy();
}

}  // namespace ui
