#include "engine/canvas/layout_system.h"

#include <algorithm>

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

// Arranges parents before their children. If a child is resized to fit its content, this happens before the
// group arranges it. Nodes below an inactive parent are included, so that a hidden panel can be measured
// before it is shown.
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
}  // namespace

// An OnRectChanged handler may request an immediate layout while another layout is being calculated. The
// nested call appends its entries to `subtreeRoots` and `resizedComponents`, and removes them again before it
// returns.
struct LayoutSystem::Impl {
  explicit Impl(LayoutSystem& owner) : system(owner) {}

  LayoutSystem& system;
  std::vector<Node*> markedNodes;
  std::vector<Node*> subtreeRoots;
  std::vector<Component*> resizedComponents;
  const Node* subtreeBeingArranged = nullptr;  // the subtree that is currently being arranged

  void CollectRoots(const Node* limit);
  void RemoveNestedRoots(std::size_t first, const Node* limit);
  void LayOut(std::size_t firstRoot);
  void CollectResized(Node& node, Vec2 parentSize);
  void RepeatUntilStable(Node* subtree);
};

LayoutSystem::LayoutSystem(Engine&) : _impl(std::make_unique<Impl>(*this)) {}
LayoutSystem::~LayoutSystem() = default;

void LayoutSystem::Mark(Node& node) {
  if (node._isLayoutMarked || (_impl->subtreeBeingArranged && node.IsInside(*_impl->subtreeBeingArranged)))
    return;
  node._isLayoutMarked = true;
  _impl->markedNodes.push_back(&node);
}

void LayoutSystem::RemoveDestroyed() {
  std::erase_if(_impl->markedNodes, [](const Node* node) { return node->IsDestroyed(); });
}

// Collects the subtrees that need a new layout in `subtreeRoots`, and clears the marks. If `limit` isn't
// null, only handles nodes inside it. Each subtree starts at the topmost group whose size may depend on a
// marked node. Subtrees inside other subtrees are left out.
void LayoutSystem::Impl::CollectRoots(const Node* limit) {
  const std::size_t first = subtreeRoots.size();
  std::erase_if(markedNodes, [&](Node* node) {
    if (limit && !node->IsInside(*limit)) return false;
    node->_isLayoutMarked = false;
    if (!node->IsActive()) return true;
    while (node != limit && node->Parent() && HasGroup(*node->Parent())) node = node->Parent();
    subtreeRoots.push_back(node);
    return true;
  });
  RemoveNestedRoots(first, limit);
}

// Removes roots that are listed twice or lie inside another root. During this search, `_isLayoutMarked` marks
// the roots. Removing a root doesn't affect the roots below it, because they also lie inside the outer one.
void LayoutSystem::Impl::RemoveNestedRoots(std::size_t first, const Node* limit) {
  const auto isInsideAnother = [&](const Node* root) {
    for (const Node* node = root; node != limit && node->Parent(); node = node->Parent())
      if (node->Parent()->_isLayoutMarked) return true;
    return false;
  };
  for (std::size_t i = first; i < subtreeRoots.size(); ++i) {
    const bool isDuplicate = subtreeRoots[i]->_isLayoutMarked;
    subtreeRoots[i]->_isLayoutMarked = true;
    if (isDuplicate) subtreeRoots[i] = nullptr;
  }
  for (std::size_t i = first; i < subtreeRoots.size(); ++i) {
    if (!subtreeRoots[i] || !isInsideAnother(subtreeRoots[i])) continue;
    subtreeRoots[i]->_isLayoutMarked = false;
    subtreeRoots[i] = nullptr;
  }
  subtreeRoots.erase(
      std::remove(subtreeRoots.begin() + static_cast<std::ptrdiff_t>(first), subtreeRoots.end(), nullptr),
      subtreeRoots.end());
  for (std::size_t i = first; i < subtreeRoots.size(); ++i) subtreeRoots[i]->_isLayoutMarked = false;
}

void LayoutSystem::Impl::CollectResized(Node& node, Vec2 parentSize) {
  if (!node._isActive) return;
  const Vec2 size = node._sizeDelta + parentSize * (node._anchors.max - node._anchors.min);
  const bool hasNewSize = !IsSameSize(size, node._reportedSize);
  if (hasNewSize) node._reportedSize = size;
  for (const auto& component : node._components)
    if (component->_isCreated && (hasNewSize || !component->_knowsSize)) {
      component->_knowsSize = true;
      resizedComponents.push_back(component.get());
    }
  for (Node* child : node._children) CollectResized(*child, size);
}

// Lays out all roots from index `firstRoot` on, and removes them from the list. Then calls OnRectChanged on
// new components, and on components whose nodes have a new size.
void LayoutSystem::Impl::LayOut(std::size_t firstRoot) {
  const std::size_t firstResized = resizedComponents.size();
  const Node* previousSubtree = subtreeBeingArranged;
  for (std::size_t i = firstRoot; i < subtreeRoots.size(); ++i) {
    Node& root = *subtreeRoots[i];
    subtreeBeingArranged = &root;
    for (const Axis axis : {Axis::Horizontal, Axis::Vertical}) ArrangeSubtree(root, axis);
    CollectResized(root, root.Parent() ? root.Parent()->Size() : Vec2{});
  }
  subtreeBeingArranged = previousSubtree;
  subtreeRoots.resize(firstRoot);

  for (std::size_t i = firstResized; i < resizedComponents.size(); ++i)
    if (Component& component = *resizedComponents[i]; component.node().IsActive())
      RunSafely(component, "OnRectChanged", [&] { component.OnRectChanged(); });
  resizedComponents.resize(firstResized);
  RunSafely("LayoutSystem.LaidOut", [&] { system.LaidOut.Invoke(); });
}

void LayoutSystem::Impl::RepeatUntilStable(Node* subtree) {
  for (int round = 0; round < MaxRounds; ++round) {
    const std::size_t first = subtreeRoots.size();
    CollectRoots(subtree);
    if (subtreeRoots.size() == first) return;
    LayOut(first);
  }
}

void LayoutSystem::UpdateMarked() {
  if (!_impl->markedNodes.empty()) _impl->RepeatUntilStable(nullptr);
}

void LayoutSystem::UpdateSubtree(Node& subtree) {
  const Vec2 size = subtree.Size();
  const std::size_t first = _impl->subtreeRoots.size();
  _impl->CollectRoots(&subtree);
  _impl->subtreeRoots.resize(first);
  _impl->subtreeRoots.push_back(&subtree);
  _impl->LayOut(first);
  _impl->RepeatUntilStable(&subtree);
  // This layout didn't include the siblings. Mark the parent, so that they are updated in this frame's
  // regular layout.
  if (subtree.Parent() && !IsSameSize(size, subtree.Size())) subtree.Parent()->RequestLayout();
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
  RequestedSize combined{0, 0, 0};
  RequestedSize priorities{-1e9f, -1e9f, -1e9f};
  ForEachComponentAs(node, &TypeInfo::asLayoutElement, [&](ILayoutElement& element, Component&) {
    const RequestedSize requested = element.GetRequestedSize(axis);
    const auto priority = static_cast<float>(element.LayoutPriority());
    for (float RequestedSize::*field :
         {&RequestedSize::minimum, &RequestedSize::preferred, &RequestedSize::flexible}) {
      if (requested.*field < 0 || priority < priorities.*field) continue;
      combined.*field =
          priority > priorities.*field ? requested.*field : std::max(combined.*field, requested.*field);
      priorities.*field = priority;
    }
  });
  combined.preferred = std::max(combined.preferred, combined.minimum);
  return combined;
}

bool TakesPartInLayout(const Node& child) {
  bool isIgnored = !child.IsSelfActive();
  ForEachComponentAs(child, &TypeInfo::asLayoutElement, [&](ILayoutElement& element, Component&) {
    isIgnored = isIgnored || element.IgnoresLayout();
  });
  return !isIgnored;
}

void PlaceChild(Node& child, Axis axis, float start, float size, float scale) {
  float Vec2::*coordinate = axis == Axis::Horizontal ? &Vec2::x : &Vec2::y;
  // Rows start at the left edge, columns at the top edge.
  const float edge = axis == Axis::Horizontal ? 0.0f : 1.0f;
  Anchors anchors = child.GetAnchors();
  anchors.min.*coordinate = anchors.max.*coordinate = edge;
  Vec2 sizeDelta = child.SizeDelta();
  sizeDelta.*coordinate = size;
  // If the child is mirrored, its rectangle lies on the other side of the pivot.
  const float pivot =
      child.Scale().*coordinate < 0 ? 1 - child.Pivot().*coordinate : child.Pivot().*coordinate;
  Vec2 position = child.Position();
  position.*coordinate = edge == 0 ? start + size * scale * pivot : -start - size * scale * (1 - pivot);
  child.SetAnchors(anchors);
  child.SetSizeDelta(sizeDelta);
  child.SetPosition(position);
}

void MoveChild(Node& child, Axis axis, float start, float scale) {
  const Vec2 size = child.Size();
  PlaceChild(child, axis, start, axis == Axis::Horizontal ? size.x : size.y, scale);
}

}  // namespace engine
