// A window onto larger content, and the pager that snaps to one page of it.
#pragma once

#include <vector>

#include "base/signal.h"
#include "engine/input/pointer.h"
#include "engine/scene/component.h"
#include "engine/scene/fields.h"
#include "engine/scene/node.h"

namespace engine {

class ScrollView : public Component,
                   public IDragPossible,
                   public IDragBegin,
                   public IDrag,
                   public IDragEnd,
                   public IWheel {
 public:
  void Describe(Fields& fields) override;  // viewport, content, horizontal, vertical, clamped, inertia
  void OnLateUpdate() override;
  void OnRectChanged() override;
  // Raised for drags, code, tweens and layout alike.
  base::Signal<base::Vec2> Moved;

  // May be called by hand, to take over a foreign drag.
  void OnDragPossible(Pointer& pointer) override;
  void OnDragBegin(Pointer& pointer) override;
  void OnDrag(Pointer& pointer) override;
  void OnDragEnd(Pointer& pointer) override;
  void OnWheel(Pointer& pointer) override;

  Node& Viewport() const;
  Node& Content() const;
  void SetContent(Node& content);
  base::Vec2 NormalisedPosition() const;  // x 0 left to 1 right, y 1 top to 0 bottom
  void SetNormalisedPosition(base::Vec2 position);
  void SetContentPosition(base::Vec2 position);
  base::Vec2 Velocity() const { return _velocity; }
  void SetVelocity(base::Vec2 velocity) { _velocity = velocity; }
  void Stop();  // ends inertia
  bool isHorizontal = true;
  bool isVertical = true;
  bool isClamped = false;  // else elastic ends
  bool hasInertia = true;

 protected:
  base::Vec2 Overshoot(base::Vec2 move) const;  // how far the content would leave its ends

 private:
  base::Ref<Node> _viewport;
  base::Ref<Node> _content;
  base::Vec2 _velocity;
  base::Vec2 _grabbedContent;
  base::Vec2 _grabbedPoint;
  base::Vec2 _lastPosition;
  bool _isDragging = false;
};

class SnapPager final : public ScrollView {
 public:
  void Describe(Fields& fields) override;  // and: snapTime, swipes
  void OnDragEnd(Pointer& pointer) override;
  base::Signal<int> PageChangeStarted;
  base::Signal<int> PageChanged;

  void AddPage(Node& page);
  void Remeasure();  // after pages were added, removed or resized
  int CountPages() const;
  int Page() const { return _page; }
  void GoToPage(int page, bool atOnce = false);
  bool canSwipe = true;

 private:
  int _page = 0;
  float _snapTime = 0.2f;
};

}  // namespace engine
