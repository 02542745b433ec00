// The base class of windows whose controller and view are one component. Use it for windows with little
// logic. Most hooks have the same names as in window_controller.h, but ApplyLocalization and AfterShow are
// called as soon as the window is visible.
#pragma once

#include "ui/windows/window_view.h"

namespace ui {

class AbstractWindowViewController : public engine::Component, public IWindowController {
 public:
  void Describe(engine::Fields& fields) override { _properties.Describe(fields); }

  void Init(WindowsManager& manager, AbstractWindowView* view, ILocalizationListener* localization) override;
  void Subscribe() final;
  void Unsubscribe() final;
  void Show(bool playAnimation, Action onComplete) override;
  void Hide(bool beforePopup, bool playAnimation, Action onComplete) override;
  void Unload() override;

  engine::Node* GetView() const final { return &node(); }
  const WindowProperties& Properties() const final { return _properties; }
  VardScreenOrientation ActualWindowOrientation() const { return _orientation; }

 protected:
  WindowsManager& Manager() const { return *_manager; }
  ILocalizationListener* Localization() const { return _localization; }

  virtual void InitShowHideAnimations();
  virtual void OnInit() {}
  virtual void OnSubscribe() = 0;
  virtual void OnUnsubscribe() {}
  virtual void AfterShow() {}
  virtual void AfterHide() {}
  virtual void OnUnload() {}
  virtual void ApplyLocalization(const std::string& languageCode);
  virtual void OnOrientationChanged(VardScreenOrientation orientation);
  virtual void ShowLogic(Action onComplete);
  virtual void HideLogic(Action onComplete);

  WindowProperties _properties;
  IShowAnimation* ShowAnimation = nullptr;
  IHideAnimation* HideAnimation = nullptr;

 private:
  void FollowLanguageAndOrientation();
  void ShowAndNotify(Action onComplete);
  void MakeInvisible(Action onInvisible);

  WindowsManager* _manager = nullptr;
  ILocalizationListener* _localization = nullptr;
  engine::Canvas* _canvas = nullptr;
  base::Subscription _languageSubscription;
  base::Subscription _subscriptionWhileVisible;  // follows the screen's orientation
};

}  // namespace ui
