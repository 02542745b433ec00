// Creates the distance field of a glyph. The glyph's outline is divided into short straight segments, and
// each texel stores the distance to the nearest one. A texel is inside the glyph if its winding number isn't
// 0. Where strokes of a glyph overlap, the segments inside another stroke don't belong to the edge and are
// left out.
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

constexpr float MaxSegmentLength = 1;  // texels
constexpr float DistanceBesideEdge = 0.02f;

struct Segment {
  Vec2 start;
  Vec2 end;
};

// Collects the outline of a glyph from FreeType, which calls a function for each part of it.
struct Outline {
  std::vector<Segment> segments;
  float scale = 1;  // converts font units to texels
  Vec2 pen;

  Vec2 ToTexels(const FT_Vector* point) const {
    return Vec2{static_cast<float>(point->x), static_cast<float>(point->y)} * scale;
  }
  template <class Curve>
  void AddCurve(float length, Vec2 end, Curve&& curve) {
    const int count = std::max(1, static_cast<int>(std::ceil(length / MaxSegmentLength)));
    for (int i = 1; i <= count; ++i) {
      const Vec2 next = i == count ? end : curve(static_cast<float>(i) / static_cast<float>(count));
      if (next != pen) segments.push_back({pen, next});
      pen = next;
    }
  }
  void LineTo(Vec2 end) {
    AddCurve((end - pen).Length(), end, [start = pen, end](float t) { return Lerp(start, end, t); });
  }

  static int Move(const FT_Vector* to, void* self) {
    auto& outline = *static_cast<Outline*>(self);
    outline.pen = outline.ToTexels(to);
    return 0;
  }
  static int Line(const FT_Vector* to, void* self) {
    auto& outline = *static_cast<Outline*>(self);
    outline.LineTo(outline.ToTexels(to));
    return 0;
  }
  static int Conic(const FT_Vector* control, const FT_Vector* to, void* self) {
    auto& outline = *static_cast<Outline*>(self);
    const Vec2 a = outline.pen, b = outline.ToTexels(control), c = outline.ToTexels(to);
    outline.AddCurve((b - a).Length() + (c - b).Length(), c,
                     [=](float t) { return Lerp(Lerp(a, b, t), Lerp(b, c, t), t); });
    return 0;
  }
  static int Cubic(const FT_Vector* control, const FT_Vector* control2, const FT_Vector* to, void* self) {
    auto& outline = *static_cast<Outline*>(self);
    const Vec2 a = outline.pen, b = outline.ToTexels(control), c = outline.ToTexels(control2),
               d = outline.ToTexels(to);
    outline.AddCurve((b - a).Length() + (c - b).Length() + (d - c).Length(), d, [=](float t) {
      const Vec2 middle = Lerp(b, c, t);
      return Lerp(Lerp(Lerp(a, b, t), middle, t), Lerp(middle, Lerp(c, d, t), t), t);
    });
    return 0;
  }
};

// Returns the direction in which a segment crosses a horizontal line, or 0 if it doesn't. `x` is set to the
// position of the crossing. Only one end of a segment counts as part of it, so that corners aren't counted
// twice.
int GetCrossing(const Segment& segment, float height, float& x) {
  if ((segment.start.y <= height) == (segment.end.y <= height)) return 0;
  x = segment.start.x +
      (height - segment.start.y) / (segment.end.y - segment.start.y) * (segment.end.x - segment.start.x);
  return segment.end.y > segment.start.y ? 1 : -1;
}

bool IsInside(const std::vector<Segment>& segments, Vec2 point) {
  int windingNumber = 0;
  for (const Segment& segment : segments) {
    float crossingX = 0;
    const int direction = GetCrossing(segment, point.y, crossingX);
    const bool isRightOfPoint = crossingX > point.x;
    if (isRightOfPoint) windingNumber += direction;
  }
  return windingNumber != 0;
}

std::vector<Segment> FindEdges(const std::vector<Segment>& segments) {
  std::vector<Segment> edges;
  for (const Segment& segment : segments) {
    const Vec2 direction = segment.end - segment.start;
    const Vec2 offset = Vec2{-direction.y, direction.x} * (DistanceBesideEdge / direction.Length());
    const Vec2 middle = Lerp(segment.start, segment.end, 0.5f);
    const bool isEdge = IsInside(segments, middle + offset) != IsInside(segments, middle - offset);
    if (isEdge) edges.push_back(segment);
  }
  return edges;
}

float SquaredDistance(const Segment& segment, Vec2 point) {
  const Vec2 direction = segment.end - segment.start;
  const Vec2 toPoint = point - segment.start;
  const float fraction = (toPoint.x * direction.x + toPoint.y * direction.y) /
                         (direction.x * direction.x + direction.y * direction.y);
  const Vec2 difference = toPoint - direction * std::clamp(fraction, 0.0f, 1.0f);
  return difference.x * difference.x + difference.y * difference.y;
}

class FieldPainter {
 public:
  explicit FieldPainter(const std::vector<Segment>& segments) : _segments(segments) {
    base::Bounds bounds;
    for (const Segment& segment : segments) bounds.Add(segment.start);
    const auto& [low, high] = bounds;
    _field.left = static_cast<int>(std::floor(low.x)) - DistanceFieldSpread;
    _field.bottom = static_cast<int>(std::floor(low.y)) - DistanceFieldSpread;
    _field.width = static_cast<int>(std::ceil(high.x)) + DistanceFieldSpread - _field.left;
    _field.height = static_cast<int>(std::ceil(high.y)) + DistanceFieldSpread - _field.bottom;
  }

  DistanceField Paint() {
    constexpr float MaxSquaredDistance = DistanceFieldSpread * DistanceFieldSpread;
    _squaredDistances.assign(static_cast<std::size_t>(_field.width) * static_cast<std::size_t>(_field.height),
                             MaxSquaredDistance);
    for (const Segment& edge : FindEdges(_segments)) UpdateDistances(edge);
    _field.texels.resize(_squaredDistances.size());
    for (int row = 0; row < _field.height; ++row) WriteRow(row);
    return std::move(_field);
  }

 private:
  // Returns the centre of a texel. Row 0 is the top row.
  Vec2 TexelCentre(int column, int row) const {
    return {static_cast<float>(_field.left + column) + 0.5f,
            static_cast<float>(_field.bottom + _field.height - row) - 0.5f};
  }
  std::size_t Index(int column, int row) const {
    return static_cast<std::size_t>(row) * static_cast<std::size_t>(_field.width) +
           static_cast<std::size_t>(column);
  }

  void UpdateDistances(const Segment& edge) {
    const auto lowerBound = [](float a, float b) {
      return static_cast<int>(std::floor(std::min(a, b))) - DistanceFieldSpread;
    };
    const auto upperBound = [](float a, float b) {
      return static_cast<int>(std::ceil(std::max(a, b))) + DistanceFieldSpread;
    };
    const int top = _field.bottom + _field.height;
    for (int row = top - upperBound(edge.start.y, edge.end.y);
         row < top - lowerBound(edge.start.y, edge.end.y); ++row)
      for (int column = lowerBound(edge.start.x, edge.end.x); column < upperBound(edge.start.x, edge.end.x);
           ++column) {
        float& squaredDistance = _squaredDistances[Index(column - _field.left, row)];
        squaredDistance =
            std::min(squaredDistance, SquaredDistance(edge, TexelCentre(column - _field.left, row)));
      }
  }

  void WriteRow(int row) {
    _crossings.clear();
    for (const Segment& segment : _segments) {
      float x = 0;
      if (const int direction = GetCrossing(segment, TexelCentre(0, row).y, x))
        _crossings.emplace_back(x, direction);
    }
    std::sort(_crossings.begin(), _crossings.end());
    auto next = _crossings.begin();
    int winding = 0;
    for (int column = 0; column < _field.width; ++column) {
      for (; next != _crossings.end() && next->first < TexelCentre(column, row).x; ++next)
        winding += next->second;
      const float distance = std::sqrt(_squaredDistances[Index(column, row)]) * (winding != 0 ? 1.0f : -1.0f);
      _field.texels[Index(column, row)] = static_cast<std::uint8_t>(
          std::lround(DistanceFieldMiddle + distance * DistanceFieldSteps / DistanceFieldSpread));
    }
  }

  const std::vector<Segment>& _segments;
  DistanceField _field;
  std::vector<float> _squaredDistances;
  std::vector<std::pair<float, int>> _crossings;
};
}  // namespace

struct DistanceFieldMaker::Impl {
  FT_Library library = nullptr;
  FT_Face face = nullptr;

  ~Impl() {
    if (face) FT_Done_Face(face);
    if (library) FT_Done_FreeType(library);
  }
};

DistanceFieldMaker::DistanceFieldMaker(std::span<const std::uint8_t> font) : _impl(std::make_unique<Impl>()) {
  if (FT_Init_FreeType(&_impl->library) != 0) return;
  const auto size = static_cast<FT_Long>(font.size());
  if (FT_New_Memory_Face(_impl->library, font.data(), size, 0, &_impl->face) != 0) _impl->face = nullptr;
}

DistanceFieldMaker::~DistanceFieldMaker() = default;

bool DistanceFieldMaker::IsValid() const {
  return _impl->face && _impl->face->units_per_EM > 0;
}

DistanceField DistanceFieldMaker::Make(std::uint32_t glyph) {
  if (!IsValid() || FT_Load_Glyph(_impl->face, glyph, FT_LOAD_NO_SCALE) != 0) return {};
  const FT_GlyphSlot glyphSlot = _impl->face->glyph;
  if (glyphSlot->format != FT_GLYPH_FORMAT_OUTLINE) return {};
  Outline outline{.scale = static_cast<float>(TexelsPerEm) / static_cast<float>(_impl->face->units_per_EM)};
  const FT_Outline_Funcs outlineFunctions{Outline::Move, Outline::Line, Outline::Conic, Outline::Cubic, 0, 0};
  if (FT_Outline_Decompose(&glyphSlot->outline, &outlineFunctions, &outline) != 0 || outline.segments.empty())
    return {};
  return FieldPainter(outline.segments).Paint();
}

}  // namespace engine
