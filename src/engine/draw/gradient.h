// Gradients without pictures: the colours go into the vertices, so any mesh can have one.
//
//   <Gradient first="@BackgroundTopColor" second="@BackgroundBottomColor"/>   beside an Image
#pragma once

#include "engine/draw/graphic.h"

namespace engine {

// Multiplies the mesh by what a gradient material says, over the rectangle of its graphic.
void ApplyGradient(Mesh& mesh, const base::Rect& rect, const Material& material);

// Two colours across the graphic of its node; at 0 degrees from top to bottom, at 90 from left to right.
class Gradient final : public Component, public IMeshModifier {
 public:
  void Describe(Fields& fields) override;  // first, second, angle
  void OnFieldsChanged() override { MarkGraphic(); }
  void OnEnable() override { MarkGraphic(); }
  void OnDisable() override { MarkGraphic(); }
  void ModifyMesh(Mesh& mesh) override;

  void SetColours(Colour first, Colour second);
  Colour First() const { return _first; }
  Colour Second() const { return _second; }
  void SetAngle(float degrees);

 private:
  void MarkGraphic();

  Colour _first;
  Colour _second;
  float _angle = 0;
};

}  // namespace engine
