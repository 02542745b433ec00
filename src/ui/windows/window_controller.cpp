#include "ui/windows/window_controller.h"

#include <stdexcept>

#include "base/type_name.h"
#include "engine/engine.h"
#include "ui/windows/windows_manager.h"

namespace ui {

engine::Engine& WindowControllerBase::engine() const {
  return _manager->engine();
}

const WindowProperties& WindowControllerBase::Properties() const {
  static const WindowProperties WithoutView{.showsStatusBar = false};
  return _view ? _view->Properties() : WithoutView;
}

void WindowControllerBase::Init(WindowsManager& manager, AbstractWindowView* view,
                                ILocalizationListener* localization) {
  if (!view || !manager.engine().GetTypes().Is(view->Type(), ViewType()))
    throw std::logic_error("a window needs a view of type " + ViewType().name);
  _manager = &manager;
  _localization = localization;
  _view = view;
  _view->SetFinalizeCallback([this] { OnFinalize(); });
  _orientation = manager.Orientation();
  OnInit();
}

// OnSubscribe must be the last call, because it may close or cover the window.
void WindowControllerBase::Subscribe() {
  if (_isSubscribed) return;
  _isSubscribed = true;
  ApplyMultiTouch(engine());
  _view->Subscribe();
  OnSubscribe();
}

void WindowControllerBase::Unsubscribe() {
  if (!_isSubscribed) return;
  _view->Unsubscribe();
  OnUnsubscribe();
  _isSubscribed = false;
  RestoreMultiTouch(engine());
}

void WindowControllerBase::Show(bool playAnimation, Action onComplete) {
  if (_isShown) {
    Run(onComplete);
    AfterShow();
    return;
  }
  _isShown = true;
  FollowOrientationAndLanguage();
  OnShow(playAnimation, [self = base::Ref(this), onComplete = std::move(onComplete)] {
    if (self) self->AfterShow();
    Run(onComplete);
  });
  if (_orientation != _manager->Orientation()) ChangeOrientation(_manager->Orientation());
}

void WindowControllerBase::FollowOrientationAndLanguage() {
  // If this window throws an exception, log it with the window's name and continue with the other windows.
  const std::string name = base::UnqualifiedName(typeid(*this));
  _orientationSubscription =
      _manager->OrientationChanged.Subscribe([this, name](VardScreenOrientation orientation) {
        engine::RunSafely(name + ".OnOrientationChanged", [&] { ChangeOrientation(orientation); });
      });
  if (_localization) {
    _languageSubscription =
        _localization->LocalizationChanged.Subscribe([this, name](const std::string& code) {
          engine::RunSafely(name + ".ApplyLocalization", [&] { ApplyLocalization(code); });
        });
    ApplyLocalization(_localization->GetLanguageCode());
  }
}

void WindowControllerBase::Hide(bool beforePopup, bool playAnimation, Action onComplete) {
  const bool isVisibilityUnchanged = beforePopup || !_isShown;  // a window stays visible below a popup
  if (isVisibilityUnchanged) {
    AfterHide();
    Run(onComplete);
    return;
  }
  _isShown = false;
  _languageSubscription.Dispose();
  _orientationSubscription.Dispose();
  OnHide(playAnimation, [self = base::Ref(this), onComplete = std::move(onComplete)] {
    if (self) self->AfterHide();
    Run(onComplete);
  });
}

void WindowControllerBase::ApplyLocalization(const std::string& languageCode) {
  if (_localization && _view) _view->node().SetScale({_localization->IsArabic() ? -1.0f : 1.0f, 1});
  OnLanguageChanged(languageCode);
}

void WindowControllerBase::Unload() {
  if (_isUnloaded) return;
  _isUnloaded = true;
  // The window may still be visible, for example if a scene change has interrupted its transition.
  if (_isShown) HideInstantly(*this);
  OnUnload();
  if (_view) _view->Unload();
}

void WindowControllerBase::ChangeOrientation(VardScreenOrientation orientation) {
  _orientation = _manager->Orientation();
  OnOrientationChanged(orientation);
  AbstractWindowView* viewForOrientation = _manager->GetView(ViewType());
  if (viewForOrientation && _view != viewForOrientation) SwitchView(*viewForOrientation);
  _view->OnOrientationChanged(orientation);
}

void WindowControllerBase::SwitchView(AbstractWindowView& newView) {
  OnViewChange(*_view, newView);
  const bool wasSubscribed = _isSubscribed;
  Unsubscribe();
  HideInstantly(*this);
  _view->SetFinalizeCallback({});
  _view = newView;
  _view->SetFinalizeCallback([this] { OnFinalize(); });
  // Show moves the view in front of its siblings, so restore its position afterwards.
  const int siblingIndex = _view->node().SiblingIndex();
  ShowInstantly(*this);
  _view->node().SetSiblingIndex(siblingIndex);
  if (wasSubscribed) Subscribe();
}

}  // namespace ui
