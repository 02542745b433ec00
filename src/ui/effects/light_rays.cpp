#include "ui/effects/light_rays.h"

#include <array>
#include <cmath>
#include <numbers>

#include "engine/scene/node.h"

namespace ui {

namespace {
constexpr float FirstRayAngle = -5.73f;  // angle in degrees
constexpr float SoftEdgeWidth = 0.75f;   // in layout units; softens the edges of the rays
}  // namespace

void LightRays::Describe(engine::Fields& fields) {
  Graphic::Describe(fields);
  fields("count", _rayCount);
  fields("width", _rayWidth);
  fields("core", _coreRadius);
  fields("reach", _radius);
}

void LightRays::BuildMesh(engine::Mesh& mesh) {
  constexpr int PointsAcross = 4;
  constexpr std::array<float, PointsAcross> BrightnessAcross{0, 1, 1, 0};
  const base::Rect rect = node().LocalRect();
  const std::array radii{0.0f, _coreRadius * rect.height, _radius * rect.height};
  const std::array ringBrightness{1.0f, 1.0f, 0.0f};
  constexpr float RadiansPerDegree = std::numbers::pi_v<float> / 180;
  for (int ray = 0; ray < _rayCount; ++ray) {
    const float rayAngle =
        (FirstRayAngle + static_cast<float>(ray) * 360 / static_cast<float>(_rayCount)) * RadiansPerDegree;
    const auto firstVertex = static_cast<std::uint16_t>(mesh.vertices.size());
    for (std::size_t ring = 0; ring < radii.size(); ++ring) {
      const float halfWidth = _rayWidth / 2 * RadiansPerDegree;
      const float softEdgeAngle = radii[ring] > 0 ? SoftEdgeWidth / radii[ring] : 0;
      const std::array angles{-halfWidth - softEdgeAngle, -halfWidth, halfWidth, halfWidth + softEdgeAngle};
      for (std::size_t i = 0; i < PointsAcross; ++i) {
        const base::Vec2 direction{std::cos(rayAngle + angles[i]), std::sin(rayAngle + angles[i])};
        const base::Colour colour =
            GetColour().WithAlpha(GetColour().a * ringBrightness[ring] * BrightnessAcross[i]);
        mesh.vertices.push_back({rect.Center() + direction * radii[ring], {}, colour.ToRgba8()});
      }
    }
    for (int ring = 0; ring < 2; ++ring)
      for (int i = 0; i + 1 < PointsAcross; ++i) {
        const auto innerVertex = static_cast<std::uint16_t>(firstVertex + ring * PointsAcross + i);
        const auto outerVertex = static_cast<std::uint16_t>(innerVertex + PointsAcross);
        for (const int corner : {innerVertex + 0, innerVertex + 1, outerVertex + 1, innerVertex + 0,
                                 outerVertex + 1, outerVertex + 0})
          mesh.triangles.push_back(static_cast<std::uint16_t>(corner));
      }
  }
}

}  // namespace ui
