#include "engine/draw/batches.h"

#include <algorithm>

#include "engine/draw/graphic.h"
#include "engine/scene/node.h"
#include "engine/text/glyph_pages.h"

namespace engine {

namespace {
constexpr float NoLine = 1e5f;        // width of an outline that fills the whole shape
constexpr float NoShape = 1e4f;       // half the size of a shape so large that it cuts nothing off
constexpr int MaxBatchDistance = 12;  // how many previous batches are searched for one with the same look
constexpr float SmallText = 36;       // pixels; smaller text is aligned with whole pixels
// The width of a shape's soft edge in blur radii. At this width, the edge resembles the blur of a CSS shadow.
constexpr float EdgeOfBlur = 1.9f;

std::uint32_t Tinted(std::uint32_t rgba, Colour tint) {
  const auto channel = [&](int shift, float factor) {
    const float value = static_cast<float>(rgba >> shift & 255) * std::clamp(factor, 0.0f, 1.0f);
    return static_cast<std::uint32_t>(value + 0.5f) << shift;
  };
  return channel(0, tint.r) | channel(8, tint.g) | channel(16, tint.b) | channel(24, tint.a);
}

bool IsUpright(const Affine& place) {
  return place.b == 0 && place.c == 0;
}

// Adjusts a transform without rotation so that the edges of the rectangle lie exactly between pixels.
// Adjacent rectangles stay adjacent, and lines of the same width keep the same width.
Affine Snapped(Affine place, const Rect& rect) {
  constexpr float WidestLine = 4;  // pixels; a thinner rectangle is treated as a line
  const auto snap = [](float& scale, float& offset, float start, float size) {
    if (size <= 0 || scale == 0) return;
    const float from = std::round(start * scale + offset);
    float to = std::round((start + size) * scale + offset);
    if (std::abs(size * scale) < WidestLine) to = from + std::round(size * scale);
    if (to == from) to += scale > 0 ? 1.0f : -1.0f;
    scale = (to - from) / size;
    offset = from - start * scale;
  };
  snap(place.a, place.tx, rect.x, rect.width);
  snap(place.d, place.ty, rect.y, rect.height);
  return place;
}
}  // namespace

void Batches::Build(const DrawOrder& order, const Affine& worldToPixels, Vec2 size) {
  _worldToPixels = worldToPixels;
  _size = size;
  _clipping.Begin(worldToPixels, size, order.Clips());
  _batches.clear();
  _chains.clear();
  _pieces.clear();
  _corners.clear();
  _unsortedIndices.clear();
  for (const Drawn& drawn : order.All()) Add(drawn);
  WriteIndices();
}

void Batches::Add(const Drawn& drawn) {
  Graphic& graphic = *drawn.graphic;
  if (!graphic.DrawsSomething()) return;
  const Mesh& mesh = graphic.GetMesh();
  Colour tint = graphic.StateColour();
  tint.a *= drawn.alpha;
  if (tint.a <= 0 || _clipping[_clipping.AreaOf(drawn.clip)].IsEmpty()) return;

  Affine toPixels = _worldToPixels * graphic.node().WorldTransform();
  if (mesh.isCrisp && IsUpright(toPixels)) toPixels = Snapped(toPixels, graphic.node().LocalRect());
  if (mesh.hasGlyphs && IsUpright(toPixels) && mesh.emSize * std::abs(toPixels.d) < SmallText) {
    const float baseline = mesh.baseline * toPixels.d + toPixels.ty;
    toPixels.ty += std::round(baseline) - baseline;
  }
  Batch like{.texture = mesh.hasGlyphs ? nullptr : graphic.GetTexture(),
             .area = _clipping.AreaOf(drawn.clip)};
  if (mesh.hasGlyphs)
    like.kind = Batch::Kind::Glyphs;
  else if (like.texture)
    like.kind = Batch::Kind::Picture;
  if (const Material* material = graphic.GetMaterial().get();
      material && material->GetShader() >= Material::Shader::Grey)
    like.material = material;

  _firstCorner = static_cast<std::uint32_t>(_corners.size());
  _firstUnsortedIndex = static_cast<std::uint32_t>(_unsortedIndices.size());
  if (mesh.shape)
    AddShape(mesh, toPixels, tint, like.texture != nullptr);
  else
    AddMesh(mesh, toPixels, tint);
  for (const Stroke& stroke : mesh.strokes) AddStroke(stroke, toPixels, tint);
  Finish(like);
}

void Batches::AddMesh(const Mesh& mesh, const Affine& toPixels, Colour tint) {
  const bool isTinted = tint != Colour::White();
  // Write each corner directly into the list. A board full of notes has 15,000 corners, so copying them would
  // take noticeably longer.
  for (const Vertex& vertex : mesh.vertices) {
    Corner& corner = _corners.emplace_back();
    corner.position = toPixels.Apply(vertex.position);
    corner.texture = vertex.texture;
    corner.colour = isTinted ? Tinted(vertex.colour, tint) : vertex.colour;
    corner.half = {NoShape, NoShape};
    corner.line = NoLine;
    if (mesh.hasGlyphs) corner.edge = vertex.weight * TexelsPerEm;
  }
  _unsortedIndices.resize(_firstUnsortedIndex + mesh.triangles.size());
  std::ranges::transform(mesh.triangles, _unsortedIndices.begin() + _firstUnsortedIndex,
                         [first = _firstCorner](std::uint16_t index) { return first + index; });
}

void Batches::AddShape(const Mesh& mesh, const Affine& toPixels, Colour tint, bool hasTexture) {
  const Shape& shape = *mesh.shape;
  const Vec2 scale = toPixels.Scale();
  const float smaller = std::min(scale.x, scale.y);
  if (smaller <= 0) return;
  const float blur = shape.blur * smaller;
  Corner corner{.half = shape.rect.Size() * scale * 0.5f,
                .line = shape.line > 0 ? shape.line * smaller : NoLine,
                .edge = blur > 0 ? std::max(1.0f, blur * EdgeOfBlur) : 1};
  for (std::size_t i = 0; i < 4; ++i)
    corner.radii[i] = std::min({std::max(shape.radii[i] * smaller, blur), corner.half.x, corner.half.y});

  // The soft edge of a shape extends beyond its rectangle, so move the outer vertices outwards. Don't do this
  // for a picture, which has no pixels out there: only the inner half of its soft edge is drawn.
  const float grown = hasTexture ? 0 : corner.edge / 2 + 0.5f;
  const Vec2 grow = Vec2{grown, grown} / scale;
  const Vec2 low = shape.rect.Min();
  const Vec2 high = shape.rect.Max();
  const Vec2 middle = shape.rect.Center();
  const Vec2 near = shape.rect.Size() * 1e-4f;
  for (const Vertex& vertex : mesh.vertices) {
    Vec2 place = vertex.position;
    if (place.x <= low.x + near.x)
      place.x -= grow.x;
    else if (place.x >= high.x - near.x)
      place.x += grow.x;
    if (place.y <= low.y + near.y)
      place.y -= grow.y;
    else if (place.y >= high.y - near.y)
      place.y += grow.y;
    corner.position = toPixels.Apply(place);
    corner.texture = vertex.texture;
    corner.colour = Tinted(vertex.colour, tint);
    corner.point = (place - middle) * scale;
    _corners.push_back(corner);
  }
  for (const std::uint16_t index : mesh.triangles) _unsortedIndices.push_back(_firstCorner + index);
}

void Batches::AddStroke(const Stroke& stroke, const Affine& toPixels, Colour tint) {
  Vec2 from = toPixels.Apply(stroke.from);
  Vec2 to = toPixels.Apply(stroke.to);
  const float width = stroke.width * std::hypot(_worldToPixels.a, _worldToPixels.b);
  if (width <= 0) return;
  Vec2 along = to - from;
  const float length = along.Length();
  along = length > 0 ? along / length : Vec2{1, 0};
  float drawnWidth = width;

  // Make the width of a horizontal or vertical line a whole number of pixels, the same for all lines of this
  // width. Round its ends as if another line crossed it there, so that four lines around a rectangle meet
  // exactly at the corners.
  const bool isLevel = std::abs(to.y - from.y) < 0.01f;
  if (isLevel || std::abs(to.x - from.x) < 0.01f) {
    drawnWidth = std::max(1.0f, std::round(width));
    const auto lowOf = [&](float middle) { return std::round(middle - width / 2); };
    const auto snap = [&](float& from, float& to, float& across, float& acrossToo) {
      float& low = from < to ? from : to;
      float& high = from < to ? to : from;
      low = std::round(low);
      high = std::max(low + 1, std::round(high - width) + drawnWidth);
      across = acrossToo = lowOf(across) + drawnWidth / 2;
    };
    isLevel ? snap(from.x, to.x, from.y, to.y) : snap(from.y, to.y, from.x, to.x);
  }

  const float half = (to - from).Length() / 2;
  const Vec2 middle = (from + to) * 0.5f;
  const Vec2 aside{-along.y, along.x};
  Corner corner{.half = {half, drawnWidth / 2}, .line = NoLine};
  const auto first = static_cast<std::uint32_t>(_corners.size());
  for (const auto& [x, y] : {std::pair{-1, -1}, {-1, 1}, {1, 1}, {1, -1}}) {
    corner.point = {static_cast<float>(x) * (half + 1), static_cast<float>(y) * (drawnWidth / 2 + 1)};
    corner.position = middle + along * corner.point.x + aside * corner.point.y;
    corner.colour = Tinted(x < 0 ? stroke.colourFrom : stroke.colourTo, tint);
    _corners.push_back(corner);
  }
  for (const std::uint32_t index : {0u, 1u, 2u, 2u, 3u, 0u}) _unsortedIndices.push_back(first + index);
}

void Batches::Finish(const Batch& like) {
  Piece piece{.firstIndex = _firstUnsortedIndex,
              .indexCount = static_cast<std::uint32_t>(_unsortedIndices.size()) - _firstUnsortedIndex};
  for (std::size_t i = _firstCorner; i < _corners.size(); ++i) piece.bounds.Add(_corners[i].position);
  const ClipArea& area = _clipping[like.area];
  if (piece.indexCount == 0 || !piece.bounds.Overlaps({area.low, area.high})) {
    _corners.resize(_firstCorner);
    _unsortedIndices.resize(_firstUnsortedIndex);
    return;
  }
  const int number = static_cast<int>(_pieces.size());
  Chain& chain = _chains[static_cast<std::size_t>(FindBatch(like, piece.bounds))];
  (chain.last < 0 ? chain.first : _pieces[static_cast<std::size_t>(chain.last)].next) = number;
  chain.last = number;
  chain.bounds.Add(piece.bounds.low);
  chain.bounds.Add(piece.bounds.high);
  _pieces.push_back(piece);
}

// Returns the latest batch with the same look, if it is one of the last MaxBatchDistance batches and nothing
// in later batches overlaps the new graphic. Otherwise, adds a new batch.
int Batches::FindBatch(const Batch& like, const base::Bounds& bounds) {
  const int last = static_cast<int>(_batches.size()) - 1;
  for (int i = last; i >= 0 && i > last - MaxBatchDistance; --i) {
    const Batch& batch = _batches[static_cast<std::size_t>(i)];
    if (batch.kind == like.kind && batch.texture == like.texture && batch.material == like.material &&
        batch.area == like.area)
      return i;
    const Chain& chain = _chains[static_cast<std::size_t>(i)];
    if (!chain.bounds.Overlaps(bounds)) continue;
    int piece = chain.first;
    while (piece >= 0 && !_pieces[static_cast<std::size_t>(piece)].bounds.Overlaps(bounds))
      piece = _pieces[static_cast<std::size_t>(piece)].next;
    if (piece >= 0) break;
  }
  _batches.push_back(like);
  _chains.push_back({});
  return last + 1;
}

void Batches::Cover(Colour colour) {
  const auto first = static_cast<std::uint32_t>(_corners.size());
  Corner corner{.colour = colour.ToRgba8(), .half = {NoShape, NoShape}, .line = NoLine};
  for (const Vec2 place : {Vec2{0, 0}, Vec2{0, _size.y}, _size, Vec2{_size.x, 0}}) {
    corner.position = place;
    _corners.push_back(corner);
  }
  _batches.push_back({.firstIndex = static_cast<std::uint32_t>(_indices.size()), .indexCount = 6});
  for (const std::uint32_t index : {0u, 1u, 2u, 2u, 3u, 0u}) _indices.push_back(first + index);
}

void Batches::WriteIndices() {
  _indices.clear();
  for (std::size_t i = 0; i < _batches.size(); ++i) {
    _batches[i].firstIndex = static_cast<std::uint32_t>(_indices.size());
    for (int number = _chains[i].first; number >= 0;) {
      const Piece& piece = _pieces[static_cast<std::size_t>(number)];
      const auto first = _unsortedIndices.begin() + piece.firstIndex;
      _indices.insert(_indices.end(), first, first + piece.indexCount);
      number = piece.next;
    }
    _batches[i].indexCount = static_cast<std::uint32_t>(_indices.size()) - _batches[i].firstIndex;
  }
}

}  // namespace engine
