// Lists all graphics in the order in which they are drawn. The renderer reads the list forwards. To find the
// graphic under a finger, read it backwards:
//
//   DrawOrder order;
//   order.Collect(engine);
//   for (const DrawnGraphic& drawn : std::views::reverse(order.All()))
//     if (drawn.receivesPointers && drawn.graphic->IsTarget() && order.IsVisibleAt(drawn, world)) …
//
// Normally, the order follows the node tree. Parents are drawn before their children, and scenes in loading
// order. Node::SetOrder changes this for a node and its subtree. A group (see Node::IsGroup) is drawn as a
// whole: the orders of the nodes inside it are only compared with each other. Graphics below a disabled
// canvas or an invisible OpacityGroup aren't in the list.
#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "base/geometry.h"

namespace engine {

class Engine;
class Graphic;
class Mask;
class Node;

struct DrawnGraphic {
  Graphic* graphic = nullptr;
  float alpha = 1;  // the product of all opacity groups above
  int clip = -1;    // index of the innermost clip that applies, or −1
  // Whether touches can reach the graphic: it must be on a canvas, and no canvas or opacity group above it
  // may block them.
  bool receivesPointers = false;
  // Graphics are sorted by this number. Its upper half is the order of the node or its group. Its lower half
  // is the position in the list before sorting.
  std::int64_t sortKey = 0;
};

// A mask that clips graphics. `outer` is the index of the next mask around it, or −1.
struct Clip {
  const Mask* mask = nullptr;
  int outer = -1;
};

class DrawOrder {
 public:
  // Collects the graphics of all scenes. Reuse the same object for every frame, so that no new memory has to
  // be allocated.
  void Collect(const Engine& engine);
  // Collects only the graphics of these subtrees. Masks and opacity groups above the subtrees are ignored.
  void Collect(std::span<Node* const> subtrees);

  std::span<const DrawnGraphic> All() const { return _drawn; }
  std::span<const Clip> Clips() const { return _clips; }
  bool IsVisibleAt(const DrawnGraphic& drawn, base::Vec2 world) const;  // false if a mask hides this point

 private:
  struct Inherited;
  void Clear();
  void AddSubtree(Node& node, Inherited inherited);
  void AddGroup(Node& node, Inherited inherited);
  void AddNode(Node& node, Inherited inherited);
  bool AddGraphics(const Node& node, Inherited& inherited, int& childClip);
  void AddClip(const Mask& mask, int& clip);
  void Sort(std::size_t first = 0);  // sorts the graphics from index `first` on
  static std::int64_t MakeSortKey(int order, std::size_t index);

  std::vector<DrawnGraphic> _drawn;
  std::vector<Clip> _clips;
  // Masks that clip another part of the tree (see Mask::ClipSubtree), each with the root of the clipped
  // subtree.
  std::vector<std::pair<const Node*, const Mask*>> _subtreeMasks;
};

}  // namespace engine
