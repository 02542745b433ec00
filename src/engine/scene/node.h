// A node of the scene tree. It has a name, ordered children, components, and a rectangle whose position is
// relative to its parent.
//
//   Node& bubble = board.AddChild("bubble");
//   bubble.SetSize({40, 40});
//   bubble.Add<Image>().SetColour(Colour::White());
//   bubble.Destroy();                 // removes it from its parent immediately
//
// The anchors are two points in the parent's rectangle, given as fractions of its size. Together with the
// node's pivot, position and sizeDelta, they determine its rectangle:
//
//   size = sizeDelta + parentSize · (anchors.max − anchors.min)
//   anchorPoint = parentSize · (anchors.min + (anchors.max − anchors.min) · pivot)
//
// The pivot lies at anchorPoint + position, measured from the lower left corner of the parent.
#pragma once

#include <array>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "base/geometry.h"
#include "base/ref.h"
#include "engine/scene/types.h"

namespace engine {

class Component;
class Engine;
class Scene;

using base::Affine;
using base::Insets;
using base::Rect;
using base::Ref;
using base::Vec2;

enum class KeepTransform { Local, World };
enum class NodeFilter { All, OnlyActive };
enum class Edge { Left, Right, Top, Bottom };
enum class Axis { Horizontal = 0, Vertical = 1 };
inline float LengthAlong(Axis axis, Vec2 size) {
  return axis == Axis::Horizontal ? size.x : size.y;
}

struct Anchors {
  Vec2 min{0.5f, 0.5f};
  Vec2 max{0.5f, 0.5f};
  friend bool operator==(const Anchors&, const Anchors&) = default;
};

class Node final : public base::Tracked {
 public:
  Node(Engine& engine, std::string name);
  ~Node();
  Node(const Node&) = delete;
  Node& operator=(const Node&) = delete;

  Engine& engine() const { return _engine; }
  const std::string& Name() const { return _name; }
  void SetName(std::string name) { _name = std::move(name); }
  std::string Path() const;  // the names from the root to this node, joined by "/"

  // --- tree
  Node* Parent() const { return _parent; }
  std::span<Node* const> Children() const { return _children; }
  Node& AddChild(std::string name);
  Node* Find(std::string_view path) const;      // a path that starts below this node: "panel/title"
  Node* FindDeep(std::string_view name) const;  // the first descendant with this name, depth first
  void SetParent(Node* parent, KeepTransform keep = KeepTransform::Local);  // the node becomes the last child
  int SiblingIndex() const;
  void SetSiblingIndex(int index);
  void SetAsFirstSibling() { SetSiblingIndex(0); }
  void SetAsLastSibling();
  bool IsInside(const Node& ancestor) const;  // also true if `ancestor` is this node

  bool IsSelfActive() const { return _isSelfActive; }
  // Returns true if the node is in the scene tree and neither it nor an ancestor is switched off.
  bool IsActive() const { return _isActive; }
  void SetActive(bool isActive);
  // Calls OnDisable and OnDestroy on the components in the subtree, stops their routines, and empties every
  // Ref to them and their nodes. The memory is freed at the end of the frame.
  void Destroy();
  void DestroyChildren();
  bool IsDestroyed() const { return _isDestroyed; }

  // --- components
  template <class T>
  T& Add() {
    return static_cast<T&>(Add(TypeOf<T>()));
  }
  Component& Add(const TypeInfo& type);
  std::span<const std::unique_ptr<Component>> Components() const { return _components; }

  // Returns the first component that is a T, or null. T can be a component type, a base class or an
  // interface.
  template <class T>
  T* Get() const {
    for (const auto& component : _components)
      if (T* found = dynamic_cast<T*>(component.get())) return found;
    return nullptr;
  }
  template <class T>
  T* GetInParents() const {  // starts with this node
    for (const Node* node = this; node; node = node->_parent)
      if (T* found = node->Get<T>()) return found;
    return nullptr;
  }
  template <class T>
  T* GetInChildren(NodeFilter filter = NodeFilter::All) const {  // starts with this node, depth first
    if (filter == NodeFilter::OnlyActive && !_isActive) return nullptr;
    if (T* found = Get<T>()) return found;
    for (const Node* child : _children)
      if (T* found = child->GetInChildren<T>(filter)) return found;
    return nullptr;
  }
  template <class T>
  std::vector<T*> GetAllInChildren(NodeFilter filter = NodeFilter::All) const {
    std::vector<T*> found;
    CollectInChildren(found, filter);
    return found;
  }

  // --- position and size, in units of the parent
  const Anchors& GetAnchors() const { return _anchors; }
  void SetAnchors(Anchors anchors);
  Vec2 Pivot() const { return _pivot; }
  void SetPivot(Vec2 pivot);
  Vec2 Position() const { return _position; }  // of the pivot, relative to the anchor point
  void SetPosition(Vec2 position);
  void SetX(float x) { SetPosition({x, _position.y}); }
  void SetY(float y) { SetPosition({_position.x, y}); }
  Vec2 SizeDelta() const { return _sizeDelta; }
  void SetSizeDelta(Vec2 sizeDelta);
  Vec2 LowerLeftOffset() const { return _position - _sizeDelta * _pivot; }
  Vec2 UpperRightOffset() const { return _position + _sizeDelta * (Vec2{1, 1} - _pivot); }
  void SetLowerLeftOffset(Vec2 offset);
  void SetUpperRightOffset(Vec2 offset);
  Vec2 Scale() const { return _scale; }  // a negative value mirrors the node
  void SetScale(Vec2 scale);
  void SetScale(float scale) { SetScale({scale, scale}); }
  float Rotation() const { return _rotation; }  // degrees, counter-clockwise
  void SetRotation(float degrees);

  Vec2 Size() const;
  void SetSize(Vec2 size);  // keeps the anchors
  void SetSize(Axis axis, float size);
  void SetInsetFromEdge(Edge edge, float inset, float size);  // moves both anchors on that axis to the edge
  Rect LocalRect() const;                                     // the pivot is at (0, 0)

  // --- position relative to the parent's pivot or to the world
  Vec2 LocalPosition() const;  // of the pivot, relative to the parent's pivot
  void SetLocalPosition(Vec2 position);
  Vec2 WorldPosition() const { return WorldTransform().Apply({0, 0}); }
  void SetWorldPosition(Vec2 position);
  const Affine& WorldTransform() const;  // from local coordinates (origin at the pivot) to world coordinates
  Vec2 WorldScale() const;  // the product of the scales of this node and its ancestors, including their signs
  // Returns the corners in the order bottom left, top left, top right, bottom right.
  std::array<Vec2, 4> WorldCorners() const;
  Rect BoundsIn(const Node& space) const;  // this node's bounding box in the local coordinates of `space`

  // --- drawing
  // Nodes with a higher order are drawn on top of others. Nodes with the same order are drawn in tree order.
  // 0 means the same order as the parent. A group is drawn as a whole: the orders of the nodes inside it are
  // only compared with each other.
  int Order() const { return _order; }
  void SetOrder(int order);
  bool IsGroup() const { return _isGroup; }
  void SetGroup(bool isGroup);

  // Call this after a change that can affect sizes. The layout is updated before the next frame is drawn.
  void RequestLayout();
  void RequestRedraw();  // call this after a visible change, so that the next frame is drawn

 private:
  friend class NodeLifecycle;
  friend class LayoutSystem;

  template <class T>
  void CollectInChildren(std::vector<T*>& found, NodeFilter filter) const {
    if (filter == NodeFilter::OnlyActive && !_isActive) return;
    for (const auto& component : _components)
      if (T* match = dynamic_cast<T*>(component.get())) found.push_back(match);
    for (const Node* child : _children) child->CollectInChildren(found, filter);
  }
  void InvalidateWorldTransform();  // invalidates the cached world transforms of the subtree
  void SetLocalTransform(const Affine& local);
  void OnMoved();
  void OnResized();
  void Detach();

  Engine& _engine;
  std::string _name;
  Node* _parent = nullptr;
  std::vector<Node*> _children;  // owned; destroyed children are freed at the end of the frame
  std::vector<std::unique_ptr<Component>> _components;

  Anchors _anchors;
  Vec2 _pivot{0.5f, 0.5f};
  Vec2 _position;
  Vec2 _sizeDelta;
  Vec2 _scale{1, 1};
  float _rotation = 0;
  int _order = 0;

  mutable Affine _world;
  mutable bool _isWorldCached = false;
  Vec2 _reportedSize{-1, -1};  // the size when OnRectChanged was last called
  bool _isLayoutMarked = false;
  bool _isRoot = false;  // the root of a scene, which can be active without a parent
  bool _isSelfActive = true;
  bool _isActive = false;
  bool _isGroup = false;
  bool _isDestroyed = false;
};

}  // namespace engine
