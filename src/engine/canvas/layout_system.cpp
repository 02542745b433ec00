#include "engine/canvas/layout_system.h"

#include <algorithm>
#include <limits>
#include <unordered_set>

#include "engine/engine.h"
#include "engine/scene/scenes.h"

namespace engine {

namespace {
// An OnRectChanged handler may change sizes again. Limit the number of rounds, because two handlers might
// undo each other's changes forever.
constexpr int MaxRounds = 8;

bool IsSameSize(Vec2 a, Vec2 b) {
  const auto isSame = [](float x, float y) { return std::abs(x - y) <= 1e-5f * std::max(1.0f, std::abs(y)); };
  return isSame(a.x, b.x) && isSame(a.y, b.y);
}

template <class Interface, class Action>
void ForEachComponentAs(const Node& node, Interface* (*TypeInfo::*cast)(Component&), Action&& action) {
  for (std::size_t i = 0; i < node.Components().size(); ++i) {
    Component& component = *node.Components()[i];
    if (const auto toInterface = component.Type().*cast; toInterface && component.IsEnabled())
      action(*toInterface(component), component);
  }
}

bool HasGroup(const Node& node) {
  bool hasGroup = false;
  ForEachComponentAs(node, &TypeInfo::asLayoutGroup, [&](ILayoutGroup&, Component&) { hasGroup = true; });
  return hasGroup;
}

void FitSize(const Node& node, Axis axis) {
  ForEachComponentAs(node, &TypeInfo::asLayoutFitter, [&](ILayoutFitter& fitter, Component& component) {
    RunSafely(component, "Fit", [&] { fitter.Fit(axis); });
  });
}

// Lays out `node`, and then its children. If the node has a layout group, children that fit their size to
// their content are resized before the group arranges them. This also works if `node` itself is inactive, so
// that a hidden panel can be measured before it is shown.
void ArrangeSubtree(Node& node, Axis axis) {
  FitSize(node, axis);
  if (HasGroup(node)) {
    for (const Node* child : node.Children())
      if (child->IsSelfActive()) FitSize(*child, axis);
    ForEachComponentAs(node, &TypeInfo::asLayoutGroup, [&](ILayoutGroup& group, Component& component) {
      RunSafely(component, "Place", [&] { group.Arrange(axis); });
    });
  }
  for (std::size_t i = 0; i < node.Children().size(); ++i)
    if (Node* child = node.Children()[i]; child->IsSelfActive()) ArrangeSubtree(*child, axis);
}

// One value of a RequestedSize. If several components request it, the one with the highest priority wins.
struct CombinedRequest {
  float value = 0;
  int priority = std::numeric_limits<int>::min();

  void Add(float requestedValue, int requestPriority) {
    const bool isRequested = requestedValue >= 0;
    if (!isRequested || requestPriority < priority) return;
    value = requestPriority > priority ? requestedValue : std::max(value, requestedValue);
    priority = requestPriority;
  }
};

// Returns the topmost group whose size may depend on `node`, or the node itself if its parent isn't a group.
// Doesn't look further up than `enclosingNode`, unless it is null.
Node& FindOutermostGroup(Node& node, const Node* enclosingNode) {
  Node* outermost = &node;
  while (outermost != enclosingNode && outermost->Parent() && HasGroup(*outermost->Parent()))
    outermost = outermost->Parent();
  return *outermost;
}
}  // namespace

// An OnRectChanged handler may request an immediate layout, which calls LayOut recursively.
struct LayoutSystem::Impl {
  explicit Impl(LayoutSystem& owner) : system(owner) {}

  LayoutSystem& system;
  std::vector<Node*> markedNodes;
  const Node* subtreeBeingArranged = nullptr;

  std::vector<Node*> TakeMarkedSubtrees(const Node* enclosingNode);
  void LayOut(const std::vector<Node*>& subtrees);
  void RepeatUntilStable(const Node* enclosingNode);
  static void CollectResized(Node& node, Vec2 parentSize, std::vector<Component*>& resized);
};

LayoutSystem::LayoutSystem(Engine&) : _impl(std::make_unique<Impl>(*this)) {}
LayoutSystem::~LayoutSystem() = default;

void LayoutSystem::Mark(Node& node) {
  const Node* arrangedSubtree = _impl->subtreeBeingArranged;
  const bool isBeingArranged = arrangedSubtree && node.IsInside(*arrangedSubtree);
  if (node._isLayoutMarked || isBeingArranged) return;
  node._isLayoutMarked = true;
  _impl->markedNodes.push_back(&node);
}

void LayoutSystem::RemoveDestroyed() {
  std::erase_if(_impl->markedNodes, [](const Node* node) { return node->IsDestroyed(); });
}

// Unmarks the marked nodes, and returns the root nodes of the subtrees that need a new layout because of
// them. If `enclosingNode` isn't null, only handles nodes inside it. Each subtree starts at the topmost group
// whose size may depend on a marked node. Subtrees inside other subtrees are left out.
std::vector<Node*> LayoutSystem::Impl::TakeMarkedSubtrees(const Node* enclosingNode) {
  const auto isOutside = [enclosingNode](const Node* node) {
    return enclosingNode && !node->IsInside(*enclosingNode);
  };
  const auto firstInside = std::stable_partition(markedNodes.begin(), markedNodes.end(), isOutside);
  std::vector<Node*> subtrees;
  std::unordered_set<const Node*> roots;
  for (auto marked = firstInside; marked != markedNodes.end(); ++marked) {
    Node& node = **marked;
    node._isLayoutMarked = false;
    if (!node.IsActive()) continue;
    Node& root = FindOutermostGroup(node, enclosingNode);
    const bool isNew = roots.insert(&root).second;
    if (isNew) subtrees.push_back(&root);
  }
  markedNodes.erase(firstInside, markedNodes.end());
  std::erase_if(subtrees, [&](const Node* root) {
    const Node* ancestor = root->Parent();
    while (ancestor && !roots.contains(ancestor)) ancestor = ancestor->Parent();
    return ancestor != nullptr;
  });
  return subtrees;
}

// Adds the components of active nodes that have a new size, and new components.
void LayoutSystem::Impl::CollectResized(Node& node, Vec2 parentSize, std::vector<Component*>& resized) {
  if (!node._isActive) return;
  const Vec2 size = node._sizeDelta + parentSize * (node._anchors.max - node._anchors.min);
  const bool isResized = !IsSameSize(size, node._reportedSize);
  if (isResized) node._reportedSize = size;
  for (const auto& component : node._components)
    if (component->_isCreated && (isResized || !component->_knowsSize)) {
      component->_knowsSize = true;
      resized.push_back(component.get());
    }
  for (Node* child : node._children) CollectResized(*child, size, resized);
}

// Lays out the subtrees. Then calls OnRectChanged on new components, and on components whose nodes have a new
// size.
void LayoutSystem::Impl::LayOut(const std::vector<Node*>& subtrees) {
  std::vector<Component*> resized;
  const Node* subtreeOfEnclosingCall = subtreeBeingArranged;
  for (Node* root : subtrees) {
    subtreeBeingArranged = root;
    for (const Axis axis : {Axis::Horizontal, Axis::Vertical}) ArrangeSubtree(*root, axis);
    CollectResized(*root, root->Parent() ? root->Parent()->Size() : Vec2{}, resized);
  }
  subtreeBeingArranged = subtreeOfEnclosingCall;
  for (Component* component : resized)
    if (component->node().IsActive())
      RunSafely(*component, "OnRectChanged", [&] { component->OnRectChanged(); });
  RunSafely("LayoutSystem.LaidOut", [&] { system.LaidOut.Invoke(); });
}

void LayoutSystem::Impl::RepeatUntilStable(const Node* enclosingNode) {
  for (int round = 0; round < MaxRounds; ++round) {
    const std::vector<Node*> subtrees = TakeMarkedSubtrees(enclosingNode);
    if (subtrees.empty()) return;
    LayOut(subtrees);
  }
}

void LayoutSystem::UpdateMarked() {
  if (!_impl->markedNodes.empty()) _impl->RepeatUntilStable(nullptr);
}

void LayoutSystem::UpdateSubtree(Node& subtree) {
  const Vec2 previousSize = subtree.Size();
  _impl->TakeMarkedSubtrees(&subtree);  // unmarks all nodes in the subtree
  _impl->LayOut({&subtree});
  _impl->RepeatUntilStable(&subtree);
  // This layout didn't include the siblings. Mark the parent, so that they are updated in this frame's
  // regular layout.
  const bool isResized = !IsSameSize(previousSize, subtree.Size());
  if (subtree.Parent() && isResized) subtree.Parent()->RequestLayout();
}

void LayoutSystem::UpdateMarkedIn(Node& subtree) {
  if (!_impl->markedNodes.empty()) _impl->RepeatUntilStable(&subtree);
}

void LayoutNow(Node& subtree) {
  subtree.engine().GetLayout().UpdateSubtree(subtree);
}

void LayoutAllNow(Engine& engine) {
  const auto& scenes = engine.GetScenes().All();
  for (std::size_t i = 0; i < scenes.size(); ++i) LayoutNow(scenes[i]->Root());
  LayoutNow(engine.GetScenes().PersistentRoot());
}

RequestedSize RequestedSizeOf(const Node& node, Axis axis) {
  CombinedRequest minimum, preferred, flexible;
  ForEachComponentAs(node, &TypeInfo::asLayoutElement, [&](ILayoutElement& element, Component&) {
    const RequestedSize requested = element.GetRequestedSize(axis);
    const int priority = element.LayoutPriority();
    minimum.Add(requested.minimum, priority);
    preferred.Add(requested.preferred, priority);
    flexible.Add(requested.flexible, priority);
  });
  return {.minimum = minimum.value,
          .preferred = std::max(preferred.value, minimum.value),
          .flexible = flexible.value};
}

bool TakesPartInLayout(const Node& child) {
  bool isIgnored = !child.IsSelfActive();
  ForEachComponentAs(child, &TypeInfo::asLayoutElement, [&](ILayoutElement& element, Component&) {
    isIgnored = isIgnored || element.IgnoresLayout();
  });
  return !isIgnored;
}

// Returns the distance of the pivot from the left or top edge of the child, as a fraction of its size.
static float GetPivotFromStart(const Node& child, Axis axis) {
  const bool isHorizontal = axis == Axis::Horizontal;
  const float pivotFromStart = isHorizontal ? child.Pivot().x : 1 - child.Pivot().y;
  // If the child is mirrored, its rectangle lies on the other side of the pivot.
  const bool isMirrored = (isHorizontal ? child.Scale().x : child.Scale().y) < 0;
  return isMirrored ? 1 - pivotFromStart : pivotFromStart;
}

void PlaceChild(Node& child, Axis axis, float start, float size, float scale) {
  const bool isHorizontal = axis == Axis::Horizontal;
  float Vec2::*coordinate = isHorizontal ? &Vec2::x : &Vec2::y;
  // Rows start at the left edge, columns at the top edge. The y axis points up.
  const float startEdge = isHorizontal ? 0.0f : 1.0f;
  Anchors anchors = child.GetAnchors();
  anchors.min.*coordinate = anchors.max.*coordinate = startEdge;
  Vec2 sizeDelta = child.SizeDelta();
  sizeDelta.*coordinate = size;
  const float distanceFromEdge = start + size * scale * GetPivotFromStart(child, axis);
  Vec2 position = child.Position();
  position.*coordinate = isHorizontal ? distanceFromEdge : -distanceFromEdge;
  child.SetAnchors(anchors);
  child.SetSizeDelta(sizeDelta);
  child.SetPosition(position);
}

void MoveChild(Node& child, Axis axis, float start, float scale) {
  const Vec2 size = child.Size();
  PlaceChild(child, axis, start, axis == Axis::Horizontal ? size.x : size.y, scale);
}

}  // namespace engine
