// Calculates the sizes and positions that depend on other nodes: rows, columns, grids and nodes that fit
// their content. Nodes are marked when they change, and laid out once per frame before drawing. All widths
// are calculated before the heights, because the height of wrapped text depends on its width.
//
//   LayoutNow(panel);                   // calculates the layout immediately and calls OnRectChanged
//
// To add a new kind of group or element, write a component that implements one of the interfaces below. While
// the layout system is calling the component, its changes to the nodes below it don't trigger another layout.
#pragma once

#include <memory>

#include "base/signal.h"
#include "engine/scene/component.h"
#include "engine/scene/node.h"

namespace engine {

// The size that a component requests on one axis. −1 means that it doesn't request a value. If several
// components on the same node request a value, the one with the highest priority wins. If their priorities
// are equal, the largest value wins.
struct RequestedSize {
  float minimum = -1;
  float preferred = -1;
  float flexible = -1;
};

class ILayoutElement {
 public:
  virtual ~ILayoutElement() = default;
  virtual RequestedSize GetRequestedSize(Axis axis) = 0;
  // Groups, text and images have priority 0. A LayoutElement has priority 1 unless its fields say otherwise.
  virtual int LayoutPriority() const { return 0; }
  virtual bool IgnoresLayout() const { return false; }
};

// Arranges the children of its node on one axis.
class ILayoutGroup {
 public:
  virtual ~ILayoutGroup() = default;
  virtual void Arrange(Axis axis) = 0;
};

// Resizes its own node on one axis, for example to fit its content.
class ILayoutFitter {
 public:
  virtual ~ILayoutFitter() = default;
  virtual void Fit(Axis axis) = 0;
};

// Returns the size that a node requests, which combines the requests of all its components. Values that no
// component requests are 0.
RequestedSize RequestedSizeOf(const Node& node, Axis axis);

// Returns true if groups arrange this child. They skip children that are switched off, and children with a
// component whose IgnoresLayout() returns true.
bool TakesPartInLayout(const Node& child);
// Sets the size and position of a child on one axis. `start` is the distance from the left or top edge of the
// group. The child takes up `size` · `scale` in the group.
void PlaceChild(Node& child, Axis axis, float start, float size, float scale = 1);
// Like PlaceChild, but keeps the size of the child.
void MoveChild(Node& child, Axis axis, float start, float scale = 1);

void LayoutNow(Node& subtree);
void LayoutAllNow(Engine& engine);

// Lays out all marked nodes once per frame, before drawing.
class LayoutSystem {
 public:
  explicit LayoutSystem(Engine& engine);
  ~LayoutSystem();
  void Mark(Node& node);
  void UpdateMarked();
  void UpdateSubtree(Node& subtree);
  // Updates only the marked nodes in the subtree, so this is fast if there are none.
  void UpdateMarkedIn(Node& subtree);
  void RemoveDestroyed();  // must be called before destroyed nodes are freed

  // Raised after each round of layout, even an immediate one. Subscribe to this if you need the final
  // positions of nodes.
  base::Signal<> LaidOut;

 private:
  struct Impl;
  std::unique_ptr<Impl> _impl;
};

}  // namespace engine
