// Fingers and who hears of them. A component that implements one of these interfaces gets the events of its
// node and, where nothing below handles that kind, of its descendants.
//
//   class Pad final : public Component, public IPointerDown, public IDrag { … };
//
// A press: enter, drag possible, down. Moving: exit and enter for each node left and reached; beyond what a
// tap may stray drag begin, then drag, to whoever handled IDrag at the press. A release: up, click, drag end,
// exit. A drag that belongs to another node than the press ends the press, so a list clicks none of its rows.
// Some presses are released as soon as another finger presses something else, as on a phone's keyboard.
// One that has lain there for a second was only a thumb at rest, and is cancelled.
#pragma once

#include "base/geometry.h"
#include "base/ref.h"

namespace engine {

class Node;

// One record per finger, the same object from press to release. Pixels, origin bottom left.
struct Pointer {
  int id = 0;
  base::Vec2 position;
  base::Vec2 pressPosition;
  base::Vec2 delta;  // since the last event
  base::Vec2 wheel;
  bool isClick = false;      // a release would still be one, if it comes over the same node; whoever is told
                             // that a drag is possible may clear it, and nobody gets the press
  bool isDragging = false;   // also while the click is told that ends a drag of the same node; who handles
                             // the press may set it to follow the finger at once
  bool isPrimary = true;     // the left button, or a finger
  bool isCancelled = false;  // told with `up` or `drag end`: it ends though nobody lifted the finger
  base::Ref<Node> pressed;   // who got the press
  base::Ref<Node> dragged;   // who gets the drag, also before it begins
  base::Ref<Node> target;    // the topmost thing under it now
  // The next one by another finger, of something else. Who handles the press may set it.
  bool endsWithNextPress = false;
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
// A control that can be focused and confirmed by a key.
class ISubmit {
 public:
  virtual ~ISubmit() = default;
  virtual void OnSubmit() = 0;
  virtual void OnFocusedChanged() {}
};

}  // namespace engine
