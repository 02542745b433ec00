// What others put into a screen: widgets stacked on the win screen, and panes that a tabbed window swaps.
#pragma once

#include <any>

#include "base/signal.h"
#include "engine/canvas/canvas.h"
#include "ui/windows/window.h"

namespace ui {

enum class WidgetAnimationType { Isolated = 0, Shared = 1 };

// A card on the win screen or the result of a daily challenge. The screen fades its group and moves its
// content.
class AbstractWidgetController : public engine::Component {
 public:
  virtual engine::OpacityGroup& Group() const = 0;
  virtual engine::Node& ContentParent() const = 0;
  WidgetAnimationType AnimationType() const { return _animationType; }
  bool HasAnimation() const { return _hasAnimation; }
  bool IsNeedFocusForAnimation() const { return _isNeedFocusForAnimation; }

  base::Signal<> OnShow;
  base::Signal<> OnHide;
  virtual void Subscribe() = 0;
  virtual void Unsubscribe() = 0;
  virtual void Show() = 0;
  virtual void Hide() = 0;
  virtual void Init() {}
  virtual void Initialize(const std::any& /*data*/) { Init(); }
  virtual void LaunchAnimation(Action onComplete) { Run(onComplete); }
  virtual bool GetWidgetStateOnShow() const { return true; }  // whether it shows when its screen opens

 protected:
  WidgetAnimationType _animationType = WidgetAnimationType::Isolated;
  bool _hasAnimation = false;
  bool _isNeedFocusForAnimation = false;
};

// A pane of a tabbed window, which calls these as it opens, shows, hides and unloads it.
class AbstractWindowContent : public engine::Component {
 public:
  virtual void OnInit(const std::any& data) = 0;
  virtual void OnSubscribe() = 0;
  virtual void OnUnsubscribe() = 0;
  virtual void ShowLogic() = 0;
  virtual void HideLogic() = 0;
  virtual void OnUnload() = 0;
  virtual void OnOrientationChanged() = 0;
};

}  // namespace ui
