#include "engine/draw/line.h"

#include "engine/scene/fields.h"

namespace engine {

void Line::Describe(Fields& fields) {
  Graphic::Describe(fields);
  fields("from", _from);
  fields("to", _to);
  fields("width", _width);
  fields("multiplier", _multiplier);
  fields("colorTo", _colourTo);
}

void Line::BuildMesh(Mesh& mesh) {
  mesh.strokes.push_back({_from, _to, Width(), GetColour().ToRgba8(), _colourTo.ToRgba8()});
}

void Line::SetEnds(base::Vec2 from, base::Vec2 to) {
  if (from == _from && to == _to) return;
  _from = from;
  _to = to;
  InvalidateMesh();
}

void Line::SetWidth(float worldUnits) {
  if (worldUnits == _width) return;
  _width = worldUnits;
  InvalidateMesh();
}

void Line::SetWidthMultiplier(float multiplier) {
  if (multiplier == _multiplier) return;
  _multiplier = multiplier;
  InvalidateMesh();
}

void Line::SetColours(Colour from, Colour to) {
  if (to != _colourTo) InvalidateMesh();
  _colourTo = to;
  SetColour(from);
}

}  // namespace engine
