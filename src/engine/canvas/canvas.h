// A canvas covers the view of the main camera and defines the unit of length for its subtree. The unit is as
// large as it can be while the reference size still fits on the screen: min(width / referenceWidth, height /
// referenceHeight) pixels. A canvas inside another canvas doesn't change any sizes. It can only hide its
// subtree or block touches.
#pragma once

#include "engine/scene/component.h"
#include "engine/scene/fields.h"
#include "engine/scene/node.h"

namespace engine {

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

}  // namespace engine
