// Rows, columns, grids and fitted sizes. What is marked is laid out once before the picture: widths asked,
// widths placed, heights asked, heights placed, because a wrapped text knows its height only from its width.
//
//   LayoutNow(panel);                   // at once, with texts and OnRectChanged, before the call returns
//
// A group or element of one's own is a component with one of the interfaces below. The system calls them;
// what they change in their own subtree meanwhile asks for nothing new.
#pragma once

#include <memory>

#include "base/signal.h"
#include "engine/scene/component.h"
#include "engine/scene/node.h"

namespace engine {

// −1: not set. The highest priority that is set wins, then the largest.
struct AskedSize {
  float minimum = -1;
  float preferred = -1;
  float flexible = -1;
};

class ILayoutElement {
 public:
  virtual ~ILayoutElement() = default;
  virtual AskedSize Ask(Axis axis) = 0;
  virtual int LayoutPriority() const { return 0; }  // groups, texts, pictures 0; LayoutElement 1
  virtual bool IgnoresLayout() const { return false; }
};

// Places its children on one axis.
class ILayoutGroup {
 public:
  virtual ~ILayoutGroup() = default;
  virtual void Place(Axis axis) = 0;
};

// Sets its own node's size on one axis.
class ILayoutFitter {
 public:
  virtual ~ILayoutFitter() = default;
  virtual void Fit(Axis axis) = 0;
};

// What a node asks for, all its elements considered; nothing set is 0.
AskedSize AskedSizeOf(const Node& node, Axis axis);

// For groups: whether a child takes part, and where it goes on one axis, from the group's left or top edge.
// `scale` is by how much its extent counts.
bool TakesPartInLayout(const Node& child);
void PlaceChild(Node& child, Axis axis, float start, float size, float scale = 1);
void MoveChild(Node& child, Axis axis, float start, float scale = 1);

void LayoutNow(Node& subtree);
void LayoutAllNow(Engine& engine);

// Step 7 of a frame.
class LayoutSystem {
 public:
  explicit LayoutSystem(Engine& engine);
  ~LayoutSystem();
  void Mark(Node& node);
  void Run();
  void RunNow(Node& subtree);
  void RunMarked(Node& subtree);  // only what is marked there; costs nothing when nothing is
  void ForgetDestroyed();         // before their memory goes

  // After every round of layout, also of one on demand: for what follows from finished places.
  base::Signal<> LaidOut;

 private:
  struct Impl;
  std::unique_ptr<Impl> _impl;
};

}  // namespace engine
