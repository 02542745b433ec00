// Builds the meshes for the different forms of an image: simple, sliced, tiled, and partly filled along an
// axis or around the centre.
#include <algorithm>
#include <numbers>

#include "engine/draw/image.h"
#include "engine/draw/picture.h"
#include "engine/draw/renderer.h"
#include "engine/engine.h"

namespace engine {

namespace {
constexpr float SmallestSliceScale = 0.01f;
constexpr int MostTiles = 64;  // on each axis; if more would be needed, the tiles are stretched

base::Rect Part(const base::Rect& whole, base::Vec2 from, base::Vec2 to) {
  return {whole.x + whole.width * from.x, whole.y + whole.height * from.y, whole.width * (to.x - from.x),
          whole.height * (to.y - from.y)};
}
}  // namespace

// The rectangle that the picture covers, and the part of the texture that is shown.
struct Image::Placement {
  base::Rect place;
  base::Rect texture;  // a negative width or height mirrors the picture

  // Adds the part of the image between the corners `from` and `to`, which are given as fractions of the
  // rectangle. (0, 0) is its lower left corner.
  void AddPart(Mesh& mesh, base::Vec2 from, base::Vec2 to, Colour colour) const {
    mesh.AddQuad(Part(place, from, to), Part(texture, {from.x, 1 - to.y}, {to.x, 1 - from.y}), colour);
  }
  Vertex At(base::Vec2 fraction, std::uint32_t rgba) const {
    return {place.Min() + place.Size() * fraction,
            {texture.x + texture.width * fraction.x, texture.y + texture.height * (1 - fraction.y)},
            rgba};
  }
};

Image::Placement Image::GetPlacement() const {
  Placement placement{node().LocalRect(), {0, 0, 1, 1}};
  const Picture* picture = GetPicture();
  if (picture) {
    const base::Rect& pixels = picture->Pixels();
    placement.texture = picture->PartOfTexture();
    if (_keepsAspect && pixels.width > 0 && pixels.height > 0) {
      const float scale =
          std::min(placement.place.width / pixels.width, placement.place.height / pixels.height);
      const base::Vec2 size = pixels.Size() * scale;
      const base::Vec2 corner = placement.place.Center() - size * 0.5f;
      placement.place = {corner.x, corner.y, size.x, size.y};
    }
  }
  if (_flipX)
    placement.texture = {placement.texture.x + placement.texture.width, placement.texture.y,
                         -placement.texture.width, placement.texture.height};
  if (_flipY)
    placement.texture = {placement.texture.x, placement.texture.y + placement.texture.height,
                         placement.texture.width, -placement.texture.height};
  return placement;
}

void Image::BuildMesh(Mesh& mesh) {
  const Placement placement = GetPlacement();
  const Picture* picture = GetPicture();
  const bool isAskedPicture = picture || _asset.Name().empty();
  if (!isAskedPicture) return;  // don't draw a white rectangle in place of a missing picture
  mesh.isCrisp = _isCrisp;
  const bool isPlain = !picture || _topCorners != base::Vec2{} || _bottomCorners != base::Vec2{};
  if (isPlain || _outline > 0 || _softness > 0)
    mesh.shape = Shape{placement.place,
                       {_bottomCorners.x, _topCorners.x, _topCorners.y, _bottomCorners.y},
                       _outline,
                       _softness};

  switch (_form) {
    case Form::Sliced:
      if (picture) return BuildSliced(mesh, placement, *picture);
      break;
    case Form::Tiled:
      if (picture) return BuildTiled(mesh, placement, *picture);
      break;
    case Form::FilledAlong:
      return BuildFilledAlong(mesh, placement);
    case Form::FilledAround:
      return BuildFilledAround(mesh, placement);
    case Form::Simple:
      break;
  }
  placement.AddPart(mesh, {0, 0}, {1, 1}, GetColour());
}

void Image::BuildSliced(Mesh& mesh, const Placement& placement, const Picture& picture) const {
  const base::Insets& border = picture.border;
  const base::Vec2 pixels = picture.Pixels().Size();
  const float units = UnitsPerPixel(picture) / std::max(_sliceScale, SmallestSliceScale);
  // If the rectangle is too small for both borders on an axis, shrink them by the same factor.
  const auto edges = [&](float low, float high, float pixelSize, float size) {
    const float fit = std::min(1.0f, size / std::max((low + high) * units, 1e-6f));
    const float place = units * fit / std::max(size, 1e-6f);
    return std::array{std::pair{0.0f, 0.0f}, std::pair{low * place, low / pixelSize},
                      std::pair{1 - high * place, 1 - high / pixelSize}, std::pair{1.0f, 1.0f}};
  };
  const auto columns = edges(border.left, border.right, pixels.x, placement.place.width);
  const auto rows = edges(border.bottom, border.top, pixels.y, placement.place.height);
  for (std::size_t row = 0; row < 3; ++row)
    for (std::size_t column = 0; column < 3; ++column) {
      const auto& [left, leftPixel] = columns[column];
      const auto& [right, rightPixel] = columns[column + 1];
      const auto& [bottom, bottomPixel] = rows[row];
      const auto& [top, topPixel] = rows[row + 1];
      if (right <= left || top <= bottom) continue;
      mesh.AddQuad(Part(placement.place, {left, bottom}, {right, top}),
                   Part(placement.texture, {leftPixel, 1 - topPixel}, {rightPixel, 1 - bottomPixel}),
                   GetColour());
    }
}

void Image::BuildTiled(Mesh& mesh, const Placement& placement, const Picture& picture) const {
  const base::Vec2 size = placement.place.Size();
  base::Vec2 tile = picture.Pixels().Size() * UnitsPerPixel(picture);
  tile = {std::max(tile.x, size.x / MostTiles), std::max(tile.y, size.y / MostTiles)};
  if (tile.x <= 0 || tile.y <= 0) return;
  const base::Vec2 count = size / tile;
  for (int row = 0; static_cast<float>(row) < count.y; ++row)
    for (int column = 0; static_cast<float>(column) < count.x; ++column) {
      const base::Vec2 before{static_cast<float>(column), static_cast<float>(row)};
      const base::Vec2 corner = placement.place.Min() + before * tile;
      const Placement one{{corner.x, corner.y, tile.x, tile.y}, placement.texture};
      const base::Vec2 left = count - before;
      one.AddPart(mesh, {0, 0}, {std::min(1.0f, left.x), std::min(1.0f, left.y)}, GetColour());
    }
}

void Image::BuildFilledAlong(Mesh& mesh, const Placement& placement) const {
  const float amount = std::clamp(_amount, 0.0f, 1.0f);
  if (amount == 0) return;
  switch (_origin) {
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

void Image::BuildFilledAround(Mesh& mesh, const Placement& placement) const {
  const float amount = std::clamp(_amount, 0.0f, 1.0f);
  if (amount == 0) return;
  if (amount == 1) return placement.AddPart(mesh, {0, 0}, {1, 1}, GetColour());

  // Draw triangles around the centre, with an additional vertex at each corner of the rectangle that the
  // filled part reaches. Angles are measured clockwise from the top in eighths of a turn, so the corners have
  // odd numbers.
  const float start = std::array{4.0f, 2.0f, 0.0f, 6.0f}[static_cast<std::size_t>(_origin)];
  const float direction = _isClockwise ? 1.0f : -1.0f;
  const auto atRim = [&](float sweep) {
    const float angle = (start + direction * sweep) * std::numbers::pi_v<float> / 4;
    const base::Vec2 ray{std::sin(angle), std::cos(angle)};
    return ray / std::max(std::abs(ray.x), std::abs(ray.y)) * 0.5f + base::Vec2{0.5f, 0.5f};
  };
  const std::uint32_t rgba = GetColour().ToRgba8();
  std::vector<base::Vec2> rim{atRim(0)};
  for (const float corner : {1.0f, 3.0f, 5.0f, 7.0f})
    if (corner < amount * 8) rim.push_back(atRim(corner));
  rim.push_back(atRim(amount * 8));
  const Vertex middle = placement.At({0.5f, 0.5f}, rgba);
  for (std::size_t i = 1; i < rim.size(); ++i)
    mesh.AddQuad({middle, placement.At(rim[i - 1], rgba), placement.At(rim[i], rgba), middle});

  // Let the two straight sides of the filled part fade out over one pixel.
  const float pixel = engine().GetRenderer().PixelSize() / std::max(std::abs(node().WorldScale().x), 1e-6f);
  for (const auto& [end, side] : {std::pair{rim.front(), -direction}, std::pair{rim.back(), direction}}) {
    Vertex outer = placement.At(end, rgba);
    const base::Vec2 ray = outer.position - middle.position;
    const base::Vec2 aside = base::Vec2{ray.y, -ray.x} * (side * pixel / std::max(ray.Length(), 1e-6f));
    const std::uint32_t clear = rgba & 0x00FFFFFF;
    mesh.AddQuad({middle, outer, Vertex{outer.position + aside, outer.texture, clear},
                  Vertex{middle.position + aside, middle.texture, clear}});
  }
}

}  // namespace engine
