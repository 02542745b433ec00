// Lets the player pan and zoom content by touch, for example a large board.
//
//   _pan->SetContent(&board);
//   Listen(_pan->Zoom, [this](float zoom) { _magnifier->Follow(zoom); });
//
// With `elastic`, the player can move and zoom the content beyond its limits, and it springs back when the
// last finger is lifted.
#pragma once

#include <vector>

#include "base/signal.h"
#include "engine/input/pointer.h"
#include "engine/scene/component.h"
#include "engine/scene/fields.h"
#include "engine/scene/node.h"

namespace ui {

class ZoomablePan final : public engine::Component, public engine::IPointerDown, public engine::IPointerUp {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: content, minZoom, maxZoom, elastic
  void OnEnable() override { ResetZoom(); }
  void OnDisable() override { ResetZoom(); }
  void OnFocus(bool) override { ResetZoom(); }
  void OnUpdate() override;
  void OnPointerDown(engine::Pointer& pointer) override;
  void OnPointerUp(engine::Pointer& pointer) override;

  base::Signal<base::Vec2> ZoomBegin;     // the point between the two fingers, in pixels
  base::Signal<float> Zoom;               // always within the limits, even while the content is beyond them
  base::Signal<> ZoomEnd;                 // raised when only one finger is left
  base::Signal<base::Vec2> ContentMoved;  // the content's position in world coordinates

  engine::Node* Content() const { return _content.Get(); }
  void SetContent(engine::Node* content) { _content = content; }
  float ZoomValue() const;
  void SetZoom(float zoom);
  // Forgets the current touches and stops the spring-back animation. The zoom and the position don't change.
  void ResetZoom();
  // Returns the allowed position that is nearest to `position`, both in world coordinates.
  base::Vec2 ClampPanPosition(base::Vec2 position, float zoom) const;

  // Currently unused
  float MinZoom() const { return _minZoom; }
  float MaxZoom() const { return _maxZoom; }
  void SetLimits(float minZoom, float maxZoom);  // doesn't change the current zoom
  int TouchesCount() const { return static_cast<int>(_touches.size()); }

 private:
  base::Vec2 GetTouchCentre() const;
  float GetPinchDistance() const;  // between the first two fingers, in pixels
  void BeginZoomIfNeeded();
  void UpdateZoom();
  void UpdatePan(base::Vec2 centre);
  engine::Routine SpringBack();

  base::Ref<engine::Node> _content;
  float _minZoom = 1;
  float _maxZoom = 2;
  bool _elasticPan = false;
  // The fingers that have pressed this node and are still down.
  std::vector<const engine::Pointer*> _touches;
  float _lastDelta = 0;  // the distance between the first two fingers, in pixels
  float _lastZoom = 1;
  bool _isZooming = false;
  base::Vec2 _lastTouchCentre;
  engine::RoutineHandle _springBack;
};

}  // namespace ui
