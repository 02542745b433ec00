// A canvas covers the main camera's view and gives its subtree units of its own: scale
// s = min(W / refW, H / refH) in pixels, W / s × H / s units, world scale 10 / (H / s). One below another
// measures nothing; it only carries `enabled`, its node's order and the input switch.
#pragma once

#include "engine/scene/component.h"
#include "engine/scene/fields.h"
#include "engine/scene/node.h"

namespace engine {

// How much of the world the main camera shows from top to bottom.
constexpr float ViewHeight = 10;

// Disabled, it hides its subtree, which goes on updating and laying out.
class Canvas final : public Component {
 public:
  void Describe(Fields& fields) override;  // reference, takesInput
  void OnFieldsChanged() override;
  void OnCreate() override;
  void OnEnable() override { node().MarkDrawing(); }
  void OnDisable() override { node().MarkDrawing(); }
  void OnParentChanged() override { Fit(); }

  base::Vec2 Reference() const { return _reference; }
  void SetReference(base::Vec2 size);  // phone 375 × 667, tablet 768 × 1024, sides swapped in landscape
  base::Vec2 Size() const;             // in units
  float PixelsPerUnit() const;
  // Whether input reaches what lies below; a window has one of these.
  bool TakesInput() const { return _takesInput; }
  void SetTakesInput(bool takesInput) { _takesInput = takesInput; }

 private:
  const Canvas& Outermost() const;
  void Fit();
  base::Vec2 _reference{375, 667};
  bool _takesInput = true;
};

// Whether lengths of this node are in the units of a canvas, and not in those of the world.
bool IsOnCanvas(const Node& node);

// A control that must look or act differently when a group above it is switched.
class IGroupMember {
 public:
  virtual ~IGroupMember() = default;
  virtual void OnGroupInteractableChanged() = 0;
};

// Multiplies down; the three are independent.
class OpacityGroup final : public Component {
 public:
  void Describe(Fields& fields) override;  // alpha, interactable, blocksInput
  void OnFieldsChanged() override;
  void OnEnable() override;
  void OnDisable() override { OnEnable(); }
  float Alpha() const { return _alpha; }
  void SetAlpha(float alpha);
  bool IsInteractable() const { return _isInteractable; }
  void SetInteractable(bool isInteractable);  // off: greys and stops the controls below
  bool BlocksInput() const { return _blocksInput; }
  void SetBlocksInput(bool blocks) { _blocksInput = blocks; }  // off: pointers pass through

 private:
  void TellMembers();
  float _alpha = 1;
  bool _isInteractable = true;
  bool _blocksInput = true;
};

// Whether all groups above and on this node let its controls work.
bool IsInteractableInGroups(const Node& node);

// Points between spaces. Screen: pixels, origin bottom left. View: 0..1.
base::Vec2 ScreenToWorld(const Engine& engine, base::Vec2 pixels);
base::Vec2 WorldToScreen(const Engine& engine, base::Vec2 world);
base::Vec2 ScreenToLocal(const Node& node, base::Vec2 pixels);
base::Vec2 ScreenToView(const Engine& engine, base::Vec2 pixels);

}  // namespace engine
