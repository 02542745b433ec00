#include "engine/draw/quad_parts.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/texture.h"
#include "engine/draw/visible_parts.h"

namespace engine {

using base::Bounds;
using base::Vec2;

namespace {
constexpr std::array ColourShifts{0, 8, 16, 24};

float GetChannel(const GpuVertex& vertex, int shift) {
  return static_cast<float>(vertex.colour >> shift & 255);
}

// Returns true if all corners have the same value in these bits of their colour.
bool HaveSameColour(const Quad& quad, std::uint32_t bits) {
  return std::ranges::all_of(
      quad, [&](const GpuVertex& corner) { return (corner.colour & bits) == (quad[0].colour & bits); });
}

// Returns true if both triangles of the rectangle have the same gradient, and MixColours can calculate it.
bool HasEvenGradient(const Quad& quad) {
  constexpr float MaxRoundingError = 2;
  // The shaders multiply the corners' colours by alpha before they mix them. MixColours doesn't, so its
  // result is only right if either the alpha value or the rest of the colour is the same everywhere.
  constexpr std::uint32_t Alpha = 0xFF000000;
  if (!HaveSameColour(quad, Alpha) && !HaveSameColour(quad, ~Alpha)) return false;
  return std::ranges::all_of(ColourShifts, [&](int shift) {
    return std::abs(GetChannel(quad[0], shift) + GetChannel(quad[2], shift) - GetChannel(quad[1], shift) -
                    GetChannel(quad[3], shift)) <= MaxRoundingError;
  });
}

// Returns true if `corner` is above or below `sameColumn`, and beside `sameRow`.
bool IsCorner(const GpuVertex& corner, const GpuVertex& sameColumn, const GpuVertex& sameRow) {
  const auto isAligned = [&](Vec2 GpuVertex::*value) {
    return corner.*value == Vec2{(sameColumn.*value).x, (sameRow.*value).y};
  };
  return isAligned(&GpuVertex::position) && isAligned(&GpuVertex::texturePosition) &&
         isAligned(&GpuVertex::offsetFromCentre);
}

std::uint32_t MixColours(const Quad& quad, Vec2 fraction) {
  std::uint32_t colour = 0;
  for (const int shift : ColourShifts) {
    const float left = base::Lerp(GetChannel(quad[0], shift), GetChannel(quad[1], shift), fraction.y);
    const float right = base::Lerp(GetChannel(quad[3], shift), GetChannel(quad[2], shift), fraction.y);
    colour |= static_cast<std::uint32_t>(base::Lerp(left, right, fraction.x) + 0.5f) << shift;
  }
  return colour;
}

GpuVertex GetVertexAt(const Quad& quad, Vec2 position) {
  const auto& [start, upper, end, right] = quad;
  const Vec2 fraction = (position - start.position) / (end.position - start.position);
  GpuVertex vertex = start;
  vertex.position = position;
  vertex.texturePosition += (end.texturePosition - start.texturePosition) * fraction;
  vertex.offsetFromCentre += (end.offsetFromCentre - start.offsetFromCentre) * fraction;
  vertex.colour = MixColours(quad, fraction);
  return vertex;
}

// The shape of a rectangle, as if it were masks: one for its outer edge, and an inverted one for the inner
// edge of an outline.
std::vector<ClipShape> GetEdges(const Quad& quad) {
  const GpuVertex& start = quad[0];
  const bool hasShape = quad[2].offsetFromCentre != start.offsetFromCentre;
  if (!hasShape) return {};
  const Vec2 scale =
      (quad[2].offsetFromCentre - start.offsetFromCentre) / (quad[2].position - start.position);
  const Vec2 offset = start.offsetFromCentre - start.position * scale;
  // The edge of a shape extends to both sides, but that of a mask only half a pixel to the outside.
  const float growth = (start.edgeWidth - 1) / 2;
  ClipShape outerEdge{.toShape = {scale.x, 0, 0, scale.y, offset.x, offset.y},
                      .halfSize = start.halfSize + Vec2{growth, growth},
                      .radius = std::ranges::max(start.radii) + growth,
                      .edgeWidth = start.edgeWidth};
  if (start.outlineWidth == FilledOutlineWidth) return {outerEdge};
  ClipShape innerEdge = outerEdge;
  const float outlineWidth = start.outlineWidth;
  innerEdge.halfSize = outerEdge.halfSize - Vec2{outlineWidth, outlineWidth};
  innerEdge.radius = std::max(outerEdge.radius - outlineWidth, 0.0f);
  innerEdge.isInverted = true;
  return {outerEdge, innerEdge};
}

// Returns the rectangle around an upright shape, in pixels of the target.
Bounds GetBox(const ClipShape& shape, float margin) {
  const base::Affine toPixels = shape.toShape.Inverse();
  const Vec2 corner = shape.halfSize + Vec2{margin, margin};
  Bounds box;
  box.Add(toPixels.Apply(-corner));
  box.Add(toPixels.Apply(corner));
  return box;
}

// Returns the areas of the target that show the visible parts of the texture, or the whole rectangle if it
// can't be divided. `texture` can be null.
std::vector<Bounds> GetVisibleAreas(const Quad& quad, const Texture* texture) {
  const auto& [start, upper, end, right] = quad;
  const Vec2 shownPart = end.texturePosition - start.texturePosition;
  const bool isDivisible =
      texture && !texture->VisibleParts().empty() && shownPart.x != 0 && shownPart.y != 0;
  if (!isDivisible) return {GetBounds(quad)};
  const Vec2 scale = (end.position - start.position) / shownPart;
  // When a picture is drawn smaller, its colours spread by up to this many pixels. If only its width is
  // smaller, they spread by as many texels along its height, because a mipmap is smaller in both directions.
  constexpr float MaxSpread = 3;
  const Vec2 size{static_cast<float>(texture->Width()), static_cast<float>(texture->Height())};
  const float texelsPerPixel = std::max(size.x / std::abs(scale.x), size.y / std::abs(scale.y));
  const bool hasMargin = std::min(size.x, size.y) * VisiblePartMargin >= MaxSpread * texelsPerPixel;
  if (!hasMargin) return {GetBounds(quad)};
  std::vector<Bounds> areas;
  for (const base::Rect& part : texture->VisibleParts()) {
    Bounds& area = areas.emplace_back();
    for (const Vec2 corner : {part.Min(), part.Max()})
      area.Add(start.position + (corner - start.texturePosition) * scale);
  }
  return areas;
}

// Sorts the coordinates, and removes those outside the rectangle.
void SortCuts(std::vector<float>& cuts, float low, float high) {
  std::erase_if(cuts, [&](float cut) { return cut < low || cut > high; });
  std::ranges::sort(cuts);
  cuts.erase(std::unique(cuts.begin(), cuts.end()), cuts.end());
}
}  // namespace

std::optional<Quad> FindQuad(std::span<const GpuVertex> vertices, std::span<const std::uint32_t, 6> indices) {
  const bool areConnected = indices[2] == indices[3] && indices[5] == indices[0];
  if (!areConnected) return std::nullopt;
  Quad quad{vertices[indices[0]], vertices[indices[1]], vertices[indices[2]], vertices[indices[4]]};
  const bool isFirstEdgeHorizontal = quad[0].position.y == quad[1].position.y;
  if (isFirstEdgeHorizontal) std::swap(quad[1], quad[3]);
  const auto& [start, upper, end, right] = quad;
  const bool isUpright = IsCorner(upper, start, end) && IsCorner(right, end, start);
  return isUpright && HasEvenGradient(quad) ? std::optional(quad) : std::nullopt;
}

Bounds GetBounds(const Quad& quad) {
  Bounds bounds;
  for (const GpuVertex& corner : quad) bounds.Add(corner.position);
  return bounds;
}

// Separates the pixels that are completely inside the shape.
void QuadParts::CutInside(const ClipShape& shape) {
  constexpr float InsetPerRadius = 0.293f;  // the distance from a circle to the square inside it
  const float inset = shape.edgeWidth - 1 + shape.radius * InsetPerRadius;
  if (inset >= std::min(shape.halfSize.x, shape.halfSize.y)) return;
  const Bounds inside = GetBox(shape, -inset);
  _columns.insert(_columns.end(), {std::ceil(inside.low.x), std::floor(inside.high.x)});
  _rows.insert(_rows.end(), {std::ceil(inside.low.y), std::floor(inside.high.y)});
}

// Separates the pixels that are completely outside the shape.
void QuadParts::CutOutside(const ClipShape& shape) {
  const Bounds outside = GetBox(shape, 0.5f);
  _columns.insert(_columns.end(), {std::floor(outside.low.x), std::ceil(outside.high.x)});
  _rows.insert(_rows.end(), {std::floor(outside.low.y), std::ceil(outside.high.y)});
}

std::span<const QuadPart> QuadParts::Divide(const Quad& quad, const ClipArea& area, const Texture* texture) {
  const Bounds visible = Intersect(GetBounds(quad), {area.lowerLeft, area.upperRight});
  _columns = {visible.low.x, visible.high.x};
  _rows = {visible.low.y, visible.high.y};
  const std::vector<ClipShape> edges = GetEdges(quad);
  if (!edges.empty()) CutInside(edges.back());  // nothing is drawn inside the inner edge of an outline
  for (const ClipShape& mask : area.shapes) {
    const bool isUpright = mask.toShape.b == 0 && mask.toShape.c == 0;
    if (!isUpright) continue;
    CutInside(mask);
    if (mask.isInverted) CutOutside(mask);
  }
  SortCuts(_columns, visible.low.x, visible.high.x);
  SortCuts(_rows, visible.low.y, visible.high.y);

  const std::vector<Bounds> textureAreas = GetVisibleAreas(quad, texture);
  _parts.clear();
  for (std::size_t row = 0; row + 1 < _rows.size(); ++row)
    for (std::size_t column = 0; column + 1 < _columns.size(); ++column) {
      const Bounds cell{{_columns[column], _rows[row]}, {_columns[column + 1], _rows[row + 1]}};
      const Visibility coverage = GetVisibility(edges, cell);
      if (coverage == Visibility::Hidden) continue;
      for (const Bounds& textureArea : textureAreas) {
        const auto [low, high] = Intersect(cell, textureArea);
        if (low.x >= high.x || low.y >= high.y) continue;
        _parts.push_back({.quad = {GetVertexAt(quad, low), GetVertexAt(quad, {low.x, high.y}),
                                   GetVertexAt(quad, high), GetVertexAt(quad, {high.x, low.y})},
                          .isFilled = coverage == Visibility::Full});
      }
    }
  return _parts;
}

}  // namespace engine
