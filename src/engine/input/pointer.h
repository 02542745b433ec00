// Events for touches, clicks and drags. A component that implements one of these interfaces receives the
// events of its node. It also receives the events of the nodes below, unless a component further down handles
// the same kind of event. OnPointerEnter and OnPointerExit are an exception: all nodes above receive them as
// well.
//
//   class Pad final : public Component, public IPointerDown, public IDrag { … };
//
// The events are sent in this order:
//   Press:    OnPointerEnter, OnDragPossible, OnPointerDown
//   Move:     OnPointerExit for each node that the finger has left, and OnPointerEnter for each node that it
//             has reached. If the finger has moved further than a tap allows: OnDragBegin once, then OnDrag.
//             They are sent to the node that handled IDrag when the press began.
//   Release:  OnPointerUp, OnPointerClick, OnDragEnd, OnPointerExit
//
// If the press and the drag belong to different nodes, the press ends when the drag begins. This way,
// dragging a list doesn't click one of its rows.
//
// If `endsWhenOtherFingerPresses` is set, a press ends as soon as another finger presses something else, as
// on a phone's keyboard. If the first finger has already been down for a second, it was probably only resting
// there, and its press is cancelled.
#pragma once

#include "base/geometry.h"
#include "base/ref.h"

namespace engine {

class Node;

// A finger or the mouse. The same object is used from press to release. Positions are in pixels, with the
// origin at the bottom left.
struct Pointer {
  int id = 0;
  base::Vec2 position;
  base::Vec2 pressPosition;
  base::Vec2 delta;  // since the previous event
  base::Vec2 wheel;
  // Whether this press can still end with a click. If a handler of OnDragPossible sets this to false,
  // OnPointerDown isn't called.
  bool isClick = false;
  // Whether the drag has begun. This is still true in OnPointerClick if the finger is lifted over the node
  // that was dragged. A handler of OnPointerDown can set it to true to start the drag immediately, without
  // OnDragBegin.
  bool isDragging = false;
  bool isPrimary = true;        // a finger or the left mouse button
  bool isCancelled = false;     // the press or drag has ended although the player hasn't lifted the finger
  base::Ref<Node> pressedNode;  // the node that received the press
  base::Ref<Node> draggedNode;  // the node that receives the drag; already set before the drag begins
  base::Ref<Node> target;       // the topmost node at the current position
  // Whether the press ends when another finger presses something else. Can be set by a handler of
  // OnPointerDown.
  bool endsWhenOtherFingerPresses = false;
};

class IPointerEnter {
 public:
  virtual ~IPointerEnter() = default;
  virtual void OnPointerEnter(Pointer&) = 0;
};
class IPointerExit {
 public:
  virtual ~IPointerExit() = default;
  virtual void OnPointerExit(Pointer&) = 0;
};
class IPointerDown {
 public:
  virtual ~IPointerDown() = default;
  virtual void OnPointerDown(Pointer&) = 0;
};
class IPointerUp {
 public:
  virtual ~IPointerUp() = default;
  virtual void OnPointerUp(Pointer&) = 0;
};
class IPointerClick {
 public:
  virtual ~IPointerClick() = default;
  virtual void OnPointerClick(Pointer&) = 0;
};
class IDragPossible {
 public:
  virtual ~IDragPossible() = default;
  virtual void OnDragPossible(Pointer&) = 0;
};
class IDragBegin {
 public:
  virtual ~IDragBegin() = default;
  virtual void OnDragBegin(Pointer&) = 0;
};
class IDrag {
 public:
  virtual ~IDrag() = default;
  virtual void OnDrag(Pointer&) = 0;
};
class IDragEnd {
 public:
  virtual ~IDragEnd() = default;
  virtual void OnDragEnd(Pointer&) = 0;
};
class IWheel {
 public:
  virtual ~IWheel() = default;
  virtual void OnWheel(Pointer&) = 0;
};
// A control that can be focused, and then activated with the enter key.
class ISubmit {
 public:
  virtual ~ISubmit() = default;
  virtual void OnSubmit() = 0;
  virtual void OnFocusedChanged() {}
};

}  // namespace engine
