#include "engine/canvas/layout_system.h"

#include <algorithm>

#include "engine/engine.h"
#include "engine/scene/scenes.h"

namespace engine {

namespace {
// An OnRectChanged handler may change sizes again. Limit the number of rounds, because two handlers might
// undo each other's changes forever.
constexpr int MostRounds = 8;

bool IsSameSize(Vec2 a, Vec2 b) {
  const auto isSame = [](float x, float y) { return std::abs(x - y) <= 1e-5f * std::max(1.0f, std::abs(y)); };
  return isSame(a.x, b.x) && isSame(a.y, b.y);
}

template <class Interface, class Action>
void ForEach(const Node& node, Interface* (*TypeInfo::*cast)(Component&), Action&& action) {
  for (std::size_t i = 0; i < node.Components().size(); ++i) {
    Component& component = *node.Components()[i];
    if (const auto toInterface = component.Type().*cast; toInterface && component.IsEnabled())
      action(*toInterface(component), component);
  }
}

bool HasGroup(const Node& node) {
  bool hasGroup = false;
  ForEach(node, &TypeInfo::asLayoutGroup, [&](ILayoutGroup&, Component&) { hasGroup = true; });
  return hasGroup;
}

void FitSize(const Node& node, Axis axis) {
  ForEach(node, &TypeInfo::asLayoutFitter, [&](ILayoutFitter& fitter, Component& component) {
    RunSafely(component, "Fit", [&] { fitter.Fit(axis); });
  });
}

// Arranges parents before their children. A child that fits its own content gets its size before the group
// arranges it. Nodes below an inactive parent are included, so that a hidden panel can be measured before it
// is shown.
void PlaceSubtree(Node& node, Axis axis) {
  FitSize(node, axis);
  if (HasGroup(node)) {
    for (const Node* child : node.Children())
      if (child->IsSelfActive()) FitSize(*child, axis);
    ForEach(node, &TypeInfo::asLayoutGroup, [&](ILayoutGroup& group, Component& component) {
      RunSafely(component, "Place", [&] { group.Place(axis); });
    });
  }
  for (std::size_t i = 0; i < node.Children().size(); ++i)
    if (Node* child = node.Children()[i]; child->IsSelfActive()) PlaceSubtree(*child, axis);
}
}  // namespace

// A handler may request an immediate layout while another layout is being calculated. The nested call appends
// its entries to `roots` and `resized`, and removes them again before it returns.
struct LayoutSystem::Impl {
  explicit Impl(LayoutSystem& owner) : system(owner) {}

  LayoutSystem& system;
  std::vector<Node*> marked;
  std::vector<Node*> roots;
  std::vector<Component*> resized;
  const Node* placed = nullptr;  // the subtree that is currently being arranged

  void CollectRoots(const Node* limit);
  void LayOut(std::size_t firstRoot);
  void CollectResized(Node& node, Vec2 parentSize);
  void Settle(Node* subtree);
};

LayoutSystem::LayoutSystem(Engine&) : _impl(std::make_unique<Impl>(*this)) {}
LayoutSystem::~LayoutSystem() = default;

void LayoutSystem::Mark(Node& node) {
  if (node._isLayoutMarked || (_impl->placed && node.IsInside(*_impl->placed))) return;
  node._isLayoutMarked = true;
  _impl->marked.push_back(&node);
}

void LayoutSystem::ForgetDestroyed() {
  std::erase_if(_impl->marked, [](const Node* node) { return node->IsDestroyed(); });
}

// Removes the marks from all nodes inside `limit`, or from all nodes if it is null, and appends the subtrees
// that need a new layout to `roots`. Each of these subtrees starts at the topmost group whose size may depend
// on a marked node. Subtrees inside other subtrees are left out.
void LayoutSystem::Impl::CollectRoots(const Node* limit) {
  const std::size_t first = roots.size();
  std::erase_if(marked, [&](Node* node) {
    if (limit && !node->IsInside(*limit)) return false;
    node->_isLayoutMarked = false;
    if (!node->IsActive()) return true;
    while (node != limit && node->Parent() && HasGroup(*node->Parent())) node = node->Parent();
    roots.push_back(node);
    return true;
  });

  // Drop roots that are in the list twice or lie inside another root. During this search, `_isLayoutMarked`
  // marks the roots. Dropping a root doesn't affect the roots below it, because they also lie inside the
  // outer one.
  const auto isInsideAnother = [&](const Node* root) {
    for (const Node* node = root; node != limit && node->Parent(); node = node->Parent())
      if (node->Parent()->_isLayoutMarked) return true;
    return false;
  };
  for (std::size_t i = first; i < roots.size(); ++i)
    if (std::exchange(roots[i]->_isLayoutMarked, true)) roots[i] = nullptr;
  for (std::size_t i = first; i < roots.size(); ++i) {
    if (!roots[i] || !isInsideAnother(roots[i])) continue;
    roots[i]->_isLayoutMarked = false;
    roots[i] = nullptr;
  }
  roots.erase(std::remove(roots.begin() + static_cast<std::ptrdiff_t>(first), roots.end(), nullptr),
              roots.end());
  for (std::size_t i = first; i < roots.size(); ++i) roots[i]->_isLayoutMarked = false;
}

void LayoutSystem::Impl::CollectResized(Node& node, Vec2 parentSize) {
  if (!node._isActive) return;
  const Vec2 size = node._sizeDelta + parentSize * (node._anchors.max - node._anchors.min);
  const bool hasNewSize = !IsSameSize(size, node._reportedSize);
  if (hasNewSize) node._reportedSize = size;
  for (const auto& component : node._components)
    if (component->_isCreated && (hasNewSize || !component->_knowsSize)) {
      component->_knowsSize = true;
      resized.push_back(component.get());
    }
  for (Node* child : node._children) CollectResized(*child, size);
}

// Lays out the roots from index `firstRoot` on and removes them from the list. Then calls OnRectChanged of
// new components, and of components whose nodes have a new size.
void LayoutSystem::Impl::LayOut(std::size_t firstRoot) {
  const std::size_t firstResized = resized.size();
  const Node* placedBefore = placed;
  for (std::size_t i = firstRoot; i < roots.size(); ++i) {
    Node& root = *roots[i];
    placed = &root;
    for (const Axis axis : {Axis::Horizontal, Axis::Vertical}) PlaceSubtree(root, axis);
    CollectResized(root, root.Parent() ? root.Parent()->Size() : Vec2{});
  }
  placed = placedBefore;
  roots.resize(firstRoot);

  for (std::size_t i = firstResized; i < resized.size(); ++i)
    if (Component& component = *resized[i]; component.node().IsActive())
      RunSafely(component, "OnRectChanged", [&] { component.OnRectChanged(); });
  resized.resize(firstResized);
  RunSafely("LayoutSystem.LaidOut", [&] { system.LaidOut.Invoke(); });
}

void LayoutSystem::Impl::Settle(Node* subtree) {
  for (int round = 0; round < MostRounds; ++round) {
    const std::size_t first = roots.size();
    CollectRoots(subtree);
    if (roots.size() == first) return;
    LayOut(first);
  }
}

void LayoutSystem::Run() {
  if (!_impl->marked.empty()) _impl->Settle(nullptr);
}

void LayoutSystem::RunNow(Node& subtree) {
  const Vec2 size = subtree.Size();
  const std::size_t first = _impl->roots.size();
  _impl->CollectRoots(&subtree);
  _impl->roots.resize(first);
  _impl->roots.push_back(&subtree);
  _impl->LayOut(first);
  _impl->Settle(&subtree);
  // This layout didn't include the siblings. Mark the parent, so that they are updated in this frame's
  // regular layout.
  if (subtree.Parent() && !IsSameSize(size, subtree.Size())) subtree.Parent()->MarkLayout();
}

void LayoutSystem::RunMarked(Node& subtree) {
  if (!_impl->marked.empty()) _impl->Settle(&subtree);
}

void LayoutNow(Node& subtree) {
  subtree.engine().GetLayout().RunNow(subtree);
}

void LayoutAllNow(Engine& engine) {
  const auto& scenes = engine.GetScenes().All();
  for (std::size_t i = 0; i < scenes.size(); ++i) LayoutNow(scenes[i]->Root());
  LayoutNow(engine.GetScenes().PersistentRoot());
}

RequestedSize RequestedSizeOf(const Node& node, Axis axis) {
  RequestedSize best{0, 0, 0};
  RequestedSize priorities{-1e9f, -1e9f, -1e9f};
  ForEach(node, &TypeInfo::asLayoutElement, [&](ILayoutElement& element, Component&) {
    const RequestedSize asked = element.Ask(axis);
    const auto priority = static_cast<float>(element.LayoutPriority());
    for (float RequestedSize::*kind :
         {&RequestedSize::minimum, &RequestedSize::preferred, &RequestedSize::flexible}) {
      if (asked.*kind < 0 || priority < priorities.*kind) continue;
      best.*kind = priority > priorities.*kind ? asked.*kind : std::max(best.*kind, asked.*kind);
      priorities.*kind = priority;
    }
  });
  best.preferred = std::max(best.preferred, best.minimum);
  return best;
}

bool TakesPartInLayout(const Node& child) {
  bool isIgnored = !child.IsSelfActive();
  ForEach(child, &TypeInfo::asLayoutElement,
          [&](ILayoutElement& element, Component&) { isIgnored = isIgnored || element.IgnoresLayout(); });
  return !isIgnored;
}

void PlaceChild(Node& child, Axis axis, float start, float size, float scale) {
  float Vec2::*along = axis == Axis::Horizontal ? &Vec2::x : &Vec2::y;
  // Rows start at the left edge, columns at the top edge.
  const float edge = axis == Axis::Horizontal ? 0.0f : 1.0f;
  Anchors anchors = child.GetAnchors();
  anchors.min.*along = anchors.max.*along = edge;
  Vec2 sizeDelta = child.SizeDelta();
  sizeDelta.*along = size;
  // If the child is mirrored, its rectangle lies on the other side of the pivot.
  const float pivot = child.Scale().*along < 0 ? 1 - child.Pivot().*along : child.Pivot().*along;
  Vec2 position = child.Position();
  position.*along = edge == 0 ? start + size * scale * pivot : -start - size * scale * (1 - pivot);
  child.SetAnchors(anchors);
  child.SetSizeDelta(sizeDelta);
  child.SetPosition(position);
}

void MoveChild(Node& child, Axis axis, float start, float scale) {
  const Vec2 size = child.Size();
  PlaceChild(child, axis, start, axis == Axis::Horizontal ? size.x : size.y, scale);
}

}  // namespace engine
