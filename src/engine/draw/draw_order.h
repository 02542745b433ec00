// What is drawn, in the order of drawing. The renderer walks the list forwards, a finger backwards.
//
//   DrawOrder order;
//   order.Collect(engine);
//   for (const Drawn& drawn : std::views::reverse(order.All()))
//     if (drawn.takesPointers && drawn.graphic->IsTarget() && order.IsVisibleAt(drawn, world)) …
//
// By the tree, parents first, later siblings on top, scenes in loading order. A node's `order` holds for its
// subtree until another one is given; inside a group the numbers count anew, and outside it the group is one
// thing. What lies below a disabled canvas or an opacity of 0 isn't in the list.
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

struct Drawn {
  Graphic* graphic = nullptr;
  float alpha = 1;             // of all opacity groups above
  int clip = -1;               // the innermost of the clips that hold for it
  bool takesPointers = false;  // on a canvas, and neither a group nor an input switch above says no
  std::int64_t place = 0;
};

// A mask that holds for somebody, and the next one outside it.
struct Clip {
  const Mask* mask = nullptr;
  int outer = -1;
};

class DrawOrder {
 public:
  // Everything there is. Meant to be kept and filled again: then it takes no new memory.
  void Collect(const Engine& engine);
  // These subtrees alone, free of what stands above them.
  void Collect(std::span<Node* const> subtrees);

  std::span<const Drawn> All() const { return _drawn; }
  std::span<const Clip> Clips() const { return _clips; }
  bool IsVisibleAt(const Drawn& drawn, base::Vec2 world) const;  // no mask cuts it off there

 private:
  struct Above;
  void Clear();
  void Visit(Node& node, Above above);
  void VisitGroup(Node& node, Above above);
  void VisitNode(Node& node, Above above);
  void AddClip(const Mask& mask, int& clip);
  void Sort(std::size_t first);
  static std::int64_t PlaceOf(int order, std::size_t index);

  std::vector<Drawn> _drawn;
  std::vector<Clip> _clips;
  std::vector<std::pair<const Node*, const Mask*>> _elsewhere;  // masks that clip a subtree far from them
};

}  // namespace engine
