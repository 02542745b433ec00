// Builds the meshes for the different forms of an image: simple, sliced, tiled, and partly filled along an
// axis or around the centre.
#include <algorithm>
#include <array>
#include <numbers>

#include "engine/draw/image.h"
#include "engine/draw/picture.h"
#include "engine/draw/renderer.h"
#include "engine/engine.h"

namespace engine {

namespace {
constexpr float MinSliceScale = 0.01f;
constexpr int MaxTiles = 64;  // on each axis; if more would be needed, the tiles are stretched

base::Rect GetRegion(const base::Rect& whole, base::Vec2 from, base::Vec2 to) {
  return {whole.x + whole.width * from.x, whole.y + whole.height * from.y, whole.width * (to.x - from.x),
          whole.height * (to.y - from.y)};
}

// Returns the largest rectangle in the middle of `rect` that has the aspect ratio of `contentSize`.
base::Rect FitInto(const base::Rect& rect, base::Vec2 contentSize) {
  if (contentSize.x <= 0 || contentSize.y <= 0) return rect;
  const float scale = std::min(rect.width / contentSize.x, rect.height / contentSize.y);
  const base::Vec2 size = contentSize * scale;
  const base::Vec2 corner = rect.Center() - size * 0.5f;
  return {corner.x, corner.y, size.x, size.y};
}

// The position of a border between two slices, as a fraction of the drawn rectangle and of the picture.
struct SliceEdge {
  float inRect;
  float inPicture;
};

// Returns the edges of the three slices on one axis. The borders and `pictureSize` are in pixels. If the
// rectangle is too small for both borders, shrinks them by the same factor.
std::array<SliceEdge, 4> FindSliceEdges(float lowBorder, float highBorder, float pictureSize, float rectSize,
                                        float unitsPerPixel) {
  const float shrinkFactor =
      std::min(1.0f, rectSize / std::max((lowBorder + highBorder) * unitsPerPixel, 1e-6f));
  const float fractionPerPixel = unitsPerPixel * shrinkFactor / std::max(rectSize, 1e-6f);
  return {{{0, 0},
           {lowBorder * fractionPerPixel, lowBorder / pictureSize},
           {1 - highBorder * fractionPerPixel, 1 - highBorder / pictureSize},
           {1, 1}}};
}

// Adds a strip beside the line between two vertices. It fades out over its width. A positive width is on the
// right side of the line, a negative one on the left.
void AddFadingEdge(Mesh& mesh, const Vertex& start, const Vertex& end, float width) {
  const base::Vec2 line = end.position - start.position;
  const base::Vec2 offset = base::Vec2{line.y, -line.x} * (width / std::max(line.Length(), 1e-6f));
  const std::uint32_t transparent = end.colour & 0x00FFFFFF;
  mesh.AddQuad({start, end, Vertex{end.position + offset, end.texture, transparent},
                Vertex{start.position + offset, start.texture, transparent}});
}
}  // namespace

// The rectangle that the picture covers, and the part of the texture that is shown.
struct Image::Placement {
  base::Rect rect;
  base::Rect textureRegion;  // a negative width or height mirrors the picture

  // Adds the part of the image between the corners `from` and `to`, which are given as fractions of the
  // rectangle. (0, 0) is its lower left corner.
  void AddPart(Mesh& mesh, base::Vec2 from, base::Vec2 to, Colour colour) const {
    mesh.AddQuad(GetRegion(rect, from, to), GetRegion(textureRegion, {from.x, 1 - to.y}, {to.x, 1 - from.y}),
                 colour);
  }
  Vertex VertexAt(base::Vec2 fraction, std::uint32_t rgba) const {
    return {rect.Min() + rect.Size() * fraction,
            {textureRegion.x + textureRegion.width * fraction.x,
             textureRegion.y + textureRegion.height * (1 - fraction.y)},
            rgba};
  }
};

Image::Placement Image::GetPlacement() const {
  constexpr base::Rect WholeTexture{0, 0, 1, 1};
  const Picture* picture = GetPicture();
  Placement placement{.rect = node().LocalRect(),
                      .textureRegion = picture ? picture->TextureRegion() : WholeTexture};
  base::Rect& region = placement.textureRegion;
  if (picture && _crops) {
    const base::Vec2 size = picture->Pixels().Size();
    const base::Rect visiblePart = FitInto({0, 0, size.x, size.y}, placement.rect.Size());
    region = GetRegion(region, visiblePart.Min() / size, visiblePart.Max() / size);
  } else if (picture && _keepsAspect) {
    placement.rect = FitInto(placement.rect, picture->Pixels().Size());
  }
  if (_flipX) region = {region.x + region.width, region.y, -region.width, region.height};
  if (_flipY) region = {region.x, region.y + region.height, region.width, -region.height};
  return placement;
}

void Image::BuildMesh(Mesh& mesh) {
  const Placement placement = GetPlacement();
  const Picture* picture = GetPicture();
  const bool isPictureAvailable = picture || _asset.Name().empty();
  if (!isPictureAvailable) return;  // don't draw a white rectangle in place of a missing picture
  mesh.isCrisp = _isCrisp;
  const bool hasRoundCorners = _topCorners != base::Vec2{} || _bottomCorners != base::Vec2{};
  const bool hasSpecialEdge = hasRoundCorners || _outline > 0 || _softness > 0;
  if (!picture || hasSpecialEdge)
    mesh.shape = Shape{.rect = placement.rect,
                       .radii = {_bottomCorners.x, _topCorners.x, _topCorners.y, _bottomCorners.y},
                       .line = _outline,
                       .blur = _softness};

  switch (_form) {
    case Form::Sliced:
      if (picture) return BuildSliced(mesh, placement, *picture);
      break;
    case Form::Tiled:
      if (picture) return BuildTiled(mesh, placement, *picture);
      break;
    case Form::FilledLinearly:
      return BuildFilledLinearly(mesh, placement);
    case Form::FilledRadially:
      return BuildFilledRadially(mesh, placement);
    case Form::Simple:
      break;
  }
  placement.AddPart(mesh, {0, 0}, {1, 1}, GetColour());
}

void Image::BuildSliced(Mesh& mesh, const Placement& placement, const Picture& picture) const {
  const base::Insets& border = picture.border;
  const base::Vec2 pictureSize = picture.Pixels().Size();
  const float unitsPerPixel = UnitsPerPixel(picture) / std::max(_sliceScale, MinSliceScale);
  const std::array xEdges =
      FindSliceEdges(border.left, border.right, pictureSize.x, placement.rect.width, unitsPerPixel);
  const std::array yEdges =
      FindSliceEdges(border.bottom, border.top, pictureSize.y, placement.rect.height, unitsPerPixel);
  for (std::size_t row = 0; row < 3; ++row)
    for (std::size_t column = 0; column < 3; ++column) {
      const SliceEdge left = xEdges[column], right = xEdges[column + 1];
      const SliceEdge bottom = yEdges[row], top = yEdges[row + 1];
      if (right.inRect <= left.inRect || top.inRect <= bottom.inRect) continue;
      mesh.AddQuad(GetRegion(placement.rect, {left.inRect, bottom.inRect}, {right.inRect, top.inRect}),
                   GetRegion(placement.textureRegion, {left.inPicture, 1 - top.inPicture},
                             {right.inPicture, 1 - bottom.inPicture}),
                   GetColour());
    }
}

void Image::BuildTiled(Mesh& mesh, const Placement& placement, const Picture& picture) const {
  const base::Vec2 size = placement.rect.Size();
  base::Vec2 tileSize = picture.Pixels().Size() * UnitsPerPixel(picture);
  tileSize = {std::max(tileSize.x, size.x / MaxTiles), std::max(tileSize.y, size.y / MaxTiles)};
  if (tileSize.x <= 0 || tileSize.y <= 0) return;
  const base::Vec2 tileCount = size / tileSize;
  for (int row = 0; static_cast<float>(row) < tileCount.y; ++row)
    for (int column = 0; static_cast<float>(column) < tileCount.x; ++column) {
      const base::Vec2 tilesBefore{static_cast<float>(column), static_cast<float>(row)};
      const base::Vec2 corner = placement.rect.Min() + tilesBefore * tileSize;
      const Placement tilePlacement{.rect = {corner.x, corner.y, tileSize.x, tileSize.y},
                                    .textureRegion = placement.textureRegion};
      const base::Vec2 remainingTiles = tileCount - tilesBefore;
      const base::Vec2 visiblePart{std::min(1.0f, remainingTiles.x), std::min(1.0f, remainingTiles.y)};
      tilePlacement.AddPart(mesh, {0, 0}, visiblePart, GetColour());
    }
}

void Image::BuildFilledLinearly(Mesh& mesh, const Placement& placement) const {
  const float amount = std::clamp(_fillAmount, 0.0f, 1.0f);
  if (amount == 0) return;
  switch (_fillOrigin) {
    case Origin::Left:
      return placement.AddPart(mesh, {0, 0}, {amount, 1}, GetColour());
    case Origin::Right:
      return placement.AddPart(mesh, {1 - amount, 0}, {1, 1}, GetColour());
    case Origin::Bottom:
      return placement.AddPart(mesh, {0, 0}, {1, amount}, GetColour());
    case Origin::Top:
      return placement.AddPart(mesh, {0, 1 - amount}, {1, 1}, GetColour());
  }
}

void Image::BuildFilledRadially(Mesh& mesh, const Placement& placement) const {
  const float amount = std::clamp(_fillAmount, 0.0f, 1.0f);
  if (amount == 0) return;
  if (amount == 1) return placement.AddPart(mesh, {0, 0}, {1, 1}, GetColour());

  // Draw a fan of triangles around the centre, with an additional vertex at each corner inside the filled
  // part. Angles are measured clockwise from the top in eighths of a turn, so the corners are at 1, 3, 5 and
  // 7.
  const float start = std::array{4.0f, 2.0f, 0.0f, 6.0f}[static_cast<std::size_t>(_fillOrigin)];
  const float direction = _isFilledClockwise ? 1.0f : -1.0f;
  const auto pointOnRim = [&](float sweep) {
    const float angle = (start + direction * sweep) * std::numbers::pi_v<float> / 4;
    const base::Vec2 ray{std::sin(angle), std::cos(angle)};
    return ray / std::max(std::abs(ray.x), std::abs(ray.y)) * 0.5f + base::Vec2{0.5f, 0.5f};
  };
  const std::uint32_t rgba = GetColour().ToRgba8();
  std::vector<base::Vec2> rimPoints{pointOnRim(0)};
  for (const float corner : {1.0f, 3.0f, 5.0f, 7.0f})
    if (corner < amount * 8) rimPoints.push_back(pointOnRim(corner));
  rimPoints.push_back(pointOnRim(amount * 8));
  const Vertex middle = placement.VertexAt({0.5f, 0.5f}, rgba);
  for (std::size_t i = 1; i < rimPoints.size(); ++i)
    mesh.AddQuad(
        {middle, placement.VertexAt(rimPoints[i - 1], rgba), placement.VertexAt(rimPoints[i], rgba), middle});

  // Let the two straight sides of the filled part fade out over one pixel.
  const float pixel = engine().GetRenderer().PixelSize() / std::max(std::abs(node().WorldScale().x), 1e-6f);
  AddFadingEdge(mesh, middle, placement.VertexAt(rimPoints.front(), rgba), -direction * pixel);
  AddFadingEdge(mesh, middle, placement.VertexAt(rimPoints.back(), rgba), direction * pixel);
}

}  // namespace engine
