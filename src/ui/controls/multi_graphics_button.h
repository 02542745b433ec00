// The target graphic of a button that consists of several graphics. It draws nothing itself. Instead, it
// passes the state colour of the button to all of them, and to some of them with inverted alpha.
#pragma once

#include <vector>

#include "engine/draw/image.h"

namespace ui {

class MultiGraphicsButton final : public engine::Graphic {
 public:
  MultiGraphicsButton() { _isTarget = true; }
  void Describe(engine::Fields& fields) override;  // Fields: graphic, flippedAlpha (both are lists)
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
  base::Ref<engine::Graphic> _graphic;  // by default the graphic on its node
};

}  // namespace ui
