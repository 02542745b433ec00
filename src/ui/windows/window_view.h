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

  // --- called by the window's controller
  virtual void Init();
  // Show and Hide play the animations of this node, if it has any. ShowLogic and HideLogic do the rest.
  virtual void Show(bool playAnimation, Action onComplete);
  virtual void Hide(bool playAnimation, Action onComplete);
  virtual void Subscribe();  // starts to accept input
  virtual void Unsubscribe();
  virtual void OnOrientationChanged(VardScreenOrientation orientation);
  // `callback` is called when this component is destroyed.
  void SetFinalizeCallback(Action callback) { _finalizeCallback = std::move(callback); }
  void Unload();

 protected:
  virtual void OnUnsubscribe() {}
  virtual void OnUnload() {}
  // These functions make the view visible and invisible. If the node has an OpacityGroup, it stays active all
  // the time, and only its opacity changes.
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
