// Lets a button recolour several graphics at once, for example while it is pressed. Use this component as the
// button's target graphic. The graphics in `flippedAlpha` get the colour with inverted alpha.
#pragma once

#include <vector>

#include "engine/draw/image.h"

namespace ui {

class MultiGraphicsButton final : public engine::Graphic {
 public:
  MultiGraphicsButton() { _isTarget = true; }
  void Describe(engine::Fields& fields) override;  // Fields: graphic (list), flippedAlpha (list)
  void OnEnable() override { SetStateColour(StateColour()); }
  void SetStateColour(base::Colour colour) override;
  void BuildMesh(engine::Mesh&) override {}
  bool DrawsSomething() const override { return false; }

 private:
  std::vector<base::Ref<engine::Graphic>> _graphics;
  std::vector<base::Ref<engine::Graphic>> _flippedAlphaGraphics;
};

class IColorProvider {
 public:
  virtual ~IColorProvider() = default;
  virtual base::Colour GetColor() const = 0;
};

class ColorProviderGraphic final : public engine::Component, public IColorProvider {
 public:
  void Describe(engine::Fields& fields) override { fields("graphic", _graphic); }
  base::Colour GetColor() const override;

 private:
  base::Ref<engine::Graphic> _graphic;  // defaults to the graphic on this node
};

}  // namespace ui
