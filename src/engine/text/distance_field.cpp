// A field from the outline: its curves are cut into short lines, and each line tells only the texels around
// it how near it is. Which of them lie inside follows from how often the outline winds around them.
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

constexpr float UnitsPerTexel = 64;
constexpr float LongestPart = 2;  // texels, of a curve that is cut into lines

struct Line {
  Vec2 from;
  Vec2 to;
};

struct Outline {
  std::vector<Line> lines;
  Vec2 pen;

  void LineTo(Vec2 to) {
    if (to != pen) lines.push_back({pen, to});
    pen = to;
  }
  template <class Curve>
  void CurveTo(float length, Curve pointAt) {
    const int parts = std::max(4, static_cast<int>(std::ceil(length / LongestPart)));
    for (int part = 1; part <= parts; ++part)
      LineTo(pointAt(static_cast<float>(part) / static_cast<float>(parts)));
  }
};

Vec2 ToTexels(const FT_Vector* point) {
  return Vec2{static_cast<float>(point->x), static_cast<float>(point->y)} / UnitsPerTexel;
}

Outline Read(FT_Outline& source) {
  const FT_Outline_Funcs steps{
      [](const FT_Vector* to, void* out) {
        static_cast<Outline*>(out)->pen = ToTexels(to);
        return 0;
      },
      [](const FT_Vector* to, void* out) {
        static_cast<Outline*>(out)->LineTo(ToTexels(to));
        return 0;
      },
      [](const FT_Vector* control, const FT_Vector* to, void* out) {
        auto& outline = *static_cast<Outline*>(out);
        const Vec2 a = outline.pen, b = ToTexels(control), c = ToTexels(to);
        outline.CurveTo((b - a).Length() + (c - b).Length(),
                        [=](float t) { return Lerp(Lerp(a, b, t), Lerp(b, c, t), t); });
        return 0;
      },
      [](const FT_Vector* first, const FT_Vector* second, const FT_Vector* to, void* out) {
        auto& outline = *static_cast<Outline*>(out);
        const Vec2 a = outline.pen, b = ToTexels(first), c = ToTexels(second), d = ToTexels(to);
        outline.CurveTo((b - a).Length() + (c - b).Length() + (d - c).Length(), [=](float t) {
          const Vec2 middle = Lerp(b, c, t);
          return Lerp(Lerp(Lerp(a, b, t), middle, t), Lerp(middle, Lerp(c, d, t), t), t);
        });
        return 0;
      },
      0,
      0};
  Outline outline;
  FT_Outline_Decompose(&source, &steps, &outline);
  return outline;
}

float SquaredDistance(Vec2 point, const Line& line) {
  const Vec2 way = line.to - line.from;
  const Vec2 offset = point - line.from;
  const float along = (offset.x * way.x + offset.y * way.y) / (way.x * way.x + way.y * way.y);
  const Vec2 left = offset - way * std::clamp(along, 0.0f, 1.0f);
  return left.x * left.x + left.y * left.y;
}

// Texels by their column and row from the lower left corner of the field.
class Grid {
 public:
  Grid(int width, int height)
      : _width(width),
        _height(height),
        _squares(static_cast<std::size_t>(width * height), FieldSpread * FieldSpread),
        _turns(_squares.size() + 1) {}

  void Add(const Line& line) {
    const auto [bottom, top] = std::minmax(line.from.y, line.to.y);
    const auto [left, right] = std::minmax(line.from.x, line.to.x);
    const int lastRow = std::min(_height - 1, static_cast<int>(top) + FieldSpread);
    const int lastColumn = std::min(_width - 1, static_cast<int>(right) + FieldSpread);
    for (int row = std::max(0, static_cast<int>(bottom) - FieldSpread); row <= lastRow; ++row)
      for (int column = std::max(0, static_cast<int>(left) - FieldSpread); column <= lastColumn; ++column) {
        float& square = _squares[At(column, row)];
        square = std::min(square, SquaredDistance(MiddleOf(column, row), line));
      }
    // Everything to the right of a line that crosses the row is turned around once more.
    const int direction = line.to.y > line.from.y ? 1 : -1;
    for (int row = FirstMiddle(bottom); row < FirstMiddle(top); ++row) {
      const float part = (MiddleOf(0, row).y - line.from.y) / (line.to.y - line.from.y);
      _turns[At(FirstMiddle(base::Lerp(line.from.x, line.to.x, part)), row)] += direction;
    }
  }

  std::vector<std::uint8_t> Texels() const {
    std::vector<std::uint8_t> texels;
    texels.reserve(_squares.size());
    for (int row = _height - 1; row >= 0; --row) {
      int turns = 0;
      for (int column = 0; column < _width; ++column) {
        turns += _turns[At(column, row)];
        const float inside = std::sqrt(_squares[At(column, row)]) * (turns != 0 ? 1.0f : -1.0f);
        texels.push_back(
            static_cast<std::uint8_t>(std::clamp(128 + inside * 128 / FieldSpread, 0.0f, 255.0f)));
      }
    }
    return texels;
  }

 private:
  std::size_t At(int column, int row) const { return static_cast<std::size_t>(row * _width + column); }
  static Vec2 MiddleOf(int column, int row) {
    return {static_cast<float>(column) + 0.5f, static_cast<float>(row) + 0.5f};
  }
  static int FirstMiddle(float from) { return static_cast<int>(std::ceil(from - 0.5f)); }

  int _width;
  int _height;
  std::vector<float> _squares;  // of the distance to the nearest line
  std::vector<int> _turns;      // that begin at a texel and hold to the end of its row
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

FieldMaker::FieldMaker(std::span<const std::uint8_t> font, int face) : _impl(std::make_unique<Impl>()) {
  if (FT_Init_FreeType(&_impl->library) != 0) return;
  if (FT_New_Memory_Face(_impl->library, font.data(), static_cast<FT_Long>(font.size()), face,
                         &_impl->face) != 0)
    _impl->face = nullptr;
  else
    FT_Set_Pixel_Sizes(_impl->face, TexelsPerEm, TexelsPerEm);
}

FieldMaker::~FieldMaker() = default;

bool FieldMaker::IsGood() const {
  return _impl->face != nullptr;
}

DistanceField FieldMaker::Make(std::uint32_t glyph) {
  if (!IsGood() || FT_Load_Glyph(_impl->face, glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) != 0) return {};
  const FT_GlyphSlot slot = _impl->face->glyph;
  if (slot->format != FT_GLYPH_FORMAT_OUTLINE || slot->outline.n_points == 0) return {};
  Outline outline = Read(slot->outline);
  if (outline.lines.empty()) return {};
  FT_BBox box;
  FT_Outline_Get_CBox(&slot->outline, &box);
  const auto low = [](FT_Pos edge) {
    return static_cast<int>(std::floor(edge / UnitsPerTexel)) - FieldSpread;
  };
  const auto high = [](FT_Pos edge) {
    return static_cast<int>(std::ceil(edge / UnitsPerTexel)) + FieldSpread;
  };
  DistanceField field{
      low(box.xMin), low(box.yMin), high(box.xMax) - low(box.xMin), high(box.yMax) - low(box.yMin), {}};
  if (field.width >= GlyphPages::Size || field.height >= GlyphPages::Size) return {};
  const Vec2 corner{static_cast<float>(field.left), static_cast<float>(field.bottom)};
  Grid grid(field.width, field.height);
  for (const Line& line : outline.lines) grid.Add({line.from - corner, line.to - corner});
  field.texels = grid.Texels();
  return field;
}

}  // namespace engine
