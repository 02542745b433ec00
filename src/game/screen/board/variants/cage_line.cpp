#include "game/screen/board/variants/cage_line.h"

#include "engine/scene/node.h"

namespace game {

namespace {
using base::Vec2;

// Lengths as fractions of the cell size. The origin is the centre of the cell.
constexpr float Edge = 0.5f;
constexpr float Inset = 0.085f;
constexpr float Near = Edge - Inset;
constexpr float Dash = 0.075f;
constexpr float Gap = 0.055f;
constexpr float SumWidth = 0.21f;
constexpr float LongSumWidth = 0.36f;
constexpr float SumHeight = 0.27f;

// Describes a piece of the outline before it is flipped and rotated: on which sides it has a line, and how
// much space it leaves for the cage's sum in the upper left corner.
struct PieceShape {
  int ClosedSides;
  float SumWidth;
};
PieceShape ShapeOf(CagePiece piece) {
  constexpr int Corner = ContactTop | ContactLeft;
  constexpr int Door = ContactTop | ContactLeft | ContactBottom;
  switch (piece) {
    case CagePiece::CellFull:
      return {ContactAll, 0};
    case CagePiece::CellFullNum:
      return {ContactAll, SumWidth};
    case CagePiece::CellLine:
      return {ContactBottom, 0};
    case CagePiece::CellTunnel:
      return {ContactTop | ContactBottom, 0};
    case CagePiece::CellCorner:
      return {Corner, 0};
    case CagePiece::CellCornerNum:
      return {Corner, SumWidth};
    case CagePiece::CellCornerNum2:
      return {Corner, LongSumWidth};
    case CagePiece::CellDoor:
      return {Door, 0};
    case CagePiece::CellDoorRightNum:
    case CagePiece::CellDoorDownNum:
      return {Door, SumWidth};
    case CagePiece::CellDoorRightNum2:
    case CagePiece::CellDoorDownNum2:
      return {Door, LongSumWidth};
    case CagePiece::CellSmallCorner:
      break;
  }
  return {0, 0};
}

base::Affine MakeTransform(int rotation, int flip) {
  const Vec2 scale{flip & FlipHorizontal ? -1.0f : 1.0f, flip & FlipVertical ? -1.0f : 1.0f};
  return base::Affine::FromPlacement({0, 0}, static_cast<float>(rotation), scale);
}

class Strokes {
 public:
  Strokes(engine::Mesh& mesh, Vec2 cell, float width, std::uint32_t colour)
      : _mesh(mesh), _cell(cell), _width(width), _colour(colour) {}

  void Add(Vec2 from, Vec2 to) {
    _mesh.strokes.push_back({from * _cell, to * _cell, _width, _colour, _colour});
  }

  // Adds a dashed line. It ends in a whole dash at corners of the outline, and in half a dash where the next
  // cell continues the line with the other half.
  void AddDashed(Vec2 from, Vec2 to) {
    const float length = (to - from).Length();
    const Vec2 along = (to - from) / length;
    const float first = ContinuesInNextCell(from) ? Dash / 2 : Dash;
    const float last = ContinuesInNextCell(to) ? Dash / 2 : Dash;
    const float inner = length - first - last;
    const int gaps = std::max(1, base::RoundToInt((inner + Dash) / (Dash + Gap)));
    const float gap = (inner - static_cast<float>(gaps - 1) * Dash) / static_cast<float>(gaps);
    Add(from, from + along * first);
    for (int i = 1; i < gaps; ++i) {
      const Vec2 start =
          from + along * (first + gap * static_cast<float>(i) + Dash * static_cast<float>(i - 1));
      Add(start, start + along * Dash);
    }
    Add(to - along * last, to);
  }

 private:
  static bool ContinuesInNextCell(Vec2 end) {
    return std::max(std::abs(end.x), std::abs(end.y)) > Edge - Inset / 2;
  }

  engine::Mesh& _mesh;
  Vec2 _cell;
  float _width;
  std::uint32_t _colour;
};
}  // namespace

void CageLine::SetPieces(std::optional<CageOutline> outline, std::vector<int> innerCorners) {
  _outline = outline;
  _innerCorners = std::move(innerCorners);
  InvalidateMesh();
}

void CageLine::SetWidth(float worldUnits) {
  if (worldUnits == _width) return;
  _width = worldUnits;
  InvalidateMesh();
}

void CageLine::BuildMesh(engine::Mesh& mesh) {
  Strokes strokes(mesh, node().Size(), _width, GetColour().ToRgba8());
  for (const int flip : _innerCorners) {
    const base::Affine transform = MakeTransform(0, flip);
    const Vec2 corner = transform.Apply({Near, -Near});
    strokes.Add(transform.Apply({Edge, -Near}), corner);
    strokes.Add(corner, transform.Apply({Near, -Edge}));
  }
  if (!_outline) return;
  const auto [sides, sumWidth] = ShapeOf(_outline->Piece);
  const base::Affine transform = MakeTransform(_outline->Rotation, _outline->Flip);
  const auto isClosed = [&](int side) { return (sides & side) != 0; };
  const float left = isClosed(ContactLeft) ? -Near : -Edge;
  const float right = isClosed(ContactRight) ? Near : Edge;
  const float top = isClosed(ContactTop) ? Near : Edge;
  const float bottom = isClosed(ContactBottom) ? -Near : -Edge;
  const auto add = [&](int side, Vec2 from, Vec2 to) {
    if (!isClosed(side)) return;
    from = transform.Apply(from);
    to = transform.Apply(to);
    // A line that ends in the upper left corner is shortened to leave room for the sum.
    if (sumWidth > 0)
      for (Vec2* end : {&from, &to})
        if ((*end - Vec2{-Near, Near}).Length() < Inset / 2)
          *end += std::abs(from.y - to.y) < Inset ? Vec2{sumWidth, 0} : Vec2{0, -SumHeight};
    strokes.AddDashed(from, to);
  };
  add(ContactTop, {left, Near}, {right, Near});
  add(ContactBottom, {left, -Near}, {right, -Near});
  add(ContactLeft, {-Near, bottom}, {-Near, top});
  add(ContactRight, {Near, bottom}, {Near, top});
}

}  // namespace game
