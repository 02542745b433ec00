// The base class of windows whose controller and view are one component. Use it for windows with little
// logic. ApplyLocalization and AfterShow are called as soon as the window is visible. See IWindowController
// for the other hooks.
#pragma once

#include "ui/windows/window_view.h"

namespace ui {

class AbstractWindowViewController : public engine::Component, public IWindowController {
 public:
  void Describe(engine::Fields& fields) override { _properties.Describe(fields); }

  void Unload() override;

  engine::Node* GetView() const final { return &node(); }
  const WindowProperties& Properties() const final { return _properties; }

 protected:
  virtual void InitShowHideAnimations();
  virtual void OnOrientationChanged(VardScreenOrientation orientation);
  virtual void ShowLogic(Action onComplete);
  virtual void HideLogic(Action onComplete);

  WindowProperties _properties;
  IShowAnimation* ShowAnimation = nullptr;
  IHideAnimation* HideAnimation = nullptr;

 private:
  void InitView(AbstractWindowView* separateView) final;
  void SetTakesInput(bool takesInput) final;
  void Appear(bool playAnimation, Action onComplete) final;
  void Disappear(bool playAnimation, Action onHidden) final;
  void AdaptToOrientation(VardScreenOrientation orientation) final { OnOrientationChanged(orientation); }
  void ShowAndNotify(Action onComplete);
  void MakeInvisible(Action onInvisible);

  engine::Canvas* _canvas = nullptr;
};

}  // namespace ui
