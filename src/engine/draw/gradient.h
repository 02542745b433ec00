// Gradients that don't need a picture. Their colours are stored in the vertices, so any mesh can have a
// gradient.
//
//   <Gradient first="@BackgroundTopColor" second="@BackgroundBottomColor"/>   on the same node as an Image
#pragma once

#include "engine/draw/graphic.h"

namespace engine {

// Multiplies the colours of the mesh by the material's gradient, which extends over `rect`.
void ApplyGradient(Mesh& mesh, const base::Rect& rect, const Material& material);

// Adds a gradient between two colours to the graphic on the same node. An angle of 0 degrees means from top
// to bottom, and 90 degrees means from left to right.
class Gradient final : public Component, public IMeshModifier {
 public:
  void Describe(Fields& fields) override;  // Fields: first, second, angle
  void OnFieldsChanged() override { InvalidateGraphic(); }
  void OnEnable() override { InvalidateGraphic(); }
  void OnDisable() override { InvalidateGraphic(); }
  void ModifyMesh(Mesh& mesh) override;

  void SetColours(Colour first, Colour second);
  Colour First() const { return _first; }
  Colour Second() const { return _second; }
  void SetAngle(float degrees);

 private:
  void InvalidateGraphic();

  Colour _first;
  Colour _second;
  float _angle = 0;
};

}  // namespace engine
