#include "engine/draw/batches.h"

#include <algorithm>
#include <array>

#include "engine/draw/graphic.h"
#include "engine/draw/texture.h"
#include "engine/scene/node.h"
#include "engine/text/glyph_pages.h"

namespace engine {

namespace {
constexpr std::size_t MaxBatchDistance = 12;  // how many previous batches are searched for a suitable one
constexpr float MaxAlignedTextSize = 36;      // pixels; smaller text is aligned with whole pixels
// Width of a shape's soft edge, in blur radii. With this value, the edge looks like the blur of a CSS shadow.
constexpr float EdgeWidthPerBlur = 1.9f;
// The corners of the two triangles that make up a rectangle.
constexpr std::array<std::uint32_t, 6> QuadIndices{0, 1, 2, 2, 3, 0};

std::uint32_t MultiplyColour(std::uint32_t rgba, Colour tint) {
  const auto channel = [&](int shift, float factor) {
    const float value = static_cast<float>(rgba >> shift & 255) * std::clamp(factor, 0.0f, 1.0f);
    return static_cast<std::uint32_t>(value + 0.5f) << shift;
  };
  return channel(0, tint.r) | channel(8, tint.g) | channel(16, tint.b) | channel(24, tint.a);
}

// Makes the shader fill the triangles completely. Otherwise, it would draw only a shape inside them.
void FillWholeTriangles(GpuVertex& vertex) {
  vertex.halfSize = {UnlimitedHalfSize, UnlimitedHalfSize};
  vertex.outlineWidth = FilledOutlineWidth;
}

bool IsUpright(const Affine& transform) {
  return transform.b == 0 && transform.c == 0;
}

// Adjusts a transform that has no rotation, so that the edges of `rect` lie on pixel boundaries. Lines of the
// same width still have the same width afterwards. Larger rectangles that touch each other still touch.
Affine SnapToPixels(Affine transform, const Rect& rect) {
  constexpr float MaxLineWidth = 4;  // pixels; a thinner rectangle is treated as a line
  const auto snapAxis = [](float& scale, float& offset, float start, float size) {
    if (size <= 0 || scale == 0) return;
    const float firstPixel = std::round(start * scale + offset);
    float endPixel = std::round((start + size) * scale + offset);
    const bool isLine = std::abs(size * scale) < MaxLineWidth;
    if (isLine) endPixel = firstPixel + std::round(size * scale);
    if (endPixel == firstPixel) endPixel += scale > 0 ? 1.0f : -1.0f;
    scale = (endPixel - firstPixel) / size;
    offset = firstPixel - start * scale;
  };
  snapAxis(transform.a, transform.tx, rect.x, rect.width);
  snapAxis(transform.d, transform.ty, rect.y, rect.height);
  return transform;
}

// Aligns the ends of a horizontal or vertical line with whole pixels, so that four lines around a rectangle
// meet exactly at the corners. To do this, it rounds each end like the edge of the line that meets it there.
void SnapEndPoints(float& from, float& to, float width, float snappedWidth) {
  float& start = from < to ? from : to;
  float& end = from < to ? to : from;
  start = std::round(start);
  const float nearEdgeOfPerpendicularLine = std::round(end - width);
  const float farEdgeOfPerpendicularLine = nearEdgeOfPerpendicularLine + snappedWidth;
  end = std::max(start + 1, farEdgeOfPerpendicularLine);
}

// Aligns a horizontal or vertical line with whole pixels, and returns its new width. Lines of the same width
// still have the same width afterwards. Doesn't change diagonal lines.
float SnapStroke(Vec2& from, Vec2& to, float width) {
  const bool isHorizontal = std::abs(to.y - from.y) < 0.01f;
  const bool isVertical = std::abs(to.x - from.x) < 0.01f;
  if (!isHorizontal && !isVertical) return width;
  const float snappedWidth = std::max(1.0f, std::round(width));
  const auto snapMiddle = [&](float middle) { return std::round(middle - width / 2) + snappedWidth / 2; };
  if (isHorizontal) {
    SnapEndPoints(from.x, to.x, width, snappedWidth);
    from.y = to.y = snapMiddle(from.y);
  } else {
    SnapEndPoints(from.y, to.y, width, snappedWidth);
    from.x = to.x = snapMiddle(from.x);
  }
  return snappedWidth;
}

// Returns true if the edges of the shape lie exactly between pixels, so that it doesn't need the shader that
// calculates soft edges and round corners.
bool HasOnlySharpEdges(const Mesh& mesh, const Affine& toPixels) {
  const Shape& shape = *mesh.shape;
  const bool isPlainRectangle = shape.radii == std::array<float, 4>{} && shape.line == 0 && shape.blur == 0;
  return isPlainRectangle && mesh.isCrisp && IsUpright(toPixels);
}

// Returns true if the rectangle covers so much of the target that drawing it in parts saves time.
bool IsLarge(const base::Bounds& bounds, Vec2 targetSize) {
  constexpr float MinPartOfTarget = 1.0f / 64;
  const Vec2 size = bounds.high - bounds.low;
  return size.x > 0 && size.y > 0 && size.x * size.y >= targetSize.x * targetSize.y * MinPartOfTarget;
}

bool AreOpaque(std::span<const GpuVertex> vertices) {
  return std::ranges::all_of(vertices, [](const GpuVertex& vertex) { return vertex.colour >> 24 == 255; });
}

// Returns true if the renderer needs the material for this shader. For other shaders, the material's values
// are already part of the mesh.
bool NeedsMaterial(Material::Shader shader) {
  using Shader = Material::Shader;
  return shader == Shader::Grey || shader == Shader::Overlay || shader == Shader::Additive;
}

// Returns true if some parts of a large rectangle may be drawn faster than others, or left out.
bool CanBeSimplified(const BatchProperties& properties, const ClipArea& area) {
  if (properties.kind == Batch::Kind::Glyphs) return false;
  if (properties.kind != Batch::Kind::Picture || !area.shapes.empty()) return true;
  return properties.texture->IsOpaque() || !properties.texture->VisibleParts().empty();
}

BatchProperties GetBatchProperties(const Graphic& graphic, const Mesh& mesh, int clipArea) {
  BatchProperties properties{.texture = mesh.hasGlyphs ? nullptr : graphic.GetTexture(), .area = clipArea};
  if (mesh.hasGlyphs)
    properties.kind = Batch::Kind::Glyphs;
  else if (properties.texture)
    properties.kind = mesh.shape ? Batch::Kind::ShapedPicture : Batch::Kind::Picture;
  const Material* material = graphic.GetMaterial().get();
  if (material && NeedsMaterial(material->GetShader())) properties.material = material;
  return properties;
}
}  // namespace

void Batches::Build(const DrawOrder& order, const Affine& worldToPixels, Vec2 size) {
  _worldToPixels = worldToPixels;
  _size = size;
  _clipping.Build(worldToPixels, size, order.Clips());
  _batches.clear();
  _vertices.clear();
  _indicesInDrawingOrder.clear();
  for (const DrawnGraphic& drawn : order.All()) AddGraphic(drawn);
  WriteIndices();
}

// Returns the transform from the node's units to pixels. Crisp images and small text are aligned with whole
// pixels.
Affine Batches::GetLocalToPixels(const Graphic& graphic, const Mesh& mesh) const {
  Affine toPixels = _worldToPixels * graphic.node().WorldTransform();
  if (!IsUpright(toPixels)) return toPixels;
  if (mesh.isCrisp) toPixels = SnapToPixels(toPixels, graphic.node().LocalRect());
  if (mesh.hasGlyphs && mesh.emSize * std::abs(toPixels.d) < MaxAlignedTextSize) {
    const float baseline = mesh.baseline * toPixels.d + toPixels.ty;
    toPixels.ty += std::round(baseline) - baseline;
  }
  return toPixels;
}

void Batches::AddGraphic(const DrawnGraphic& drawn) {
  Graphic& graphic = *drawn.graphic;
  if (!graphic.DrawsSomething()) return;
  const Mesh& mesh = graphic.GetMesh();
  Colour tint = graphic.StateColour();
  tint.a *= drawn.alpha;
  const int clipArea = _clipping.AreaIndexOf(drawn.clip);
  const bool isInvisible = tint.a <= 0 || _clipping[clipArea].IsEmpty();
  if (isInvisible) return;
  const Affine toPixels = GetLocalToPixels(graphic, mesh);
  BatchProperties batchProperties = GetBatchProperties(graphic, mesh, clipArea);
  const std::size_t firstVertex = _vertices.size();
  const std::size_t firstIndex = _indicesInDrawingOrder.size();
  for (const Mesh& lowerMesh : mesh.below) AddShape(lowerMesh, toPixels, tint, /*hasTexture*/ false);
  const bool isPlain = batchProperties.kind == Batch::Kind::Shape && mesh.below.empty() &&
                       mesh.strokes.empty() && mesh.shape && HasOnlySharpEdges(mesh, toPixels);
  if (mesh.shape && !isPlain)
    AddShape(mesh, toPixels, tint, batchProperties.texture != nullptr);
  else
    AddMesh(mesh, toPixels, tint);
  if (isPlain) {
    batchProperties.kind = Batch::Kind::Plain;
    batchProperties.isOpaque =
        !batchProperties.material && AreOpaque(std::span(_vertices).subspan(firstVertex));
  }
  for (const Stroke& stroke : mesh.strokes) AddStroke(stroke, toPixels, tint);
  AddToBatches(batchProperties, firstVertex, firstIndex);
}

void Batches::AddMesh(const Mesh& mesh, const Affine& toPixels, Colour tint) {
  const bool isTinted = tint != Colour::White();
  const auto firstVertex = static_cast<std::uint32_t>(_vertices.size());
  // Write each vertex directly into the list. A 16 × 16 board full of notes has 15,000 vertices, so copying
  // them would take noticeably longer.
  for (const Vertex& vertex : mesh.vertices) {
    GpuVertex& gpuVertex = _vertices.emplace_back();
    gpuVertex.position = toPixels.Apply(vertex.position);
    gpuVertex.texturePosition = vertex.texture;
    gpuVertex.colour = isTinted ? MultiplyColour(vertex.colour, tint) : vertex.colour;
    FillWholeTriangles(gpuVertex);
    if (mesh.hasGlyphs) gpuVertex.edgeWidth = vertex.weight * TexelsPerEm;
  }
  for (const std::uint16_t index : mesh.triangles) _indicesInDrawingOrder.push_back(firstVertex + index);
}

void Batches::AddShape(const Mesh& mesh, const Affine& toPixels, Colour tint, bool hasTexture) {
  const Shape& shape = *mesh.shape;
  const Vec2 scale = toPixels.Scale();
  const float smallerScale = std::min(scale.x, scale.y);
  if (smallerScale <= 0) return;
  const float blur = shape.blur * smallerScale;
  GpuVertex gpuVertex{.halfSize = shape.rect.Size() * scale * 0.5f,
                      .outlineWidth = shape.line > 0 ? shape.line * smallerScale : FilledOutlineWidth,
                      .edgeWidth = blur > 0 ? std::max(1.0f, blur * EdgeWidthPerBlur) : 1};
  for (std::size_t i = 0; i < 4; ++i)
    gpuVertex.radii[i] =
        std::min({std::max(shape.radii[i] * smallerScale, blur), gpuVertex.halfSize.x, gpuVertex.halfSize.y});

  // The soft edge of a shape extends beyond its rectangle, so move the outer vertices outwards. Don't do this
  // for pictures. They have no pixels out there, so only the inner half of their soft edge is drawn.
  const float growth = hasTexture ? 0 : gpuVertex.edgeWidth / 2 + 0.5f;
  const Vec2 localGrowth = Vec2{growth, growth} / scale;
  const Vec2 tolerance = shape.rect.Size() * 1e-4f;
  const auto firstVertex = static_cast<std::uint32_t>(_vertices.size());
  const auto moveOutwards = [&](Vec2& position, float Vec2::*axis) {
    if (position.*axis <= shape.rect.Min().*axis + tolerance.*axis)
      position.*axis -= localGrowth.*axis;
    else if (position.*axis >= shape.rect.Max().*axis - tolerance.*axis)
      position.*axis += localGrowth.*axis;
  };
  for (const Vertex& vertex : mesh.vertices) {
    Vec2 position = vertex.position;
    moveOutwards(position, &Vec2::x);
    moveOutwards(position, &Vec2::y);
    gpuVertex.position = toPixels.Apply(position);
    gpuVertex.texturePosition = vertex.texture;
    gpuVertex.colour = MultiplyColour(vertex.colour, tint);
    gpuVertex.offsetFromCentre = (position - shape.rect.Center()) * scale;
    _vertices.push_back(gpuVertex);
  }
  for (const std::uint16_t index : mesh.triangles) _indicesInDrawingOrder.push_back(firstVertex + index);
}

void Batches::AddStroke(const Stroke& stroke, const Affine& toPixels, Colour tint) {
  Vec2 from = toPixels.Apply(stroke.from);
  Vec2 to = toPixels.Apply(stroke.to);
  const float pixelsPerWorldUnit = std::hypot(_worldToPixels.a, _worldToPixels.b);
  const float exactWidth = stroke.width * pixelsPerWorldUnit;
  if (exactWidth <= 0) return;
  const float exactLength = (to - from).Length();
  const Vec2 direction = exactLength > 0 ? (to - from) / exactLength : Vec2{1, 0};

  const float snappedWidth = SnapStroke(from, to, exactWidth);
  const Vec2 halfSize = Vec2{(to - from).Length(), snappedWidth} / 2;
  AddLine((from + to) * 0.5f, direction, halfSize, MultiplyColour(stroke.colourFrom, tint),
          MultiplyColour(stroke.colourTo, tint));
}

// Adds a rectangle with a soft edge. Its x axis points in the line's `direction`.
void Batches::AddLine(Vec2 middle, Vec2 direction, Vec2 halfSize, std::uint32_t startColour,
                      std::uint32_t endColour) {
  const Vec2 normal{-direction.y, direction.x};
  GpuVertex gpuVertex{.halfSize = halfSize, .outlineWidth = FilledOutlineWidth};
  const auto firstVertex = static_cast<std::uint32_t>(_vertices.size());
  constexpr Vec2 SoftEdge{1, 1};
  const Vec2 outer = halfSize + SoftEdge;
  for (const Vec2 offset :
       {Vec2{-outer.x, -outer.y}, Vec2{-outer.x, outer.y}, outer, Vec2{outer.x, -outer.y}}) {
    gpuVertex.offsetFromCentre = offset;
    gpuVertex.position = middle + direction * offset.x + normal * offset.y;
    const bool isAtStart = offset.x < 0;
    gpuVertex.colour = isAtStart ? startColour : endColour;
    _vertices.push_back(gpuVertex);
  }
  for (const std::uint32_t index : QuadIndices) _indicesInDrawingOrder.push_back(firstVertex + index);
}

// Adds the graphic whose vertices and indices were added last to one or more batches, or discards them if
// they lie outside the clip area.
void Batches::AddToBatches(const BatchProperties& properties, std::size_t firstVertex,
                           std::size_t firstIndex) {
  GraphicTriangles triangles{.firstIndex = firstIndex, .endIndex = _indicesInDrawingOrder.size()};
  for (std::size_t i = firstVertex; i < _vertices.size(); ++i) triangles.bounds.Add(_vertices[i].position);
  const ClipArea& area = _clipping[properties.area];
  const base::Bounds box{area.lowerLeft, area.upperRight};
  const bool isVisible = triangles.endIndex > firstIndex && triangles.bounds.Overlaps(box);
  if (!isVisible) {
    _vertices.resize(firstVertex);
    _indicesInDrawingOrder.resize(firstIndex);
    return;
  }
  if (CanBeSimplified(properties, area) && IsLarge(Intersect(triangles.bounds, box), _size))
    AddLargeQuadsInParts(properties, triangles);
  else
    AddToBatch(properties, triangles);
}

// Divides large rectangles into parts, and adds the triangles between them unchanged.
void Batches::AddLargeQuadsInParts(const BatchProperties& properties, const GraphicTriangles& triangles) {
  const ClipArea& area = _clipping[properties.area];
  std::size_t firstRemaining = triangles.firstIndex;
  for (std::size_t i = triangles.firstIndex; i + QuadIndices.size() <= triangles.endIndex;
       i += QuadIndices.size()) {
    const std::span<const std::uint32_t, 6> indices(_indicesInDrawingOrder.begin() + i, QuadIndices.size());
    const std::optional<Quad> quad = FindQuad(_vertices, indices);
    if (!quad || !IsLarge(Intersect(GetBounds(*quad), {area.lowerLeft, area.upperRight}), _size)) continue;
    AddToBatch(properties, GetTriangles(firstRemaining, i));
    for (const QuadPart& part : _quadParts.Divide(*quad, area, properties.texture)) AddPart(properties, part);
    firstRemaining = i + QuadIndices.size();
  }
  AddToBatch(properties, GetTriangles(firstRemaining, triangles.endIndex));
}

void Batches::AddPart(BatchProperties properties, const QuadPart& part) {
  // Small parts keep the shader of the other parts, because another draw call would cost more than it saves.
  const bool needsNoShape = part.isFilled && IsLarge(GetBounds(part.quad), _size);
  if (needsNoShape && properties.kind == Batch::Kind::Shape) properties.kind = Batch::Kind::Plain;
  if (needsNoShape && properties.kind == Batch::Kind::ShapedPicture) properties.kind = Batch::Kind::Picture;
  const bool isOpaqueKind = properties.kind == Batch::Kind::Plain ||
                            (properties.kind == Batch::Kind::Picture && properties.texture->IsOpaque());
  properties.isOpaque = isOpaqueKind && !properties.material && AreOpaque(part.quad);
  const std::size_t firstIndex = _indicesInDrawingOrder.size();
  const auto firstVertex = static_cast<std::uint32_t>(_vertices.size());
  _vertices.insert(_vertices.end(), part.quad.begin(), part.quad.end());
  for (const std::uint32_t index : QuadIndices) _indicesInDrawingOrder.push_back(firstVertex + index);
  AddToBatch(properties, GetTriangles(firstIndex, _indicesInDrawingOrder.size()));
}

Batches::GraphicTriangles Batches::GetTriangles(std::size_t firstIndex, std::size_t endIndex) const {
  GraphicTriangles triangles{.firstIndex = firstIndex, .endIndex = endIndex};
  for (std::size_t i = firstIndex; i < endIndex; ++i)
    triangles.bounds.Add(_vertices[_indicesInDrawingOrder[i]].position);
  return triangles;
}

// Adds triangles to a batch, unless masks hide them. Ignores masks that don't touch them.
void Batches::AddToBatch(BatchProperties properties, const GraphicTriangles& triangles) {
  const ClipArea& area = _clipping[properties.area];
  const Visibility visibility = area.GetVisibility(triangles.bounds);
  if (visibility == Visibility::Hidden) return;
  const bool isClipped = visibility == Visibility::Partial;
  if (!isClipped) properties.area = Clipping::WholeTarget;
  properties.isOpaque &= !isClipped;
  BatchContent& batch = GetBatch(properties, triangles.bounds);
  batch.bounds.Add(triangles.bounds.low);
  batch.bounds.Add(triangles.bounds.high);
  batch.graphics.push_back(triangles);
}

bool Batches::BatchContent::Overlaps(const base::Bounds& other) const {
  return bounds.Overlaps(other) && std::ranges::any_of(graphics, [&](const GraphicTriangles& triangles) {
           return triangles.bounds.Overlaps(other);
         });
}

// Returns a batch with these properties that a new graphic can join. Searches backwards through the last
// MaxBatchDistance batches, but not beyond one that overlaps the graphic. If there is no such batch, adds a
// new one.
Batches::BatchContent& Batches::GetBatch(const BatchProperties& properties, const base::Bounds& bounds) {
  const std::size_t count = _batches.size();
  for (std::size_t i = count; i > 0 && count - i < MaxBatchDistance; --i) {
    if (_batches[i - 1] == properties) return _contents[i - 1];
    if (_contents[i - 1].Overlaps(bounds)) break;
  }
  _batches.push_back({properties});
  if (_contents.size() < _batches.size()) _contents.emplace_back();
  BatchContent& content = _contents[count];
  content.bounds = {};
  content.graphics.clear();
  return content;
}

void Batches::CoverTarget(Colour colour) {
  const auto firstVertex = static_cast<std::uint32_t>(_vertices.size());
  GpuVertex gpuVertex{.colour = colour.ToRgba8()};
  for (const Vec2 corner : {Vec2{0, 0}, Vec2{0, _size.y}, _size, Vec2{_size.x, 0}}) {
    gpuVertex.position = corner;
    _vertices.push_back(gpuVertex);
  }
  Batch& batch = _batches.emplace_back(BatchProperties{.kind = Batch::Kind::Plain});
  batch.firstIndex = static_cast<std::uint32_t>(_indices.size());
  batch.indexCount = QuadIndices.size();
  for (const std::uint32_t index : QuadIndices) _indices.push_back(firstVertex + index);
}

void Batches::WriteIndices() {
  _indices.clear();
  for (std::size_t i = 0; i < _batches.size(); ++i) {
    _batches[i].firstIndex = static_cast<std::uint32_t>(_indices.size());
    for (const GraphicTriangles& triangles : _contents[i].graphics)
      _indices.insert(_indices.end(), _indicesInDrawingOrder.begin() + triangles.firstIndex,
                      _indicesInDrawingOrder.begin() + triangles.endIndex);
    _batches[i].indexCount = static_cast<std::uint32_t>(_indices.size()) - _batches[i].firstIndex;
  }
}

}  // namespace engine
