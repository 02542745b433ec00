#include "engine/draw/gradient.h"

#include <algorithm>
#include <numbers>

#include "engine/scene/fields.h"
#include "engine/scene/node.h"

namespace engine {

namespace {
std::uint32_t MultiplyColours(std::uint32_t rgba, Colour colour) {
  const Colour colourOfVertex{static_cast<float>(rgba & 255) / 255, static_cast<float>(rgba >> 8 & 255) / 255,
                              static_cast<float>(rgba >> 16 & 255) / 255,
                              static_cast<float>(rgba >> 24) / 255};
  return (colourOfVertex * colour).ToRgba8();
}

// As in CSS, the gradient begins and ends exactly at the corners of the rectangle, whatever the angle.
void ApplyLinearGradient(Mesh& mesh, const base::Rect& rect, Colour first, Colour second, float degrees) {
  const float radians = degrees * std::numbers::pi_v<float> / 180;
  const base::Vec2 direction{std::sin(radians), -std::cos(radians)};
  const float length = std::abs(direction.x) * rect.width + std::abs(direction.y) * rect.height;
  if (length <= 0) return;
  for (Vertex& vertex : mesh.vertices) {
    const base::Vec2 fromMiddle = vertex.position - rect.Center();
    const float fraction = (fromMiddle.x * direction.x + fromMiddle.y * direction.y) / length + 0.5f;
    vertex.colour = MultiplyColours(vertex.colour, Lerp(first, second, std::clamp(fraction, 0.0f, 1.0f)));
  }
}

// If the mesh is a single quad, splits it into a lower and an upper half. The vertices in the middle can then
// have a third colour.
void SplitQuadHorizontally(Mesh& mesh) {
  if (mesh.vertices.size() != 4) return;
  const std::array<Vertex, 4> corners{mesh.vertices[0], mesh.vertices[1], mesh.vertices[2], mesh.vertices[3]};
  const auto& [bottomLeft, topLeft, topRight, bottomRight] = corners;
  const auto findMiddle = [](const Vertex& a, const Vertex& b) {
    return Vertex{.position = Lerp(a.position, b.position, 0.5f),
                  .texture = Lerp(a.texture, b.texture, 0.5f),
                  .colour = a.colour,
                  .weight = a.weight};
  };
  const Vertex middleLeft = findMiddle(bottomLeft, topLeft);
  const Vertex middleRight = findMiddle(bottomRight, topRight);
  mesh.Clear();
  mesh.AddQuad({bottomLeft, middleLeft, middleRight, bottomRight});
  mesh.AddQuad({middleLeft, topLeft, topRight, middleRight});
}
}  // namespace

void ApplyGradient(Mesh& mesh, const base::Rect& rect, const Material& material) {
  if (!material.Has("_ColorMiddle"))
    return ApplyLinearGradient(mesh, rect, material.GetColour("_ColorGradient1"),
                               material.GetColour("_ColorGradient2"), material.Get("angle"));
  const Colour middleColour = material.GetColour("_ColorMiddle");
  SplitQuadHorizontally(mesh);
  for (Vertex& vertex : mesh.vertices) {
    const float heightAboveMiddle = rect.height > 0 ? (vertex.position.y - rect.y) / rect.height * 2 - 1 : 0;
    const Colour endColour = material.GetColour(heightAboveMiddle > 0 ? "_ColorTop" : "_ColorBottom");
    const float distanceFromMiddle = std::min(std::abs(heightAboveMiddle), 1.0f);
    vertex.colour = MultiplyColours(vertex.colour, Lerp(middleColour, endColour, distanceFromMiddle));
  }
}

void Gradient::Describe(Fields& fields) {
  fields("first", _first);
  fields("second", _second);
  fields("angle", _angle);
}

void Gradient::ModifyMesh(Mesh& mesh) {
  ApplyLinearGradient(mesh, node().LocalRect(), _first, _second, _angle);
}

void Gradient::SetColours(Colour first, Colour second) {
  _first = first;
  _second = second;
  InvalidateGraphic();
}

void Gradient::SetAngle(float degrees) {
  _angle = degrees;
  InvalidateGraphic();
}

void Gradient::InvalidateGraphic() {
  if (auto* graphic = node().Get<Graphic>()) graphic->InvalidateMesh();
}

}  // namespace engine
