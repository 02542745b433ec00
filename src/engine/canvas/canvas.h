// A canvas covers the view of the main camera and defines the unit of length for its subtree. The unit is as
// large as it can be while the reference size still fits on the screen: min(width / referenceWidth, height /
// referenceHeight) pixels. A canvas inside another canvas doesn't change any sizes. It can only hide its
// subtree or block touches.
#pragma once

#include "engine/scene/component.h"
#include "engine/scene/fields.h"
#include "engine/scene/node.h"

namespace engine {

// The height of the visible part of the world, in world units.
constexpr float ViewHeight = 10;

// While a canvas is disabled, its subtree isn't drawn, but is still updated and laid out.
class Canvas final : public Component {
 public:
  void Describe(Fields& fields) override;  // Fields: reference, takesInput
  void OnFieldsChanged() override;
  void OnCreate() override;
  void OnEnable() override { node().RequestRedraw(); }
  void OnDisable() override { node().RequestRedraw(); }
  void OnParentChanged() override { FitToScreen(); }

  base::Vec2 Reference() const { return _reference; }
  // Sets the size that must fit on the screen. The game uses 375 × 667 for phones and 768 × 1024 for tablets,
  // and swaps width and height in landscape orientation.
  void SetReference(base::Vec2 size);
  base::Vec2 Size() const;  // in canvas units
  float PixelsPerUnit() const;
  // Returns true if the nodes on this canvas receive touches. SetTakesInput(false) blocks a whole window if
  // the window has its own canvas.
  bool TakesInput() const { return _takesInput; }
  void SetTakesInput(bool takesInput) { _takesInput = takesInput; }

 private:
  const Canvas& Outermost() const;
  void FitToScreen();
  base::Vec2 _reference{375, 667};
  bool _takesInput = true;
};

// Returns true if the node's lengths are in canvas units, and false if they are in world units.
bool IsOnCanvas(const Node& node);

// Implemented by controls that look or behave differently while an OpacityGroup above them isn't
// interactable.
class IGroupMember {
 public:
  virtual ~IGroupMember() = default;
  virtual void OnGroupInteractableChanged() = 0;
};

// Controls the opacity and the input of a whole subtree. The opacities of nested groups are multiplied.
class OpacityGroup final : public Component {
 public:
  void Describe(Fields& fields) override;  // Fields: alpha, interactable, blocksInput
  void OnFieldsChanged() override;
  void OnEnable() override;
  void OnDisable() override { OnEnable(); }
  float Alpha() const { return _alpha; }
  void SetAlpha(float alpha);
  bool IsInteractable() const { return _isInteractable; }
  // If `isInteractable` is false, the controls in the subtree are greyed out and disabled.
  void SetInteractable(bool isInteractable);
  bool AcceptsTouches() const { return _acceptsTouches; }
  // If `acceptsTouches` is false, touches pass through the subtree.
  void SetAcceptsTouches(bool acceptsTouches) { _acceptsTouches = acceptsTouches; }

 private:
  void NotifyMembers();
  float _alpha = 1;
  bool _isInteractable = true;
  bool _acceptsTouches = true;
};

// Returns false if an OpacityGroup on this node or above it has disabled the controls in its subtree.
bool IsInteractableInGroups(const Node& node);

// These functions convert points between coordinate systems. Screen coordinates are device pixels, with the
// origin at the bottom left. View coordinates are fractions of the screen, from 0 to 1.
base::Vec2 ScreenToWorld(const Engine& engine, base::Vec2 pixels);
base::Vec2 WorldToScreen(const Engine& engine, base::Vec2 world);
base::Vec2 ScreenToLocal(const Node& node, base::Vec2 pixels);
base::Vec2 ScreenToView(const Engine& engine, base::Vec2 pixels);

}  // namespace engine
