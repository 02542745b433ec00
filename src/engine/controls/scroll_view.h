// Shows part of some larger content, which the player scrolls with a finger or the mouse wheel. After a
// flick, the content keeps moving. If it is pulled beyond its ends, it springs back. While the component is
// disabled, the player can't scroll, but code still can.
//
//   _list->SetNormalisedPosition({0, 1});    // moves to the top immediately
//   Listen(_list->Moved, [this](base::Vec2) { _hint->node().SetActive(false); });
#pragma once

#include <optional>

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
  // Fields: viewport (clips the content; by default this node), content (a node below the viewport),
  // horizontal, vertical, clamped, inertia
  void Describe(Fields& fields) override;
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnLateUpdate() override;
  // Raised whenever the content has moved, and whenever the size of the content or the view has changed. The
  // argument is the normalised position.
  base::Signal<base::Vec2> Moved;

  // Another component can call these functions to forward a drag that began elsewhere. If several fingers
  // drag, the content follows the one that started last. The other fingers are ignored until they start a new
  // drag.
  void OnDragPossible(Pointer& pointer) override;
  void OnDragBegin(Pointer& pointer) override;
  void OnDrag(Pointer& pointer) override;
  void OnDragEnd(Pointer& pointer) override;
  void OnWheel(Pointer& pointer) override;
  // Call this before you resume forwarding a drag. Otherwise, the content would jump by the distance that the
  // finger has moved in the meantime.
  void Grab(const Pointer& pointer);

  Node& Viewport() const;
  Node& Content() const;
  base::Vec2 NormalisedPosition() const;  // x from 0 (left) to 1 (right), y from 0 (bottom) to 1 (top)
  void SetNormalisedPosition(base::Vec2 position);
  void SetContentPosition(base::Vec2 position);
  base::Vec2 Velocity() const { return _velocity; }  // of the content, in the viewport's units per second
  void SetVelocity(base::Vec2 velocity) { _velocity = velocity; }
  void Stop() { _velocity = {}; }  // ends the movement after a flick
  bool isHorizontal = true;
  bool isVertical = true;
  bool isClamped = false;  // if true, the content can't be pulled beyond its ends
  bool hasInertia = true;

 protected:
  // Returns how far this move would take the content out of its normal scroll range, in the viewport's units.
  base::Vec2 Overshoot(base::Vec2 move) const;
  base::Rect ContentBounds() const;  // in the viewport's units
  void MoveContent(base::Vec2 offset);
  void NotifyIfMoved();
  bool IsDragging() const { return _finger.has_value(); }
  bool IsDraggedBy(const Pointer& pointer) const { return _finger == pointer.id; }
  void StopDragging() { _finger.reset(); }
  // Returns true if the content keeps moving after a flick, and springs back by itself.
  virtual bool MovesByItself() const { return true; }

 private:
  bool HasReportedPosition() const { return _reportedView.x >= 0; }
  void StoreStartPosition();
  base::Vec2 KeepScrollableAxes(base::Vec2 move) const;
  void UpdateVelocity();
  float ContinueMovementOnAxis(float overshoot, float& speed, float seconds) const;
  void ContinueMovement(float seconds);

  base::Ref<Node> _viewport;
  base::Ref<Node> _content;
  base::Subscription _layoutSubscription;
  base::Vec2 _velocity;
  // The lower left corner of the content, and the position of the finger, when the drag began or was resumed.
  base::Vec2 _contentCornerAtGrab;
  base::Vec2 _grabbedPoint;
  base::Vec2 _previousCorner;  // the lower left corner of the content in the last frame
  base::Rect _reportedContent;
  base::Vec2 _reportedView{-1, -1};
  std::optional<int> _finger;  // the finger that is dragging the content
};

}  // namespace engine
