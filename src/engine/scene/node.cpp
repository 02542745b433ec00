/*
 * Keeps a tree of named rectangles and works out where each lies in the world. Size and local
 * position are computed on demand from anchors, pivot, position and size delta, going up through
 * the parents; only the world transform is cached. Setters for geometry return early if nothing
 * changes, and otherwise pass through OnMoved or OnResized, which drop the cached transforms of
 * the subtree and ask the renderer, and for sizes the layout system, for an update. Changes of
 * parent, activity, components and destruction are reported to the lifecycle object of the engine.
 */
#include "engine/scene/node.h"

#include <algorithm>
#include <numbers>
#include <stdexcept>

#include "engine/canvas/layout_system.h"
#include "engine/draw/renderer.h"
#include "engine/engine.h"
#include "engine/scene/component.h"
#include "engine/scene/node_lifecycle.h"

namespace engine {

Node::Node(Engine& engine, std::string name) : _engine(engine), _name(std::move(name)) {}

// Children are owned through raw pointers, so deleting a node frees its subtree. The destructor
// doesn't remove the node from its parent's list, so detach a node before deleting it on its own,
// or the parent will delete it again.
Node::~Node() {
  for (Node* child : _children) delete child;
}

std::string Node::Path() const {
  return _parent ? _parent->Path() + "/" + _name : _name;
}

// --- tree

Node& Node::AddChild(std::string name) {
  auto child = std::make_unique<Node>(_engine, std::move(name));
  child->SetParent(this);
  // SetParent has already put the pointer into `_children`, which owns it from here on.
  return *child.release();
}

Node* Node::Find(std::string_view path) const {
  const std::size_t firstSlash = path.find('/');
  const std::string_view childName = path.substr(0, firstSlash);
  for (Node* child : _children) {
    if (child->_name != childName) continue;
    if (firstSlash == std::string_view::npos) return child;
    // Siblings can share a name, so a failed search below one match goes on with the next. With
    // two children called "panel", "panel/title" finds the title even if only the second has one.
    if (Node* found = child->Find(path.substr(firstSlash + 1))) return found;
  }
  return nullptr;
}

Node* Node::FindDeep(std::string_view name) const {
  for (Node* child : _children) {
    if (child->_name == name) return child;
    if (Node* found = child->FindDeep(name)) return found;
  }
  return nullptr;
}

void Node::Detach() {
  if (_parent) std::erase(_parent->_children, this);
  _parent = nullptr;
}

void Node::SetParent(Node* parent, KeepTransform keep) {
  if (_isDestroyed) throw std::logic_error("a destroyed node can't get a new parent: " + Path());
  // IsInside also returns true for the node itself. A cycle would make every walk up the parents,
  // such as Path, endless.
  if (parent && parent->IsInside(*this))
    throw std::logic_error("a node can't be moved into itself or one of its descendants: " + parent->Path());
  // Copied before the node is detached, because the cached transform is overwritten once it is
  // computed under the new parent.
  const Affine previousWorldTransform = keep == KeepTransform::World ? WorldTransform() : Affine{};
  // Has to come before Detach, which clears `_parent`. With a null parent, the node ends up
  // without an owner and the caller must take care of it.
  if (_parent) _parent->RequestLayout();
  Detach();
  _parent = parent;
  if (parent) parent->_children.push_back(this);
  if (keep == KeepTransform::World && parent)
    SetLocalTransform(parent->WorldTransform().Inverse() * previousWorldTransform);
  // Needed even after SetLocalTransform, which writes scale and rotation directly and whose last
  // call returns early if the position stays the same.
  OnResized();
  _engine.GetLifecycle().UpdateActiveStates(*this);
  // Uses an index and reads the size again each time, so that a callback can add components
  // without invalidating the loop.
  for (std::size_t i = 0; i < _components.size(); ++i)
    RunSafely(*_components[i], "OnParentChanged", [&] { _components[i]->OnParentChanged(); });
}

void Node::SetLocalTransform(const Affine& local) {
  const Vec2 scale = local.Scale();
  // A mirrored transform can be written in two ways: with a negative x scale, or with a negative y scale and
  // a rotation by 180 degrees. Use the negative x scale.
  const bool isMirrored = local.Determinant() < 0;
  // Negating both values turns the angle by 180 degrees, to match the negative x scale. For a =
  // -1, b = 0 and d = 1 this gives rotation 0 and scale (-1, 1), not a rotation of 180.
  const float radians = isMirrored ? std::atan2(-local.b, -local.a) : std::atan2(local.b, local.a);
  _scale = isMirrored ? Vec2{-scale.x, scale.y} : scale;
  _rotation = radians * 180 / std::numbers::pi_v<float>;
  SetLocalPosition({local.tx, local.ty});
}

int Node::SiblingIndex() const {
  if (!_parent) return 0;
  const auto& siblings = _parent->_children;
  return static_cast<int>(std::find(siblings.begin(), siblings.end(), this) - siblings.begin());
}

void Node::SetSiblingIndex(int index) {
  if (!_parent) return;
  auto& siblings = _parent->_children;
  std::erase(siblings, this);
  const int last = static_cast<int>(siblings.size());
  // The index counts positions after the node has been taken out: moving A to 1 in [A, B, C] gives
  // [B, A, C]. Clamping also lets SetAsLastSibling pass the full child count, which is one too
  // many here.
  siblings.insert(siblings.begin() + std::clamp(index, 0, last), this);
  _parent->RequestLayout();
  RequestRedraw();
}

void Node::SetAsLastSibling() {
  if (_parent) SetSiblingIndex(static_cast<int>(_parent->_children.size()));
}

bool Node::IsInside(const Node& ancestor) const {
  for (const Node* node = this; node; node = node->_parent)
    if (node == &ancestor) return true;
  return false;
}

void Node::SetActive(bool isActive) {
  if (_isSelfActive == isActive) return;
  _isSelfActive = isActive;
  if (_parent) _parent->RequestLayout();
  _engine.GetLifecycle().UpdateActiveStates(*this);
}

void Node::Destroy() {
  _engine.GetLifecycle().Destroy(*this);
}

// Ends only because Destroy takes the child out of `_children` immediately. Children that hooks
// add to this node meanwhile are destroyed too.
void Node::DestroyChildren() {
  while (!_children.empty()) _children.back()->Destroy();
}

Component& Node::Add(const TypeInfo& type) {
  if (!type.make) throw std::logic_error("components of this type can't be created: " + type.name);
  std::unique_ptr<Component> newComponent = type.make();
  if (!newComponent)
    throw std::logic_error("components of this abstract type can't be created: " + type.name);
  Component& component = *_components.emplace_back(std::move(newComponent));
  // Both fields must be set before OnComponentAdded, since hooks called from there may use the
  // node or the type.
  component._node = this;
  component._type = &type;
  _engine.GetLifecycle().OnComponentAdded(component);
  return component;
}

// --- position and size

void Node::InvalidateWorldTransform() {
  // If a node's world transform is cached, then so are those of all its ancestors. So if this one isn't
  // cached, none of those below it are.
  if (!_isWorldCached) return;
  _isWorldCached = false;
  for (Node* child : _children) child->InvalidateWorldTransform();
}

void Node::OnMoved() {
  InvalidateWorldTransform();
  RequestRedraw();
}
void Node::OnResized() {
  // The local positions of the children depend on this node's size and pivot, so their world
  // transforms become outdated as well, although their own fields are unchanged.
  OnMoved();
  RequestLayout();
}

void Node::RequestLayout() {
  if (_isActive) _engine.GetLayout().Mark(*this);
}

void Node::RequestRedraw() {
  if (_isActive) _engine.GetRenderer().RequestRedraw();
}

void Node::SetAnchors(Anchors anchors) {
  if (anchors == _anchors) return;
  _anchors = anchors;
  OnResized();
}

void Node::SetPivot(Vec2 pivot) {
  if (pivot == _pivot) return;
  _pivot = pivot;
  OnResized();
}

void Node::SetPosition(Vec2 position) {
  if (position == _position) return;
  _position = position;
  OnMoved();
}

void Node::SetSizeDelta(Vec2 sizeDelta) {
  if (sizeDelta == _sizeDelta) return;
  _sizeDelta = sizeDelta;
  OnResized();
}

void Node::SetLowerLeftOffset(Vec2 offset) {
  // Read first, because the next two calls change it. The opposite corner stays in place: with
  // pivot 0.5, position 0 and size delta 40, the offsets are -20 and 20. Setting the lower one to
  // -30 gives size delta 50 and position -5, and the upper one is still 20.
  const Vec2 upperRight = UpperRightOffset();
  SetSizeDelta(upperRight - offset);
  SetPosition(offset + _sizeDelta * _pivot);
}

void Node::SetUpperRightOffset(Vec2 offset) {
  const Vec2 lowerLeft = LowerLeftOffset();
  SetSizeDelta(offset - lowerLeft);
  SetPosition(lowerLeft + _sizeDelta * _pivot);
}

void Node::SetScale(Vec2 scale) {
  if (scale == _scale) return;
  _scale = scale;
  OnMoved();
}

void Node::SetRotation(float degrees) {
  if (degrees == _rotation) return;
  _rotation = degrees;
  OnMoved();
}

Vec2 Node::Size() const {
  // With equal anchors the parent's size has no influence, so the walk up the tree can stop here.
  if (!_parent || _anchors.min == _anchors.max) return _sizeDelta;
  return _sizeDelta + _parent->Size() * (_anchors.max - _anchors.min);
}

void Node::SetSize(Vec2 size) {
  // Size() minus the size delta is the part that comes from the parent. In a parent 200 wide with
  // anchors 0 and 1, a delta of -20 gives 180; asking for 150 sets the delta to -20 + 150 - 180 =
  // -50.
  SetSizeDelta(_sizeDelta + size - Size());
}

void Node::SetSize(Axis axis, float size) {
  Vec2 newSize = Size();
  (axis == Axis::Horizontal ? newSize.x : newSize.y) = size;
  SetSize(newSize);
}

void Node::SetInsetFromEdge(Edge edge, float inset, float size) {
  const bool isHorizontal = edge == Edge::Left || edge == Edge::Right;
  const bool isFarEdge = edge == Edge::Right || edge == Edge::Top;
  float Vec2::*coordinate = isHorizontal ? &Vec2::x : &Vec2::y;
  Anchors anchors = _anchors;
  // With both anchors on the edge nothing is stretched on this axis, so the size delta set below
  // is the size itself. The other axis keeps its values.
  anchors.min.*coordinate = anchors.max.*coordinate = isFarEdge ? 1.0f : 0.0f;
  SetAnchors(anchors);
  Vec2 sizeDelta = _sizeDelta;
  sizeDelta.*coordinate = size;
  SetSizeDelta(sizeDelta);
  Vec2 position = _position;
  // The position is that of the pivot, measured from the edge. For the right edge, inset 10, size
  // 40 and pivot 0.5 it is -10 - 20 = -30, so the node reaches from -50 to -10.
  position.*coordinate =
      isFarEdge ? -inset - size * (1 - _pivot.*coordinate) : inset + size * _pivot.*coordinate;
  SetPosition(position);
}

Rect Node::LocalRect() const {
  const Vec2 size = Size();
  return {-size.x * _pivot.x, -size.y * _pivot.y, size.x, size.y};
}

Vec2 Node::LocalPosition() const {
  if (!_parent) return _position;
  const Vec2 anchor = _anchors.min + (_anchors.max - _anchors.min) * _pivot;
  // Moves the origin from the anchor point to the parent's pivot. With a parent 200 wide, its
  // pivot at 0.5, anchors at 0 and position 30, the result is 30 + 200 * (0 - 0.5) = -70.
  return _position + _parent->Size() * (anchor - _parent->_pivot);
}

void Node::SetLocalPosition(Vec2 position) {
  // The two kinds of position differ by an offset that doesn't depend on the position, so the same
  // difference can be added to either.
  SetPosition(_position + position - LocalPosition());
}

void Node::SetWorldPosition(Vec2 position) {
  SetLocalPosition(_parent ? _parent->WorldTransform().Inverse().Apply(position) : position);
}

const Affine& Node::WorldTransform() const {
  if (_isWorldCached) return _world;
  const Affine local = Affine::FromPlacement(LocalPosition(), _rotation, _scale);
  // The recursive call caches the parent's transform before this one is marked as cached.
  // InvalidateWorldTransform relies on that order when it stops at a node that isn't cached.
  _world = _parent ? _parent->WorldTransform() * local : local;
  _isWorldCached = true;
  return _world;
}

Vec2 Node::WorldScale() const {
  Vec2 scale{1, 1};
  for (const Node* node = this; node; node = node->_parent) scale = scale * node->_scale;
  return scale;
}

std::array<Vec2, 4> Node::WorldCorners() const {
  const Rect rect = LocalRect();
  const Affine& world = WorldTransform();
  return {world.Apply(rect.Min()), world.Apply({rect.x, rect.y + rect.height}), world.Apply(rect.Max()),
          world.Apply({rect.x + rect.width, rect.y})};
}

Rect Node::BoundsIn(const Node& space) const {
  const Affine toSpace = space.WorldTransform().Inverse();
  base::Bounds bounds;
  // All four corners are needed, since under a rotation any of them can be the outermost.
  for (const Vec2 corner : WorldCorners()) bounds.Add(toSpace.Apply(corner));
  return Rect::FromCorners(bounds.low, bounds.high);
}

// --- drawing

void Node::SetOrder(int order) {
  _order = order;
  RequestRedraw();
}

void Node::SetGroup(bool isGroup) {
  _isGroup = isGroup;
  RequestRedraw();
}

}  // namespace engine
