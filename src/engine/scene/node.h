// A place in the scene: a name, an own active flag, ordered children, components, and where it lies.
//
//   Node& bubble = board.AddChild("bubble");
//   bubble.SetSize({40, 40});
//   bubble.Add<Image>().SetColour(Colour::White());
//   bubble.Destroy();                 // gone from its parent when the call returns
//
// Its size and position follow from its parent by anchors (fractions of the parent), pivot, position and
// sizeDelta: size = sizeDelta + parent · (max − min); the pivot lies at the anchor point + position.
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

enum class KeepPlace { Local, World };
enum class Edge { Left, Right, Top, Bottom };
enum class Axis { Horizontal = 0, Vertical = 1 };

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
  std::string Path() const;  // names from the root, joined by "/"

  // --- the tree
  Node* Parent() const { return _parent; }
  std::span<Node* const> Children() const { return _children; }
  Node& AddChild(std::string name);
  Node* Find(std::string_view path) const;      // below this node: "panel/title"
  Node* FindDeep(std::string_view name) const;  // the first descendant of that name, depth first
  void SetParent(Node* parent, KeepPlace keep = KeepPlace::Local);  // as last child
  int SiblingIndex() const;
  void SetSiblingIndex(int index);
  void SetAsFirstSibling() { SetSiblingIndex(0); }
  void SetAsLastSibling();
  bool IsInside(const Node& ancestor) const;  // also true for itself

  bool IsSelfActive() const { return _isSelfActive; }
  bool IsActive() const { return _isActive; }  // itself and all above it
  void SetActive(bool isActive);
  // Hooks, routines and references end inside this call, the memory at the end of the frame.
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

  // T may be a component, a base or an interface.
  template <class T>
  T* Get() const {
    for (const auto& component : _components)
      if (T* found = dynamic_cast<T*>(component.get())) return found;
    return nullptr;
  }
  template <class T>
  T* GetInParents() const {  // this node first
    for (const Node* node = this; node; node = node->_parent)
      if (T* found = node->Get<T>()) return found;
    return nullptr;
  }
  template <class T>
  T* GetInChildren(bool withInactive = true) const {  // this node first, depth first
    if (!withInactive && !_isActive) return nullptr;
    if (T* found = Get<T>()) return found;
    for (const Node* child : _children)
      if (T* found = child->GetInChildren<T>(withInactive)) return found;
    return nullptr;
  }
  template <class T>
  std::vector<T*> GetAllInChildren(bool withInactive = true) const {
    std::vector<T*> found;
    CollectInChildren(found, withInactive);
    return found;
  }

  // --- place, in the parent's units
  const Anchors& GetAnchors() const { return _anchors; }
  void SetAnchors(Anchors anchors);
  Vec2 Pivot() const { return _pivot; }
  void SetPivot(Vec2 pivot);
  Vec2 Position() const { return _position; }  // of the pivot, from the anchor point
  void SetPosition(Vec2 position);
  void SetX(float x) { SetPosition({x, _position.y}); }
  void SetY(float y) { SetPosition({_position.x, y}); }
  Vec2 SizeDelta() const { return _sizeDelta; }
  void SetSizeDelta(Vec2 sizeDelta);
  Vec2 LowerLeftOffset() const { return _position - _sizeDelta * _pivot; }
  Vec2 UpperRightOffset() const { return _position + _sizeDelta * (Vec2{1, 1} - _pivot); }
  void SetLowerLeftOffset(Vec2 offset);
  void SetUpperRightOffset(Vec2 offset);
  Vec2 Scale() const { return _scale; }  // may be negative: mirrored
  void SetScale(Vec2 scale);
  void SetScale(float scale) { SetScale({scale, scale}); }
  float Rotation() const { return _rotation; }  // degrees, counter-clockwise
  void SetRotation(float degrees);

  Vec2 Size() const;
  void SetSize(Vec2 size);  // the anchors stay
  void SetSize(Axis axis, float size);
  void SetInsetFromEdge(Edge edge, float inset, float size);  // both anchors of that axis go to the edge
  Rect LocalRect() const;                                     // around the pivot, which is (0, 0)

  // --- place, from outside
  Vec2 LocalPosition() const;  // of the pivot, from the parent's pivot
  void SetLocalPosition(Vec2 position);
  Vec2 WorldPosition() const { return World().Apply({0, 0}); }
  void SetWorldPosition(Vec2 position);
  const Affine& World() const;  // from local units (origin at the pivot) to the world
  Vec2 WorldScale() const;      // the signed product of all scales
  // Bottom left, top left, top right, bottom right.
  std::array<Vec2, 4> WorldCorners() const;
  Rect BoundsIn(const Node& space) const;  // this node's rectangle in the local units of another

  // --- drawing
  // Later is on top; what has the same number goes by the tree. Counts across canvases and board,
  // inside a group only among the group's own.
  int Order() const { return _order; }
  void SetOrder(int order);
  bool IsGroup() const { return _isGroup; }
  void SetGroup(bool isGroup);

  void MarkLayout();   // sizes below or above may change: laid out before the next picture
  void MarkDrawing();  // something visible changed

 private:
  friend class NodeLife;
  friend class LayoutSystem;

  template <class T>
  void CollectInChildren(std::vector<T*>& found, bool withInactive) const {
    if (!withInactive && !_isActive) return;
    for (const auto& component : _components)
      if (T* match = dynamic_cast<T*>(component.get())) found.push_back(match);
    for (const Node* child : _children) child->CollectInChildren(found, withInactive);
  }
  void MarkPlace();  // the world transforms of the subtree are out of date
  void PlaceChanged(bool hasNewSize);
  void Detach();

  Engine& _engine;
  std::string _name;
  Node* _parent = nullptr;
  std::vector<Node*> _children;  // owned: freed at the end of the frame after Destroy
  std::vector<std::unique_ptr<Component>> _components;

  Anchors _anchors;
  Vec2 _pivot{0.5f, 0.5f};
  Vec2 _position;
  Vec2 _sizeDelta;
  Vec2 _scale{1, 1};
  float _rotation = 0;
  int _order = 0;

  mutable Affine _world;
  mutable bool _isWorldKnown = false;
  Vec2 _reportedSize{-1, -1};  // what OnRectChanged was last told
  bool _isLayoutMarked = false;
  bool _isRoot = false;  // of a scene: active without a parent
  bool _isSelfActive = true;
  bool _isActive = false;
  bool _isGroup = false;
  bool _isDestroyed = false;
};

}  // namespace engine
