#include "ui/windows/window_controller.h"

#include <stdexcept>

#include "engine/engine.h"
#include "ui/windows/windows_manager.h"

namespace ui {

engine::Engine& WindowControllerBase::engine() const {
  return Manager().engine();
}

const WindowProperties& WindowControllerBase::Properties() const {
  static const WindowProperties WithoutView{.showsStatusBar = false};
  return _view ? _view->Properties() : WithoutView;
}

void WindowControllerBase::InitView(AbstractWindowView* separateView) {
  if (!separateView || !engine().GetTypes().Is(separateView->Type(), ViewType()))
    throw std::logic_error("a window needs a view of type " + ViewType().name);
  SetView(*separateView);
}

void WindowControllerBase::SetView(AbstractWindowView& view) {
  _view = view;
  _view->SetFinalizeCallback([this] { OnFinalize(); });
}

void WindowControllerBase::SetTakesInput(bool takesInput) {
  if (takesInput)
    _view->Subscribe();
  else
    _view->Unsubscribe();
}

void WindowControllerBase::Appear(bool playAnimation, Action onComplete) {
  ApplyCurrentLanguage();
  OnShow(playAnimation, [self = base::Ref(this), onComplete = std::move(onComplete)] {
    if (self) self->AfterShow();
    Run(onComplete);
  });
  AdaptToMissedRotation();
}

void WindowControllerBase::Disappear(bool playAnimation, Action onHidden) {
  StopFollowingOrientation();
  OnHide(playAnimation, std::move(onHidden));
}

void WindowControllerBase::ApplyLocalization(const std::string& languageCode) {
  IWindowController::ApplyLocalization(languageCode);
  OnLanguageChanged(languageCode);
}

void WindowControllerBase::Unload() {
  if (IsUnloaded()) return;
  IWindowController::Unload();
  if (_view) _view->Unload();
}

void WindowControllerBase::AdaptToOrientation(VardScreenOrientation orientation) {
  OnOrientationChanged(orientation);
  AbstractWindowView* viewForOrientation = Manager().GetView(ViewType());
  if (viewForOrientation && _view != viewForOrientation) SwitchView(*viewForOrientation);
  _view->OnOrientationChanged(orientation);
}

void WindowControllerBase::SwitchView(AbstractWindowView& newView) {
  OnViewChange(*_view, newView);
  const bool wasSubscribed = IsSubscribed();
  Unsubscribe();
  HideInstantly(*this);
  _view->SetFinalizeCallback({});
  SetView(newView);
  // Show moves the view in front of its siblings, so restore its position afterwards.
  const int siblingIndex = _view->node().SiblingIndex();
  ShowInstantly(*this);
  _view->node().SetSiblingIndex(siblingIndex);
  if (wasSubscribed) Subscribe();
}

}  // namespace ui
