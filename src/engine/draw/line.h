// A straight line between two points in its node's local coordinates. The points move and scale with the
// node, but the width is in world units. Horizontal and vertical lines are aligned with whole pixels, so that
// lines of the same width look the same.
#pragma once

#include "engine/draw/graphic.h"

namespace engine {

class Line final : public Graphic {
 public:
  void Describe(Fields& fields) override;  // Fields: from, to, width, multiplier, colorTo
  void BuildMesh(Mesh& mesh) override;

  void SetEnds(base::Vec2 from, base::Vec2 to);
  base::Vec2 From() const { return _from; }
  base::Vec2 To() const { return _to; }
  void SetWidth(float worldUnits);
  float Width() const { return _width * _multiplier; }
  void SetWidthMultiplier(float multiplier);
  void SetColours(Colour from, Colour to);
  Colour EndColour() const { return _colourTo; }

 private:
  base::Vec2 _from;
  base::Vec2 _to;
  float _width = 0.01f;
  float _multiplier = 1;
  Colour _colourTo;
};

}  // namespace engine
