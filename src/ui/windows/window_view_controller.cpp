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

// --- showing

void AbstractWindowViewController::Appear(bool playAnimation, Action onComplete) {
  if (_properties.safeArea && !_properties.safeArea->IsApplied()) _properties.safeArea->Apply();
  if (playAnimation && ShowAnimation)
    ShowAnimation->PlayShow([this] { BecomeVisible({}); }, std::move(onComplete));
  else
    BecomeVisible(std::move(onComplete));
}

void AbstractWindowViewController::BecomeVisible(Action onComplete) {
  ShowLogic([this, onComplete = std::move(onComplete)] {
    ApplyCurrentLanguage();
    AfterShow();
    Run(onComplete);
  });
}

void AbstractWindowViewController::ShowLogic(Action onComplete) {
  node().SetActive(true);
  node().SetAsLastSibling();
  AdaptToMissedRotation();  // now, because it would interrupt the window's animations later
  Run(onComplete);
}

void AbstractWindowViewController::OnOrientationChanged(VardScreenOrientation orientation) {
  if (_properties.safeArea) _properties.safeArea->OnRotate(orientation);
}

// --- hiding

void AbstractWindowViewController::Disappear(bool playAnimation, Action onHidden) {
  if (playAnimation && HideAnimation)
    HideAnimation->PlayHide([this] { BecomeInvisible({}); }, std::move(onHidden));
  else
    BecomeInvisible(std::move(onHidden));
}

void AbstractWindowViewController::BecomeInvisible(Action onComplete) {
  StopFollowingOrientation();
  HideLogic(std::move(onComplete));
}

void AbstractWindowViewController::HideLogic(Action onComplete) {
  node().SetActive(false);
  Run(onComplete);
}

void AbstractWindowViewController::Unload() {
  if (IsUnloaded()) return;
  IWindowController::Unload();
  node().Destroy();
}

}  // namespace ui
