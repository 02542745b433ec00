// The base class of windows whose controller and view are one component. Use it for windows with little
// logic.
//
//   class TipPopup final : public AbstractWindowViewController {
//    public:
//     std::string ScreenId() const override { return "tip"; }
//    protected:
//     void OnSubscribe() override {
//       _onClose = _close->Clicked.Subscribe([this] { Manager().Back(); });
//     }
//     void OnUnsubscribe() override { _onClose.Dispose(); }
//   };
//
// The hooks are called in this order:
//   created:   OnInit
//   opened:    ShowLogic, ApplyLocalization, AfterShow, OnSubscribe
//   closed:    OnUnsubscribe, HideLogic, AfterHide
//   unloaded:  OnUnload, then the node is destroyed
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
  virtual void OnOrientationChanged(VardScreenOrientation orientation);  // adapts the window to the safe area
  // These functions make the window visible and invisible. With an animation, ShowLogic is called at its
  // start, and HideLogic at its end.
  virtual void ShowLogic(Action onComplete);
  virtual void HideLogic(Action onComplete);

  WindowProperties _properties;
  IShowAnimation* ShowAnimation = nullptr;  // on the same node; null if the window appears without animation
  IHideAnimation* HideAnimation = nullptr;

 private:
  void InitView(AbstractWindowView* separateView) final;
  void SetTakesInput(bool takesInput) final;
  void Appear(bool playAnimation, Action onComplete) final;
  void Disappear(bool playAnimation, Action onHidden) final;
  void AdaptToOrientation(VardScreenOrientation orientation) final { OnOrientationChanged(orientation); }
  void BecomeVisible(Action onComplete);
  void BecomeInvisible(Action onComplete);

  engine::Canvas* _canvas = nullptr;
};

}  // namespace ui
