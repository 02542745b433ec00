// Turns what is drawn into as few calls to the driver as the order allows: everything is moved into pixels
// here, and what looks the same goes together as long as nothing between them lies over or under it.
#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "engine/draw/clipping.h"
#include "engine/draw/material.h"
#include "engine/draw/mesh.h"

namespace engine {

class Texture;

// One vertex as the shaders read it.
struct Corner {
  base::Vec2 position;  // pixels of the target, origin bottom left
  base::Vec2 texture;
  std::uint32_t colour = 0;
  base::Vec2 point;  // from the middle of the shape, in pixels
  base::Vec2 half;   // of the shape's size
  std::array<float, 4> radii{};
  float line = 0;  // width of an outline
  float edge = 1;  // over how many pixels the shape ends; of glyphs: their weight in texels
};

struct Batch {
  enum class Kind { Shape, Picture, Glyphs };
  Kind kind = Kind::Shape;
  Texture* texture = nullptr;
  const Material* material = nullptr;  // only one whose shader does more than draw a picture
  int area = 0;                        // of the clipping
  std::uint32_t firstIndex = 0;
  std::uint32_t indexCount = 0;
};

class Batches {
 public:
  // What is seen: world units to pixels of a target of that size.
  void Build(const DrawOrder& order, const base::Affine& worldToPixels, base::Vec2 size);
  // A plain rectangle over everything so far.
  void Cover(Colour colour);

  std::span<const Batch> All() const { return {_batches.data(), _batches.size()}; }
  std::span<const Corner> Corners() const { return _corners; }
  std::span<const std::uint32_t> Indices() const { return _indices; }
  const Clipping& GetClipping() const { return _clipping; }

 private:
  // The triangles of one graphic, and the next of the same batch.
  struct Piece {
    base::Bounds bounds;
    std::uint32_t firstIndex = 0;
    std::uint32_t indexCount = 0;
    int next = -1;
  };
  struct Chain {
    base::Bounds bounds;
    int first = -1;
    int last = -1;
  };

  void Add(const Drawn& drawn);
  void AddMesh(const Mesh& mesh, const base::Affine& toPixels, Colour tint);
  void AddShape(const Mesh& mesh, const base::Affine& toPixels, Colour tint, bool hasTexture);
  void AddStroke(const Stroke& stroke, const base::Affine& toPixels, Colour tint);
  void Finish(const Batch& like);
  int FindBatch(const Batch& like, const base::Bounds& bounds);
  void WriteIndices();

  base::Affine _worldToPixels;
  base::Vec2 _size;
  Clipping _clipping;
  std::vector<Batch> _batches;
  std::vector<Chain> _chains;  // one for each batch
  std::vector<Piece> _pieces;
  std::vector<Corner> _corners;
  std::vector<std::uint32_t> _loose;    // indices in the order of drawing
  std::vector<std::uint32_t> _indices;  // the same, batch by batch
  std::uint32_t _firstLoose = 0;
  std::uint32_t _firstCorner = 0;
};

}  // namespace engine
