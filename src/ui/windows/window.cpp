#include "ui/windows/window.h"

#include "base/type_name.h"
#include "engine/engine.h"
#include "engine/input/input.h"
#include "ui/windows/windows_manager.h"

namespace ui {

namespace {
// Calls a hook of a window. If the window throws an exception, logs it and lets the other windows continue.
void CallHook(const IWindowController& window, const std::string& hook, const Action& call) {
  if (const auto* component = dynamic_cast<const engine::Component*>(&window))
    engine::RunSafely(*component, hook, call);
  else
    engine::RunSafely(base::UnqualifiedName(typeid(window)) + "." + hook, call);
}
}  // namespace

void WindowProperties::Describe(engine::Fields& fields) {
  fields("statusBar", showsStatusBar);
  fields("statusBarStyle", statusBarStyle);
  fields("oneOff", isOneOff);
  fields("multiTouch", multiTouch);
  fields.Optional("safeArea", safeArea);
}

void IWindowController::Init(WindowsManager& manager, AbstractWindowView* view,
                             ILocalizationListener* localization) {
  _manager = &manager;
  _localization = localization;
  _orientation = manager.Orientation();
  InitView(view);
  OnInit();
}

// OnSubscribe must be the last call, because it may close or cover the window.
void IWindowController::Subscribe() {
  if (_isSubscribed) return;
  _isSubscribed = true;
  bool& isMultiTouch = _manager->engine().GetInput().isMultiTouch;
  _wasMultiTouch = isMultiTouch;
  if (MultiTouch() != VardUiMultiTouch::Ignore) isMultiTouch = MultiTouch() == VardUiMultiTouch::Enabled;
  SetTakesInput(true);
  OnSubscribe();
}

void IWindowController::Unsubscribe() {
  if (!_isSubscribed) return;
  SetTakesInput(false);
  OnUnsubscribe();
  _isSubscribed = false;
  if (MultiTouch() != VardUiMultiTouch::Ignore) _manager->engine().GetInput().isMultiTouch = _wasMultiTouch;
}

void IWindowController::Show(bool playAnimation, Action onComplete) {
  if (_isShown) {
    Run(onComplete);
    AfterShow();
    return;
  }
  _isShown = true;
  FollowLanguageAndOrientation();
  Appear(playAnimation, std::move(onComplete));
}

void IWindowController::FollowLanguageAndOrientation() {
  _orientationSubscription =
      _manager->OrientationChanged.Subscribe([this](VardScreenOrientation orientation) {
        CallHook(*this, "OnOrientationChanged", [&] { SetOrientation(orientation); });
      });
  if (!_localization) return;
  _languageSubscription =
      _localization->LocalizationChanged.Subscribe([this](const std::string& languageCode) {
        CallHook(*this, "ApplyLocalization", [&] { ApplyLocalization(languageCode); });
      });
}

void IWindowController::Hide(bool beforePopup, bool playAnimation, Action onComplete) {
  const bool staysAsItIs = beforePopup || !_isShown;  // a window stays visible below a popup
  if (!staysAsItIs) return StartHiding(playAnimation, std::move(onComplete));
  AfterHide();
  Run(onComplete);
}

void IWindowController::StartHiding(bool playAnimation, Action onComplete) {
  _isShown = false;
  _languageSubscription.Dispose();
  Disappear(playAnimation, [self = base::Ref(this), onComplete = std::move(onComplete)] {
    if (self) self->AfterHide();
    Run(onComplete);
  });
}

void IWindowController::Unload() {
  _isUnloaded = true;
  // The window may still be visible, for example if a scene change has interrupted its animation.
  const bool isStillVisible(_orientationSubscription);
  if (isStillVisible) StartHiding(/*playAnimation*/ false, {});
  OnUnload();
}

void IWindowController::SetOrientation(VardScreenOrientation orientation) {
  _orientation = orientation;
  AdaptToOrientation(orientation);
}

void IWindowController::AdaptToMissedRotation() {
  if (_orientation != _manager->Orientation()) SetOrientation(_manager->Orientation());
}

void IWindowController::ApplyLocalization(const std::string&) {
  engine::Node* view = GetView();
  if (_localization && view) view->SetScale({_localization->IsArabic() ? -1.0f : 1.0f, 1});
}

void IWindowController::ApplyCurrentLanguage() {
  if (_localization) ApplyLocalization(_localization->GetLanguageCode());
}

}  // namespace ui
