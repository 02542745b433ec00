// Combines graphics into few draw calls, and converts their positions to pixels. Graphics with the same look
// usually share a draw call, but not if something drawn between them overlaps the later one.
#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "engine/draw/clipping.h"
#include "engine/draw/gpu_vertex.h"
#include "engine/draw/material.h"
#include "engine/draw/mesh.h"
#include "engine/draw/quad_parts.h"

namespace engine {

class Texture;

// Graphics can share a batch if all of these properties are equal.
struct BatchProperties {
  // Plain triangles are filled with their colours. A ShapedPicture has round corners, an outline or a soft
  // edge.
  enum class Kind { Plain, Shape, Picture, ShapedPicture, Glyphs };
  Kind kind = Kind::Shape;
  Texture* texture = nullptr;
  const Material* material = nullptr;  // null unless its shader is Grey, Overlay or Additive
  int area = 0;                        // an index into the clip areas
  bool isOpaque = false;               // whether it hides everything below, so that blending isn't needed

  bool operator==(const BatchProperties&) const = default;
};

struct Batch : BatchProperties {
  std::uint32_t firstIndex = 0;
  std::uint32_t indexCount = 0;
};

class Batches {
 public:
  // `worldToPixels` maps world units to pixels of the target, and `size` is the size of the target.
  void Build(const DrawOrder& order, const base::Affine& worldToPixels, base::Vec2 size);
  // Adds a plain rectangle that covers the whole target.
  void CoverTarget(Colour colour);

  std::span<const Batch> All() const { return {_batches.data(), _batches.size()}; }
  std::span<const GpuVertex> Vertices() const { return _vertices; }
  std::span<const std::uint32_t> Indices() const { return _indices; }
  const Clipping& GetClipping() const { return _clipping; }

 private:
  // The triangles of one graphic, as a part of `_indicesInDrawingOrder`.
  struct GraphicTriangles {
    base::Bounds bounds;
    std::size_t firstIndex = 0;
    std::size_t endIndex = 0;
  };
  struct BatchContent {
    base::Bounds bounds;
    std::vector<GraphicTriangles> graphics;
    bool Overlaps(const base::Bounds& other) const;
  };

  base::Affine GetLocalToPixels(const Graphic& graphic, const Mesh& mesh) const;
  void AddGraphic(const DrawnGraphic& drawn);
  void AddMesh(const Mesh& mesh, const base::Affine& toPixels, Colour tint);
  void AddShape(const Mesh& mesh, const base::Affine& toPixels, Colour tint, bool hasTexture);
  void AddStroke(const Stroke& stroke, const base::Affine& toPixels, Colour tint);
  void AddLine(base::Vec2 middle, base::Vec2 direction, base::Vec2 halfSize, std::uint32_t startColour,
               std::uint32_t endColour);
  void AddToBatches(const BatchProperties& properties, std::size_t firstVertex, std::size_t firstIndex);
  void AddLargeQuadsInParts(const BatchProperties& properties, const GraphicTriangles& triangles);
  void AddPart(BatchProperties properties, const QuadPart& part);
  GraphicTriangles GetTriangles(std::size_t firstIndex, std::size_t endIndex) const;
  void AddToBatch(BatchProperties properties, const GraphicTriangles& triangles);
  BatchContent& GetBatch(const BatchProperties& properties, const base::Bounds& bounds);
  void WriteIndices();

  base::Affine _worldToPixels;
  base::Vec2 _size;
  Clipping _clipping;
  std::vector<Batch> _batches;
  std::vector<BatchContent> _contents;  // one per batch; the rest are kept to reuse their memory
  std::vector<GpuVertex> _vertices;
  std::vector<std::uint32_t> _indicesInDrawingOrder;  // of all triangles
  std::vector<std::uint32_t> _indices;                // the same indices, sorted by batch
  QuadParts _quadParts;
};

}  // namespace engine
