// Creates the distance field of a glyph. The glyph's outline is divided into short straight pieces, and each
// texel stores the distance to the nearest one. How often the outline winds around a texel determines whether
// the texel is inside the glyph. Where strokes of a glyph overlap, the pieces inside another stroke don't
// belong to the edge and are left out.
#include "engine/text/distance_field.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

#include <algorithm>
#include <cmath>

#include "base/geometry.h"
#include "engine/text/glyph_pages.h"

namespace engine {

namespace {
using base::Vec2;

constexpr float MaxPieceLength = 1;  // texels
constexpr float BesideEdge = 0.02f;

struct Piece {
  Vec2 from;
  Vec2 to;
};

// Collects the outline of a glyph from FreeType, which calls a function for each part of it.
struct Outline {
  std::vector<Piece> pieces;
  float scale = 1;  // converts font units to texels
  Vec2 pen;

  Vec2 At(const FT_Vector* point) const {
    return Vec2{static_cast<float>(point->x), static_cast<float>(point->y)} * scale;
  }
  template <class Curve>
  void Add(float length, Vec2 end, Curve&& curve) {
    const int count = std::max(1, static_cast<int>(std::ceil(length / MaxPieceLength)));
    for (int i = 1; i <= count; ++i) {
      const Vec2 next = i == count ? end : curve(static_cast<float>(i) / static_cast<float>(count));
      if (next != pen) pieces.push_back({pen, next});
      pen = next;
    }
  }
  void LineTo(Vec2 end) {
    Add((end - pen).Length(), end, [start = pen, end](float t) { return Lerp(start, end, t); });
  }

  static int Move(const FT_Vector* to, void* self) {
    auto& outline = *static_cast<Outline*>(self);
    outline.pen = outline.At(to);
    return 0;
  }
  static int Line(const FT_Vector* to, void* self) {
    auto& outline = *static_cast<Outline*>(self);
    outline.LineTo(outline.At(to));
    return 0;
  }
  static int Conic(const FT_Vector* control, const FT_Vector* to, void* self) {
    auto& outline = *static_cast<Outline*>(self);
    const Vec2 a = outline.pen, b = outline.At(control), c = outline.At(to);
    outline.Add((b - a).Length() + (c - b).Length(), c,
                [=](float t) { return Lerp(Lerp(a, b, t), Lerp(b, c, t), t); });
    return 0;
  }
  static int Cubic(const FT_Vector* control, const FT_Vector* control2, const FT_Vector* to, void* self) {
    auto& outline = *static_cast<Outline*>(self);
    const Vec2 a = outline.pen, b = outline.At(control), c = outline.At(control2), d = outline.At(to);
    outline.Add((b - a).Length() + (c - b).Length() + (d - c).Length(), d, [=](float t) {
      const Vec2 middle = Lerp(b, c, t);
      return Lerp(Lerp(Lerp(a, b, t), middle, t), Lerp(middle, Lerp(c, d, t), t), t);
    });
    return 0;
  }
};

// Returns the direction in which a piece crosses a horizontal line, or 0 if it doesn't. `x` is set to the
// position of the crossing. Only one end of a piece counts as part of it, so that corners aren't counted
// twice.
int Crossing(const Piece& piece, float height, float& x) {
  if ((piece.from.y <= height) == (piece.to.y <= height)) return 0;
  x = piece.from.x + (height - piece.from.y) / (piece.to.y - piece.from.y) * (piece.to.x - piece.from.x);
  return piece.to.y > piece.from.y ? 1 : -1;
}

bool IsInside(const std::vector<Piece>& pieces, Vec2 point) {
  int winding = 0;
  for (const Piece& piece : pieces) {
    float x = 0;
    const int crossing = Crossing(piece, point.y, x);
    if (x > point.x) winding += crossing;
  }
  return winding != 0;
}

std::vector<Piece> EdgesOf(const std::vector<Piece>& pieces) {
  std::vector<Piece> edges;
  for (const Piece& piece : pieces) {
    const Vec2 along = piece.to - piece.from;
    const Vec2 aside = Vec2{-along.y, along.x} * (BesideEdge / along.Length());
    const Vec2 middle = Lerp(piece.from, piece.to, 0.5f);
    if (IsInside(pieces, middle + aside) != IsInside(pieces, middle - aside)) edges.push_back(piece);
  }
  return edges;
}

float SquaredDistance(const Piece& piece, Vec2 point) {
  const Vec2 along = piece.to - piece.from;
  const Vec2 toPoint = point - piece.from;
  const float part = (toPoint.x * along.x + toPoint.y * along.y) / (along.x * along.x + along.y * along.y);
  const Vec2 apart = toPoint - along * std::clamp(part, 0.0f, 1.0f);
  return apart.x * apart.x + apart.y * apart.y;
}

class FieldPainter {
 public:
  explicit FieldPainter(const std::vector<Piece>& pieces) : _pieces(pieces) {
    base::Bounds bounds;
    for (const Piece& piece : pieces) bounds.Add(piece.from);
    const auto& [low, high] = bounds;
    _field.left = static_cast<int>(std::floor(low.x)) - FieldSpread;
    _field.bottom = static_cast<int>(std::floor(low.y)) - FieldSpread;
    _field.width = static_cast<int>(std::ceil(high.x)) + FieldSpread - _field.left;
    _field.height = static_cast<int>(std::ceil(high.y)) + FieldSpread - _field.bottom;
  }

  DistanceField Paint() {
    constexpr float Farthest = FieldSpread * FieldSpread;
    _squares.assign(static_cast<std::size_t>(_field.width) * static_cast<std::size_t>(_field.height),
                    Farthest);
    for (const Piece& edge : EdgesOf(_pieces)) UpdateDistances(edge);
    _field.texels.resize(_squares.size());
    for (int row = 0; row < _field.height; ++row) WriteRow(row);
    return std::move(_field);
  }

 private:
  // Returns the centre of a texel. Row 0 is the top row.
  Vec2 Middle(int column, int row) const {
    return {static_cast<float>(_field.left + column) + 0.5f,
            static_cast<float>(_field.bottom + _field.height - row) - 0.5f};
  }
  std::size_t Index(int column, int row) const {
    return static_cast<std::size_t>(row) * static_cast<std::size_t>(_field.width) +
           static_cast<std::size_t>(column);
  }

  void UpdateDistances(const Piece& edge) {
    const auto from = [](float a, float b) {
      return static_cast<int>(std::floor(std::min(a, b))) - FieldSpread;
    };
    const auto to = [](float a, float b) {
      return static_cast<int>(std::ceil(std::max(a, b))) + FieldSpread;
    };
    const int top = _field.bottom + _field.height;
    for (int row = top - to(edge.from.y, edge.to.y); row < top - from(edge.from.y, edge.to.y); ++row)
      for (int column = from(edge.from.x, edge.to.x); column < to(edge.from.x, edge.to.x); ++column) {
        float& square = _squares[Index(column - _field.left, row)];
        square = std::min(square, SquaredDistance(edge, Middle(column - _field.left, row)));
      }
  }

  void WriteRow(int row) {
    _crossings.clear();
    for (const Piece& piece : _pieces) {
      float x = 0;
      if (const int direction = Crossing(piece, Middle(0, row).y, x)) _crossings.emplace_back(x, direction);
    }
    std::sort(_crossings.begin(), _crossings.end());
    auto next = _crossings.begin();
    int winding = 0;
    for (int column = 0; column < _field.width; ++column) {
      for (; next != _crossings.end() && next->first < Middle(column, row).x; ++next) winding += next->second;
      const float distance = std::sqrt(_squares[Index(column, row)]) * (winding != 0 ? 1.0f : -1.0f);
      _field.texels[Index(column, row)] =
          static_cast<std::uint8_t>(std::lround(FieldMiddle + distance * FieldSteps / FieldSpread));
    }
  }

  const std::vector<Piece>& _pieces;
  DistanceField _field;
  std::vector<float> _squares;
  std::vector<std::pair<float, int>> _crossings;
};
}  // namespace

struct FieldMaker::Impl {
  FT_Library library = nullptr;
  FT_Face face = nullptr;

  ~Impl() {
    if (face) FT_Done_Face(face);
    if (library) FT_Done_FreeType(library);
  }
};

FieldMaker::FieldMaker(std::span<const std::uint8_t> font) : _impl(std::make_unique<Impl>()) {
  if (FT_Init_FreeType(&_impl->library) != 0) return;
  const auto size = static_cast<FT_Long>(font.size());
  if (FT_New_Memory_Face(_impl->library, font.data(), size, 0, &_impl->face) != 0) _impl->face = nullptr;
}

FieldMaker::~FieldMaker() = default;

bool FieldMaker::IsGood() const {
  return _impl->face && _impl->face->units_per_EM > 0;
}

DistanceField FieldMaker::Make(std::uint32_t glyph) {
  if (!IsGood() || FT_Load_Glyph(_impl->face, glyph, FT_LOAD_NO_SCALE) != 0) return {};
  const FT_GlyphSlot slot = _impl->face->glyph;
  if (slot->format != FT_GLYPH_FORMAT_OUTLINE) return {};
  Outline outline{.scale = static_cast<float>(TexelsPerEm) / static_cast<float>(_impl->face->units_per_EM)};
  const FT_Outline_Funcs calls{Outline::Move, Outline::Line, Outline::Conic, Outline::Cubic, 0, 0};
  if (FT_Outline_Decompose(&slot->outline, &calls, &outline) != 0 || outline.pieces.empty()) return {};
  return FieldPainter(outline.pieces).Paint();
}

}  // namespace engine
