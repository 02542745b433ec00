#include "ui/windows/window_view_controller.h"

#include "engine/canvas/canvas.h"
#include "engine/engine.h"
#include "ui/windows/windows_manager.h"

namespace ui {

void AbstractWindowViewController::InitShowHideAnimations() {
  ShowAnimation = node().Get<IShowAnimation>();
  HideAnimation = node().Get<IHideAnimation>();
}

void AbstractWindowViewController::Init(WindowsManager& manager, AbstractWindowView*,
                                        ILocalizationListener* localization) {
  _manager = &manager;
  _localization = localization;
  InitShowHideAnimations();
  _canvas = node().Get<engine::Canvas>();
  // Don't accept input before Subscribe is called, because a popup may already cover the window.
  if (_canvas) _canvas->SetTakesInput(false);
  _orientation = manager.Orientation();
  OnInit();
}

// OnSubscribe must be the last call, because it may close or cover the window.
void AbstractWindowViewController::Subscribe() {
  if (_isSubscribed) return;
  _isSubscribed = true;
  ApplyMultiTouch(engine());
  if (_canvas) _canvas->SetTakesInput(true);
  OnSubscribe();
}

void AbstractWindowViewController::Unsubscribe() {
  if (!_isSubscribed) return;
  if (_canvas) _canvas->SetTakesInput(false);
  OnUnsubscribe();
  _isSubscribed = false;
  RestoreMultiTouch(engine());
}

void AbstractWindowViewController::ShowAndNotify(Action onComplete) {
  ShowLogic([this, onComplete = std::move(onComplete)] {
    if (_localization) ApplyLocalization(_localization->GetLanguageCode());
    AfterShow();
    Run(onComplete);
  });
}

void AbstractWindowViewController::FollowLanguageAndOrientation() {
  if (_localization && !_languageSubscription)
    _languageSubscription = _localization->LocalizationChanged.Subscribe([this](const std::string& code) {
      engine::RunSafely(*this, "ApplyLocalization", [&] { ApplyLocalization(code); });
    });
  _subscriptionWhileVisible =
      _manager->OrientationChanged.Subscribe([this](VardScreenOrientation orientation) {
        engine::RunSafely(*this, "OnOrientationChanged", [&] { OnOrientationChanged(orientation); });
      });
}

void AbstractWindowViewController::Show(bool playAnimation, Action onComplete) {
  if (_isShown) {
    Run(onComplete);
    AfterShow();
    return;
  }
  _isShown = true;
  if (_properties.safeArea && !_properties.safeArea->IsApplied()) _properties.safeArea->Apply();
  FollowLanguageAndOrientation();
  if (playAnimation && ShowAnimation)
    ShowAnimation->PlayShow([this] { ShowAndNotify({}); }, std::move(onComplete));
  else
    ShowAndNotify(std::move(onComplete));
}

void AbstractWindowViewController::Hide(bool beforePopup, bool playAnimation, Action onComplete) {
  Action onHidden = [self = base::Ref(this), onComplete = std::move(onComplete)] {
    if (self) self->AfterHide();
    Run(onComplete);
  };
  const bool isVisibilityUnchanged = beforePopup || !_isShown;  // a window stays visible below a popup
  if (isVisibilityUnchanged) return onHidden();
  _isShown = false;
  _languageSubscription.Dispose();
  if (playAnimation && HideAnimation)
    HideAnimation->PlayHide([this] { MakeInvisible({}); }, std::move(onHidden));
  else
    MakeInvisible(std::move(onHidden));
}

// Hides the window and stops following the screen's orientation. Hide() can't stop this earlier, because the
// window is still visible during its hide animation.
void AbstractWindowViewController::MakeInvisible(Action onInvisible) {
  _subscriptionWhileVisible.Dispose();
  HideLogic(std::move(onInvisible));
}

void AbstractWindowViewController::ApplyLocalization(const std::string&) {
  if (_localization) node().SetScale({_localization->IsArabic() ? -1.0f : 1.0f, 1});
}

void AbstractWindowViewController::OnOrientationChanged(VardScreenOrientation orientation) {
  _orientation = _manager->Orientation();
  if (_properties.safeArea) _properties.safeArea->OnRotate(orientation);
}

void AbstractWindowViewController::ShowLogic(Action onComplete) {
  node().SetActive(true);
  node().SetAsLastSibling();
  // If the screen was rotated while the window was hidden, adapt the window now. Later, this would interrupt
  // its animations.
  if (_orientation != _manager->Orientation()) OnOrientationChanged(_manager->Orientation());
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
  const bool isStillVisible(_subscriptionWhileVisible);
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
