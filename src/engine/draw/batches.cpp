#include "engine/draw/batches.h"

#include <algorithm>

#include "engine/draw/graphic.h"
#include "engine/scene/node.h"
#include "engine/text/glyph_pages.h"

namespace engine {

namespace {
constexpr float FilledOutlineWidth = 1e5f;  // width of an outline that fills the whole shape
constexpr float UnlimitedHalfSize = 1e4f;   // half the size of a shape so large that it cuts nothing off
constexpr int MaxBatchDistance = 12;      // how many previous batches are searched for one with the same look
constexpr float MaxAlignedTextSize = 36;  // pixels; smaller text is aligned with whole pixels
// The width of a shape's soft edge in blur radii. At this width, the edge resembles the blur of a CSS shadow.
constexpr float EdgeWidthPerBlur = 1.9f;

std::uint32_t MultiplyColour(std::uint32_t rgba, Colour tint) {
  const auto channel = [&](int shift, float factor) {
    const float value = static_cast<float>(rgba >> shift & 255) * std::clamp(factor, 0.0f, 1.0f);
    return static_cast<std::uint32_t>(value + 0.5f) << shift;
  };
  return channel(0, tint.r) | channel(8, tint.g) | channel(16, tint.b) | channel(24, tint.a);
}

bool IsUpright(const Affine& transform) {
  return transform.b == 0 && transform.c == 0;
}

// Adjusts a transform without rotation so that the edges of the rectangle lie exactly between pixels.
// Adjacent rectangles stay adjacent, and lines of the same width keep the same width.
Affine SnapToPixels(Affine transform, const Rect& rect) {
  constexpr float MaxLineWidth = 4;  // pixels; a thinner rectangle is treated as a line
  const auto snap = [](float& scale, float& offset, float start, float size) {
    if (size <= 0 || scale == 0) return;
    const float from = std::round(start * scale + offset);
    float to = std::round((start + size) * scale + offset);
    if (std::abs(size * scale) < MaxLineWidth) to = from + std::round(size * scale);
    if (to == from) to += scale > 0 ? 1.0f : -1.0f;
    scale = (to - from) / size;
    offset = from - start * scale;
  };
  snap(transform.a, transform.tx, rect.x, rect.width);
  snap(transform.d, transform.ty, rect.y, rect.height);
  return transform;
}
}  // namespace

void Batches::Build(const DrawOrder& order, const Affine& worldToPixels, Vec2 size) {
  _worldToPixels = worldToPixels;
  _size = size;
  _clipping.Build(worldToPixels, size, order.Clips());
  _batches.clear();
  _contents.clear();
  _triangles.clear();
  _vertices.clear();
  _unsortedIndices.clear();
  for (const DrawnGraphic& drawn : order.All()) AddGraphic(drawn);
  WriteIndices();
}

void Batches::AddGraphic(const DrawnGraphic& drawn) {
  Graphic& graphic = *drawn.graphic;
  if (!graphic.DrawsSomething()) return;
  const Mesh& mesh = graphic.GetMesh();
  Colour tint = graphic.StateColour();
  tint.a *= drawn.alpha;
  if (tint.a <= 0 || _clipping[_clipping.AreaIndexOf(drawn.clip)].IsEmpty()) return;

  Affine toPixels = _worldToPixels * graphic.node().WorldTransform();
  if (mesh.isCrisp && IsUpright(toPixels)) toPixels = SnapToPixels(toPixels, graphic.node().LocalRect());
  if (mesh.hasGlyphs && IsUpright(toPixels) && mesh.emSize * std::abs(toPixels.d) < MaxAlignedTextSize) {
    const float baseline = mesh.baseline * toPixels.d + toPixels.ty;
    toPixels.ty += std::round(baseline) - baseline;
  }
  Batch look{.texture = mesh.hasGlyphs ? nullptr : graphic.GetTexture(),
             .area = _clipping.AreaIndexOf(drawn.clip)};
  if (mesh.hasGlyphs)
    look.kind = Batch::Kind::Glyphs;
  else if (look.texture)
    look.kind = Batch::Kind::Picture;
  if (const Material* material = graphic.GetMaterial().get();
      material && material->GetShader() >= Material::Shader::Grey)
    look.material = material;

  _firstVertex = static_cast<std::uint32_t>(_vertices.size());
  _firstUnsortedIndex = static_cast<std::uint32_t>(_unsortedIndices.size());
  if (mesh.shape)
    AddShape(mesh, toPixels, tint, look.texture != nullptr);
  else
    AddMesh(mesh, toPixels, tint);
  for (const Stroke& stroke : mesh.strokes) AddStroke(stroke, toPixels, tint);
  AddToBatch(look);
}

void Batches::AddMesh(const Mesh& mesh, const Affine& toPixels, Colour tint) {
  const bool isTinted = tint != Colour::White();
  // Write each vertex directly into the list. A board full of notes has 15,000 vertices, so copying them
  // would take noticeably longer.
  for (const Vertex& vertex : mesh.vertices) {
    GpuVertex& gpuVertex = _vertices.emplace_back();
    gpuVertex.position = toPixels.Apply(vertex.position);
    gpuVertex.texturePosition = vertex.texture;
    gpuVertex.colour = isTinted ? MultiplyColour(vertex.colour, tint) : vertex.colour;
    gpuVertex.halfSize = {UnlimitedHalfSize, UnlimitedHalfSize};
    gpuVertex.outlineWidth = FilledOutlineWidth;
    if (mesh.hasGlyphs) gpuVertex.edgeWidth = vertex.weight * TexelsPerEm;
  }
  _unsortedIndices.resize(_firstUnsortedIndex + mesh.triangles.size());
  std::ranges::transform(mesh.triangles, _unsortedIndices.begin() + _firstUnsortedIndex,
                         [first = _firstVertex](std::uint16_t index) { return first + index; });
}

void Batches::AddShape(const Mesh& mesh, const Affine& toPixels, Colour tint, bool hasTexture) {
  const Shape& shape = *mesh.shape;
  const Vec2 scale = toPixels.Scale();
  const float smaller = std::min(scale.x, scale.y);
  if (smaller <= 0) return;
  const float blur = shape.blur * smaller;
  GpuVertex gpuVertex{.halfSize = shape.rect.Size() * scale * 0.5f,
                      .outlineWidth = shape.line > 0 ? shape.line * smaller : FilledOutlineWidth,
                      .edgeWidth = blur > 0 ? std::max(1.0f, blur * EdgeWidthPerBlur) : 1};
  for (std::size_t i = 0; i < 4; ++i)
    gpuVertex.radii[i] =
        std::min({std::max(shape.radii[i] * smaller, blur), gpuVertex.halfSize.x, gpuVertex.halfSize.y});

  // The soft edge of a shape extends beyond its rectangle, so move the outer vertices outwards. Don't do this
  // for a picture, which has no pixels out there: only the inner half of its soft edge is drawn.
  const float grown = hasTexture ? 0 : gpuVertex.edgeWidth / 2 + 0.5f;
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
    gpuVertex.position = toPixels.Apply(place);
    gpuVertex.texturePosition = vertex.texture;
    gpuVertex.colour = MultiplyColour(vertex.colour, tint);
    gpuVertex.offsetFromCentre = (place - middle) * scale;
    _vertices.push_back(gpuVertex);
  }
  for (const std::uint16_t index : mesh.triangles) _unsortedIndices.push_back(_firstVertex + index);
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
  GpuVertex gpuVertex{.halfSize = {half, drawnWidth / 2}, .outlineWidth = FilledOutlineWidth};
  const auto first = static_cast<std::uint32_t>(_vertices.size());
  for (const auto& [x, y] : {std::pair{-1, -1}, {-1, 1}, {1, 1}, {1, -1}}) {
    gpuVertex.offsetFromCentre = {static_cast<float>(x) * (half + 1),
                                  static_cast<float>(y) * (drawnWidth / 2 + 1)};
    gpuVertex.position = middle + along * gpuVertex.offsetFromCentre.x + aside * gpuVertex.offsetFromCentre.y;
    gpuVertex.colour = MultiplyColour(x < 0 ? stroke.colourFrom : stroke.colourTo, tint);
    _vertices.push_back(gpuVertex);
  }
  for (const std::uint32_t index : {0u, 1u, 2u, 2u, 3u, 0u}) _unsortedIndices.push_back(first + index);
}

void Batches::AddToBatch(const Batch& look) {
  GraphicTriangles piece{
      .firstIndex = _firstUnsortedIndex,
      .indexCount = static_cast<std::uint32_t>(_unsortedIndices.size()) - _firstUnsortedIndex};
  for (std::size_t i = _firstVertex; i < _vertices.size(); ++i) piece.bounds.Add(_vertices[i].position);
  const ClipArea& area = _clipping[look.area];
  if (piece.indexCount == 0 || !piece.bounds.Overlaps({area.lowerLeft, area.upperRight})) {
    _vertices.resize(_firstVertex);
    _unsortedIndices.resize(_firstUnsortedIndex);
    return;
  }
  const int triangleIndex = static_cast<int>(_triangles.size());
  BatchContent& chain = _contents[static_cast<std::size_t>(FindBatch(look, piece.bounds))];
  (chain.last < 0 ? chain.first : _triangles[static_cast<std::size_t>(chain.last)].next) = triangleIndex;
  chain.last = triangleIndex;
  chain.bounds.Add(piece.bounds.low);
  chain.bounds.Add(piece.bounds.high);
  _triangles.push_back(piece);
}

// Returns the latest batch with the same look, if it is one of the last MaxBatchDistance batches and nothing
// in later batches overlaps the new graphic. Otherwise, adds a new batch.
int Batches::FindBatch(const Batch& look, const base::Bounds& bounds) {
  const int last = static_cast<int>(_batches.size()) - 1;
  for (int i = last; i >= 0 && i > last - MaxBatchDistance; --i) {
    const Batch& batch = _batches[static_cast<std::size_t>(i)];
    if (batch.kind == look.kind && batch.texture == look.texture && batch.material == look.material &&
        batch.area == look.area)
      return i;
    const BatchContent& chain = _contents[static_cast<std::size_t>(i)];
    if (!chain.bounds.Overlaps(bounds)) continue;
    int piece = chain.first;
    while (piece >= 0 && !_triangles[static_cast<std::size_t>(piece)].bounds.Overlaps(bounds))
      piece = _triangles[static_cast<std::size_t>(piece)].next;
    if (piece >= 0) break;
  }
  _batches.push_back(look);
  _contents.push_back({});
  return last + 1;
}

void Batches::CoverTarget(Colour colour) {
  const auto first = static_cast<std::uint32_t>(_vertices.size());
  GpuVertex gpuVertex{.colour = colour.ToRgba8(),
                      .halfSize = {UnlimitedHalfSize, UnlimitedHalfSize},
                      .outlineWidth = FilledOutlineWidth};
  for (const Vec2 place : {Vec2{0, 0}, Vec2{0, _size.y}, _size, Vec2{_size.x, 0}}) {
    gpuVertex.position = place;
    _vertices.push_back(gpuVertex);
  }
  _batches.push_back({.firstIndex = static_cast<std::uint32_t>(_indices.size()), .indexCount = 6});
  for (const std::uint32_t index : {0u, 1u, 2u, 2u, 3u, 0u}) _indices.push_back(first + index);
}

void Batches::WriteIndices() {
  _indices.clear();
  for (std::size_t i = 0; i < _batches.size(); ++i) {
    _batches[i].firstIndex = static_cast<std::uint32_t>(_indices.size());
    for (int number = _contents[i].first; number >= 0;) {
      const GraphicTriangles& piece = _triangles[static_cast<std::size_t>(number)];
      const auto first = _unsortedIndices.begin() + piece.firstIndex;
      _indices.insert(_indices.end(), first, first + piece.indexCount);
      number = piece.next;
    }
    _batches[i].indexCount = static_cast<std::uint32_t>(_indices.size()) - _batches[i].firstIndex;
  }
}

}  // namespace engine
