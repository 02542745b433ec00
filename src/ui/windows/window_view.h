// The base class for the visible part of a window, on the root node of its layout. The window's controller
// fills it with content.
#pragma once

#include "engine/scene/component.h"
#include "engine/scene/fields.h"
#include "ui/windows/window.h"

namespace engine {
class Canvas;
class OpacityGroup;
}  // namespace engine

namespace ui {

class AbstractWindowView : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: orientation; plus those of WindowProperties
  void OnDestroy() override;

  const WindowProperties& Properties() const { return _properties; }
  VardScreenOrientation Orientation() const { return _orientation; }
  void SetOrientation(VardScreenOrientation orientation) { _orientation = orientation; }

  virtual void Init();
  virtual void Show(bool playAnimation, Action onComplete);
  virtual void Hide(bool playAnimation, Action onComplete);
  virtual void Subscribe();
  virtual void Unsubscribe();
  virtual void OnOrientationChanged(VardScreenOrientation orientation);
  void SetFinalizeCallback(Action callback) { _finalizeCallback = std::move(callback); }
  void Unload();

 protected:
  virtual void OnUnsubscribe() {}
  virtual void OnUnload() {}
  virtual void ShowLogic(Action onComplete);
  virtual void HideLogic(Action onComplete);

  IShowAnimation* ShowAnimation = nullptr;  // on the same node, so it lives as long as this component
  IHideAnimation* HideAnimation = nullptr;

 private:
  WindowProperties _properties;
  VardScreenOrientation _orientation = VardScreenOrientation::Everything;
  engine::OpacityGroup* _opacityGroup = nullptr;
  engine::Canvas* _canvas = nullptr;
  Action _finalizeCallback;
};

}  // namespace ui
