#include "ui/effects/light_rays.h"

#include <array>
#include <cmath>
#include <numbers>

#include "engine/scene/node.h"

namespace ui {

namespace {
constexpr float FirstRay = -5.73f;  // angle in degrees
constexpr float SoftEdge = 0.75f;   // in layout units; softens the edges of the rays
}  // namespace

void LightRays::Describe(engine::Fields& fields) {
  Graphic::Describe(fields);
  fields("count", _count);
  fields("width", _width);
  fields("core", _core);
  fields("reach", _reach);
}

void LightRays::BuildMesh(engine::Mesh& mesh) {
  constexpr int Across = 4;
  constexpr std::array<float, Across> Brightness{0, 1, 1, 0};
  const base::Rect rect = node().LocalRect();
  const std::array radii{0.0f, _core * rect.height, _reach * rect.height};
  const std::array light{1.0f, 1.0f, 0.0f};
  constexpr float Degree = std::numbers::pi_v<float> / 180;
  for (int ray = 0; ray < _count; ++ray) {
    const float middle = (FirstRay + static_cast<float>(ray) * 360 / static_cast<float>(_count)) * Degree;
    const auto first = static_cast<std::uint16_t>(mesh.vertices.size());
    for (std::size_t ring = 0; ring < radii.size(); ++ring) {
      const float half = _width / 2 * Degree;
      const float soft = radii[ring] > 0 ? SoftEdge / radii[ring] : 0;
      const std::array angles{-half - soft, -half, half, half + soft};
      for (std::size_t i = 0; i < Across; ++i) {
        const base::Vec2 direction{std::cos(middle + angles[i]), std::sin(middle + angles[i])};
        const base::Colour colour = GetColour().WithAlpha(GetColour().a * light[ring] * Brightness[i]);
        mesh.vertices.push_back({rect.Center() + direction * radii[ring], {}, colour.ToRgba8()});
      }
    }
    for (int ring = 0; ring < 2; ++ring)
      for (int i = 0; i + 1 < Across; ++i) {
        const auto near = static_cast<std::uint16_t>(first + ring * Across + i);
        const auto far = static_cast<std::uint16_t>(near + Across);
        for (const int corner : {near + 0, near + 1, far + 1, near + 0, far + 1, far + 0})
          mesh.triangles.push_back(static_cast<std::uint16_t>(corner));
      }
  }
}

}  // namespace ui
