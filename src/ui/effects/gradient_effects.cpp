#include "ui/effects/gradient_effects.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <numbers>
#include <ranges>

#include "engine/scene/node.h"
#include "ui/themes/theme_manager.h"

namespace ui {

namespace {
void AddTriangle(engine::Mesh& mesh, std::array<int, 3> corners) {
  for (const int corner : corners) mesh.triangles.push_back(static_cast<std::uint16_t>(corner));
}

void AddQuad(engine::Mesh& mesh, std::array<int, 4> corners) {
  AddTriangle(mesh, {corners[0], corners[1], corners[2]});
  AddTriangle(mesh, {corners[2], corners[3], corners[0]});
}

// Adds the points of an ellipse around the centre of `rect`, spaced at equal angles.
void AddRingVertices(engine::Mesh& mesh, const base::Rect& rect, const VardGradientPoint& stop,
                     int verticesPerRing) {
  const base::Vec2 radii = rect.Size() / 2;
  const base::Vec2 ringRadii = radii * std::clamp(stop.Position, 0.0f, 1.0f);
  for (int i = 0; i < verticesPerRing; ++i) {
    const float direction =
        2 * std::numbers::pi_v<float> * static_cast<float>(i) / static_cast<float>(verticesPerRing);
    const float ellipseAngle = std::atan2(radii.x * std::sin(direction), radii.y * std::cos(direction));
    const base::Vec2 unitPoint{std::cos(ellipseAngle), std::sin(ellipseAngle)};
    mesh.vertices.push_back({rect.Center() + ringRadii * unitPoint, {}, stop.Color.ToRgba8()});
  }
}

// Fills the area between a ring and the previous one, or between the first ring and the centre.
void ConnectRingToPrevious(engine::Mesh& mesh, int firstRingVertex, int verticesPerRing) {
  constexpr int CentreVertex = 0;
  const bool isInnermostRing = firstRingVertex == CentreVertex + 1;
  for (int i = 0; i < verticesPerRing; ++i) {
    const int current = firstRingVertex + i;
    const int next = firstRingVertex + (i + 1) % verticesPerRing;
    if (isInnermostRing)
      AddTriangle(mesh, {CentreVertex, next, current});
    else
      AddQuad(mesh, {next - verticesPerRing, next, current, current - verticesPerRing});
  }
}

// Adds stops so that the colour changes slowly near each of the original stops.
std::vector<VardGradientPoint> SmoothStops(const std::vector<VardGradientPoint>& stops) {
  constexpr int StepsBetweenStops = 16;
  std::vector<VardGradientPoint> smoothStops{stops.front()};
  for (std::size_t i = 1; i < stops.size(); ++i)
    for (int step = 1; step <= StepsBetweenStops; ++step) {
      const float progress = static_cast<float>(step) / StepsBetweenStops;
      const float colourProgress = progress * progress * (3 - 2 * progress);
      smoothStops.push_back({.Position = std::lerp(stops[i - 1].Position, stops[i].Position, progress),
                             .Color = Lerp(stops[i - 1].Color, stops[i].Color, colourProgress)});
    }
  return smoothStops;
}
}  // namespace

void VardGradientPoint::Describe(engine::Fields& fields) {
  fields("position", Position);
  fields("color", Color);
  fields("key", ColorKey);
}

// --- stops

void GradientMeshEffect::Describe(engine::Fields& fields) {
  fields("stop", _points);
  fields("manualInitialize", _ignoresThemeChanges);
}

void GradientMeshEffect::OnCreate() {
  auto* themes = ThemeManager::Instance();
  if (!themes || _ignoresThemeChanges) return;
  Listen(themes->OnThemeChanged, [this, themes] {
    if (themes->Theme() == _theme) return;
    UpdateThemeColours();
    RequestMeshUpdate();
  });
}

void GradientMeshEffect::SetPoints(std::vector<VardGradientPoint> points) {
  _points = std::move(points);
  _theme.reset();
  RequestMeshUpdate();
}

void GradientMeshEffect::UpdateThemeColours() {
  const auto* themes = ThemeManager::Instance();
  _theme = themes ? themes->Theme() : 0;
  for (VardGradientPoint& point : _points)
    if (!point.ColorKey.empty())
      point.Color = ThemeManager::GetColorStatic(point.ColorKey).value_or(base::Colour::Clear());
}

void GradientMeshEffect::RequestMeshUpdate() {
  if (auto* graphic = node().Get<engine::Graphic>()) graphic->InvalidateMesh();
}

void GradientMeshEffect::ModifyMesh(engine::Mesh& mesh) {
  if (!_theme) UpdateThemeColours();
  if (_points.size() >= 2) BuildGradient(mesh, _points);
}

// --- linear

void VardGradientMeshEffect::Describe(engine::Fields& fields) {
  GradientMeshEffect::Describe(fields);
  fields("type", _type);
  fields("smooth", _isSmooth);
}

void VardGradientMeshEffect::SetType(VardGradientType type) {
  _type = type;
  RequestMeshUpdate();
}

void VardGradientMeshEffect::BuildGradient(engine::Mesh& mesh,
                                           const std::vector<VardGradientPoint>& stops) const {
  const base::Rect rect = node().LocalRect();
  const bool isVertical = _type == VardGradientType::VerticalLinear;
  mesh.Clear();
  for (const VardGradientPoint& stop : _isSmooth ? SmoothStops(stops) : stops) {
    const float stopPosition = std::clamp(stop.Position, 0.0f, 1.0f);
    const int firstVertex = static_cast<int>(mesh.vertices.size());
    for (const float side : {0.0f, 1.0f}) {
      const base::Vec2 fraction =
          isVertical ? base::Vec2{side, stopPosition} : base::Vec2{stopPosition, side};
      // The y axis of texture coordinates points down.
      const base::Vec2 textureCoordinates{fraction.x, 1 - fraction.y};
      mesh.vertices.push_back(
          {rect.Min() + rect.Size() * fraction, textureCoordinates, stop.Color.ToRgba8()});
    }
    const bool hasPreviousStop = firstVertex > 0;
    if (hasPreviousStop) AddQuad(mesh, {firstVertex - 2, firstVertex - 1, firstVertex + 1, firstVertex});
  }
}

// --- radial

void VardRadialGradientMeshEffect::Describe(engine::Fields& fields) {
  GradientMeshEffect::Describe(fields);
  fields("pointsCount", _verticesPerRing);
}

void VardRadialGradientMeshEffect::BuildGradient(engine::Mesh& mesh,
                                                 const std::vector<VardGradientPoint>& stops) const {
  constexpr int MaximumVertexCount = std::numeric_limits<std::uint16_t>::max();
  const int verticesPerRing = std::min(_verticesPerRing, MaximumVertexCount / static_cast<int>(stops.size()));
  if (verticesPerRing < 3) return;
  const base::Rect rect = node().LocalRect();
  mesh.Clear();
  mesh.vertices.push_back({rect.Center(), {}, stops.front().Color.ToRgba8()});
  for (const VardGradientPoint& stop : stops | std::views::drop(1)) {
    const int firstRingVertex = static_cast<int>(mesh.vertices.size());
    AddRingVertices(mesh, rect, stop, verticesPerRing);
    ConnectRingToPrevious(mesh, firstRingVertex, verticesPerRing);
  }
}

}  // namespace ui
