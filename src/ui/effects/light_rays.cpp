#include "ui/effects/light_rays.h"

#include <array>
#include <cmath>
#include <numbers>

#include "engine/scene/node.h"

namespace ui {

namespace {
constexpr float SoftEdgeWidth = 0.75f;  // in layout units; softens the edges of the rays
constexpr float RadiansPerDegree = std::numbers::pi_v<float> / 180;

// The vertices of a ray lie on three rings around the centre, with four vertices across the ray on each ring.
constexpr int RingCount = 3;
constexpr int PointsAcross = 4;
constexpr std::array<float, RingCount> RingBrightness{1, 1, 0};
constexpr std::array<float, PointsAcross> BrightnessAcross{0, 1, 1, 0};

void AddRayTriangles(engine::Mesh& mesh, int firstVertex) {
  for (int ring = 0; ring + 1 < RingCount; ++ring)
    for (int i = 0; i + 1 < PointsAcross; ++i) {
      const int inner = firstVertex + ring * PointsAcross + i;
      const int outer = inner + PointsAcross;
      for (const int corner : {inner, inner + 1, outer + 1, inner, outer + 1, outer})
        mesh.triangles.push_back(static_cast<std::uint16_t>(corner));
    }
}

}  // namespace

void LightRays::Describe(engine::Fields& fields) {
  Graphic::Describe(fields);
  fields("count", _rayCount);
  fields("width", _rayWidth);
  fields("core", _coreRadius);
  fields("reach", _radius);
}

void LightRays::SetReach(base::Vec2 distances) {
  if (distances.y <= 0) return;
  const float size = distances.y / _radius;
  node().SetSize({size, size});
  node().SetScale({distances.x / distances.y, 1});
}

void LightRays::BuildMesh(engine::Mesh& mesh) {
  for (int ray = 0; ray < _rayCount; ++ray) {
    const float degrees = static_cast<float>(ray) * 360 / static_cast<float>(_rayCount);
    const int firstVertex = static_cast<int>(mesh.vertices.size());
    AddRayVertices(mesh, degrees * RadiansPerDegree);
    AddRayTriangles(mesh, firstVertex);
  }
}

void LightRays::AddRayVertices(engine::Mesh& mesh, float rayAngle) const {
  const base::Rect rect = node().LocalRect();
  const std::array<float, RingCount> radii{0, _coreRadius * rect.height, _radius * rect.height};
  const float halfWidth = _rayWidth / 2 * RadiansPerDegree;
  for (std::size_t ring = 0; ring < RingCount; ++ring) {
    const float softEdgeAngle = radii[ring] > 0 ? SoftEdgeWidth / radii[ring] : 0;
    const std::array angles{-halfWidth - softEdgeAngle, -halfWidth, halfWidth, halfWidth + softEdgeAngle};
    for (std::size_t i = 0; i < PointsAcross; ++i) {
      const base::Vec2 direction{std::cos(rayAngle + angles[i]), std::sin(rayAngle + angles[i])};
      const float alpha = GetColour().a * RingBrightness[ring] * BrightnessAcross[i];
      mesh.vertices.push_back(
          {rect.Center() + direction * radii[ring], {}, GetColour().WithAlpha(alpha).ToRgba8()});
    }
  }
}

}  // namespace ui
