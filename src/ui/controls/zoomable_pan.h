// Lets fingers pinch and drag a piece of content, such as a large board. It draws nothing: it scales and
// moves the content and says what it did. Where the fingers touch, the content stays under them.
//
//   _pan->SetContent(&board);
//   Listen(_pan->Zoom, [this](float zoom) { _magnifier->Follow(zoom); });
//
// Clamped, the content always covers the pan's rectangle; elastic, it follows the fingers beyond the limits
// and springs back when the last one is lifted.
#pragma once

#include <vector>

#include "base/signal.h"
#include "engine/input/pointer.h"
#include "engine/scene/component.h"
#include "engine/scene/fields.h"

namespace ui {

class ZoomablePan final : public engine::Component, public engine::IPointerDown, public engine::IPointerUp {
 public:
  void Describe(engine::Fields& fields) override;  // content, minZoom, maxZoom, elastic
  void OnEnable() override { ResetZoom(); }
  void OnDisable() override { ResetZoom(); }
  void OnFocus(bool) override { ResetZoom(); }
  void OnUpdate() override;
  void OnPointerDown(engine::Pointer& pointer) override;
  void OnPointerUp(engine::Pointer& pointer) override;

  base::Signal<base::Vec2> ZoomBegin;     // the middle between two fingers, in pixels
  base::Signal<float> Zoom;               // within the limits, also where the content is beyond them
  base::Signal<> ZoomEnd;                 // one finger is left
  base::Signal<base::Vec2> ContentMoved;  // where it is in the world

  engine::Node* Content() const { return _content.Get(); }
  void SetContent(engine::Node* content) { _content = content; }
  float MinZoom() const { return _minZoom; }
  float MaxZoom() const { return _maxZoom; }
  void SetLimits(float minZoom, float maxZoom);  // the present zoom stays
  int TouchesCount() const { return static_cast<int>(_touches.size()); }

  float ZoomValue() const;
  void SetZoom(float zoom);
  // Forgets the fingers; the content stays as it is.
  void ResetZoom();
  // Where the content may be at that zoom, nearest to a place in the world.
  base::Vec2 ClampPanPosition(base::Vec2 position, float zoom) const;

 private:
  base::Vec2 GetAvgPos() const;
  void UpdateZoom();
  void UpdatePan(base::Vec2 centre);
  engine::Routine SpringBack();

  base::Ref<engine::Node> _content;
  float _minZoom = 1;
  float _maxZoom = 2;
  bool _elasticPan = false;
  std::vector<const engine::Pointer*> _touches;  // alive until they are lifted, which this hears
  float _lastDelta = 0;                          // between the first two fingers, in pixels
  float _lastZoom = 1;
  bool _zoomBegan = false;
  base::Vec2 _lastAvgPos;
  engine::RoutineHandle _springBack;
};

}  // namespace ui
