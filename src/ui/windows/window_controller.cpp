#include "ui/windows/window_controller.h"

#include <stdexcept>

#include "base/type_name.h"
#include "engine/engine.h"
#include "ui/windows/windows_manager.h"

namespace ui {

engine::Engine& WindowControllerBase::engine() const {
  return _manager->engine();
}

const WindowLook& WindowControllerBase::Look() const {
  static const WindowLook WithoutView{.isStatusBar = false};
  return _view ? _view->Look() : WithoutView;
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

// The hook comes last, for it may close or cover the window.
void WindowControllerBase::Subscribe() {
  if (std::exchange(_isSubscribed, true)) return;
  TakeMultiTouch(engine());
  _view->Subscribe();
  OnSubscribe();
}

void WindowControllerBase::Unsubscribe() {
  if (!_isSubscribed) return;
  _view->Unsubscribe();
  OnUnsubscribe();
  _isSubscribed = false;
  GiveMultiTouchBack(engine());
}

void WindowControllerBase::Show(bool playAnimation, Action onComplete) {
  if (_isShown) {
    Run(onComplete);
    AfterShow();
    return;
  }
  _isShown = true;
  // The other windows still turn when this one fails, and the log names it.
  const std::string name = base::PlainName(typeid(*this));
  _onTurn = _manager->OrientationChanged.Subscribe([this, name](VardScreenOrientation orientation) {
    engine::Guard(name + ".OnOrientationChanged", [&] { Turn(orientation); });
  });
  if (_localization) {
    _onLanguage = _localization->LocalizationChanged.Subscribe([this, name](const std::string& code) {
      engine::Guard(name + ".ApplyLocalization", [&] { ApplyLocalization(code); });
    });
    ApplyLocalization(_localization->GetLanguageCode());
  }
  OnShow(playAnimation, [self = base::Ref(this), onComplete = std::move(onComplete)] {
    if (self) self->AfterShow();
    Run(onComplete);
  });
  if (_orientation != _manager->Orientation()) Turn(_manager->Orientation());
}

void WindowControllerBase::Hide(bool beforePopup, bool playAnimation, Action onComplete) {
  if (beforePopup || !_isShown) {
    AfterHide();
    Run(onComplete);
    return;
  }
  _isShown = false;
  _onLanguage.Dispose();
  _onTurn.Dispose();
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
  if (std::exchange(_isUnloaded, true)) return;
  if (_isShown) Hide(false, false, {});  // a change of scene has cut its transition off
  OnUnload();
  if (_view) _view->Unload();
}

void WindowControllerBase::Turn(VardScreenOrientation orientation) {
  _orientation = _manager->Orientation();
  OnOrientationChanged(orientation);
  AbstractWindowView* fitting = _manager->GetView(ViewType());
  if (!fitting || _view == fitting) {
    _view->OnOrientationChanged(orientation);
    return;
  }
  // The other template takes the place of the present one, in the same layer.
  OnViewChange(*_view, *fitting);
  const bool wasSubscribed = _isSubscribed;
  Unsubscribe();
  Hide(false, false, {});
  _view->SetFinalizeCallback({});
  _view = fitting;
  _view->SetFinalizeCallback([this] { OnFinalize(); });
  const int place = _view->node().SiblingIndex();
  Show(false, {});
  _view->node().SetSiblingIndex(place);
  if (wasSubscribed) Subscribe();
  _view->OnOrientationChanged(orientation);
}

}  // namespace ui
