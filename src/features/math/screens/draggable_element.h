// Lets a finger carry its node, a little above the finger so that it stays in sight; a mouse hides nothing. A
// finger that rests on it lifts it, too; let go where it was, that is a slow tap.
#pragma once

#include "engine/input/pointer.h"
#include "engine/scene/component.h"

namespace math {

class DraggableElement final : public engine::Component,
                               public engine::IPointerDown,
                               public engine::IPointerUp,
                               public engine::IDragBegin,
                               public engine::IDrag,
                               public engine::IDragEnd {
 public:
  void Describe(engine::Fields& fields) override;  // offset
  void OnDisable() override { Release(); }
  void OnPointerDown(engine::Pointer& pointer) override;
  void OnPointerUp(engine::Pointer& pointer) override;
  void OnDragBegin(engine::Pointer& pointer) override;
  void OnDrag(engine::Pointer& pointer) override { MoveTo(pointer.position); }
  void OnDragEnd(engine::Pointer&) override { Release(); }

  bool IsGrabbed() const { return _isGrab; }
  bool WasCarried() const { return _wasCarried; }  // the last time, not only lifted
  base::Vec2 PointerPosition() const;              // in the world, below the node that it carries
  base::Signal<> DragStarted;
  base::Signal<> DragEnded;     // the node stands where it was let go
  base::Signal<> TappedSlowly;  // after it

 private:
  void Grab(base::Vec2 pixels);
  void MoveTo(base::Vec2 pixels);
  engine::Routine Follow();
  void Release();

  base::Vec2 _dragOffset{0, 60};
  base::Vec2 _lift;  // by which it is above the present pointer
  base::Vec2 _targetPos;
  bool _isGrab = false;
  bool _wasCarried = false;
  engine::Tween _longPress;
};

}  // namespace math
