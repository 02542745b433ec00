// The target graphic of a button that consists of several: it draws nothing itself and gives each of them the
// button's state colour, some with the opposite alpha.
#pragma once

#include <vector>

#include "engine/draw/image.h"

namespace ui {

class MultiGraphicsButton final : public engine::Graphic {
 public:
  MultiGraphicsButton() { _isTarget = true; }
  void Describe(engine::Fields& fields) override;  // graphic, flippedAlpha: an element for each
  void OnEnable() override { SetStateColour(StateColour()); }
  void SetStateColour(base::Colour colour) override;
  void BuildMesh(engine::Mesh&) override {}
  bool DrawsSomething() const override { return false; }

 private:
  std::vector<base::Ref<engine::Graphic>> _graphics;
  std::vector<base::Ref<engine::Graphic>> _flippedAlphaGraphics;
};

// Whoever can say which colour belongs to it.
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
  base::Ref<engine::Graphic> _graphic;  // none: the one on its node
};

}  // namespace ui
