// Calculates sizes and positions that depend on other nodes: rows, columns, grids and nodes that fit their
// content. Changed nodes are marked, and their layout is calculated once per frame before drawing. All widths
// are calculated before the heights, because the height of a wrapped text depends on its width.
//
//   LayoutNow(panel);                   // calculates the layout immediately and calls OnRectChanged
//
// To add a new kind of group or element, write a component that implements one of the interfaces below. While
// the system calls it, its changes below its own node don't mark the layout again.
#pragma once

#include <memory>

#include "base/signal.h"
#include "engine/scene/component.h"
#include "engine/scene/node.h"

namespace engine {

// The size that a component asks for on one axis. −1 means not set. If several components of a node set a
// value, the one with the highest priority is used, or the largest value if the priorities are equal.
struct AskedSize {
  float minimum = -1;
  float preferred = -1;
  float flexible = -1;
};

class ILayoutElement {
 public:
  virtual ~ILayoutElement() = default;
  virtual AskedSize Ask(Axis axis) = 0;
  // Groups, texts and images have priority 0. A LayoutElement has priority 1 unless its fields say otherwise.
  virtual int LayoutPriority() const { return 0; }
  virtual bool IgnoresLayout() const { return false; }
};

// Arranges the children of its node on one axis.
class ILayoutGroup {
 public:
  virtual ~ILayoutGroup() = default;
  virtual void Place(Axis axis) = 0;
};

// Sets the size of its own node on one axis.
class ILayoutFitter {
 public:
  virtual ~ILayoutFitter() = default;
  virtual void Fit(Axis axis) = 0;
};

// Returns the size that a node asks for, considering all of its components. Values that none of them sets are
// 0.
AskedSize AskedSizeOf(const Node& node, Axis axis);

// Returns whether groups arrange this child. It must not be switched off, and none of its components may
// ignore the layout.
bool TakesPartInLayout(const Node& child);
// Sets the size and position of a child on one axis. `start` is the distance from the left or top edge of the
// group. The child occupies `size` · `scale` in the group.
void PlaceChild(Node& child, Axis axis, float start, float size, float scale = 1);
// Like PlaceChild, but keeps the size of the child.
void MoveChild(Node& child, Axis axis, float start, float scale = 1);

void LayoutNow(Node& subtree);
void LayoutAllNow(Engine& engine);

// Calculates the layout in step 7 of a frame.
class LayoutSystem {
 public:
  explicit LayoutSystem(Engine& engine);
  ~LayoutSystem();
  void Mark(Node& node);
  void Run();
  void RunNow(Node& subtree);
  void RunMarked(Node& subtree);  // only updates marked nodes in the subtree, so it is fast if there are none
  void ForgetDestroyed();         // must be called before destroyed nodes are freed

  // Raised after each round of layout, including immediate ones. Use it for things that depend on the final
  // positions of nodes.
  base::Signal<> LaidOut;

 private:
  struct Impl;
  std::unique_ptr<Impl> _impl;
};

}  // namespace engine
