#include "engine/text/text_mesh.h"

#include <algorithm>

namespace engine {

namespace {
// By how many ems a weight of 1 moves the outline of a glyph outwards. A weight of 0.06 is therefore about
// one step in a font family, such as from semibold to bold.
constexpr float EmsOfWeight = 0.13f;
constexpr float BoldWeight = 0.13f;

class MeshWriter {
 public:
  MeshWriter(Mesh& mesh, const TextLayout& text, const Font& font, const TextPlace& place)
      : _mesh(mesh), _text(text), _font(font), _place(place) {}

  void Write(std::span<const LaidLine> lines) {
    const float top = FirstBaseline(lines);
    _mesh.baseline = _place.space.y + top * _place.unit;
    _mesh.emSize = _place.settings.size * _place.unit;
    for (const LaidLine& line : lines) {
      const bool isLast = &line == &lines.back();
      WriteLine(line, top - line.baseline, isLast);
    }
    if (_place.alignY == AlignY::Midline) CentreVertically();
  }

 private:
  // These lengths are in font units, measured from the lower left corner of the available space.
  float Width() const { return _place.space.width / _place.unit; }
  float Height() const { return _place.space.height / _place.unit; }

  float FirstBaseline(std::span<const LaidLine> lines) const {
    const float ascent = lines.front().ascent;
    const float depth = lines.back().baseline;
    const float height = ascent + depth + lines.back().descent;
    switch (_place.alignY) {
      case AlignY::Top:
        return Height() - ascent;
      case AlignY::Bottom:
        return height - ascent;
      case AlignY::Baseline:
        return Height() / 2;
      case AlignY::Capline:
        return (Height() + depth - _font.CapHeight() * _place.settings.size) / 2;
      case AlignY::Middle:
      case AlignY::Midline:
        break;
    }
    return (Height() + height) / 2 - ascent;
  }

  void WriteLine(const LaidLine& line, float baseline, bool isLast) {
    const float left = Width() - line.width;
    float pen = _place.alignX == AlignX::Right                                         ? left
                : _place.alignX == AlignX::Center || _place.alignX == AlignX::Geometry ? left / 2
                                                                                       : 0;
    const auto first = static_cast<std::size_t>(line.first);
    const std::size_t end = first + static_cast<std::size_t>(line.visibleCount);
    const bool isSpread = _place.alignX == AlignX::Flush ||
                          (_place.alignX == AlignX::Justified && !isLast && !IsEndedByBreak(line));
    const float perBlank = isSpread ? left / static_cast<float>(std::max(1, CountBlanks(first, end))) : 0;
    const std::size_t firstVertex = _mesh.vertices.size();
    const float middle = _place.space.x + (pen + (isSpread ? Width() : line.width) / 2) * _place.unit;
    if (line.hasDots && _text.IsRightToLeft()) pen += WriteDots(pen, baseline);

    const std::vector<ShapedGlyph>& glyphs = _text.Glyphs();
    auto glyph =
        std::lower_bound(glyphs.begin(), glyphs.end(), first,
                         [](const ShapedGlyph& g, std::size_t character) { return g.cluster < character; });
    for (std::size_t i = first; i < end; ++i) {
      pen += _text.GapBefore(i);
      float at = pen + _text.StartIn(i, _place.settings);
      const CharacterStyle& style = _text.StyleOf(i);
      const float size = _text.SizeOf(i, _place.settings.size);
      for (; glyph != glyphs.end() && glyph->cluster == i; ++glyph) {
        WriteGlyph(*glyph, {at, baseline + style.raise}, size, style);
        at += glyph->advance * size;
      }
      pen += _text.AdvanceOf(i, _place.settings);
      if (_text.IsBlank(i)) pen += perBlank;
    }
    if (line.hasDots && !_text.IsRightToLeft()) WriteDots(pen, baseline);
    if (_place.isMirrored)
      for (std::size_t i = firstVertex; i < _mesh.vertices.size(); ++i)
        _mesh.vertices[i].position.x = 2 * middle - _mesh.vertices[i].position.x;
    if (_place.alignX == AlignX::Geometry) CentreHorizontally(firstVertex);
  }

  bool IsEndedByBreak(const LaidLine& line) const {
    return line.count > 0 &&
           _text.Tagged().characters[static_cast<std::size_t>(line.first + line.count - 1)] == '\n';
  }
  int CountBlanks(std::size_t first, std::size_t end) const {
    int count = 0;
    for (std::size_t i = first; i < end; ++i) count += _text.IsBlank(i) ? 1 : 0;
    return count;
  }

  // Draws "…" at the pen's position and returns its width.
  float WriteDots(float pen, float baseline) {
    constexpr char32_t Dots = U'…';
    std::vector<ShapedGlyph> glyphs;
    _font.Shape({&Dots, 1}, {}, glyphs);
    float width = 0;
    for (const ShapedGlyph& glyph : glyphs) {
      WriteGlyph(glyph, {pen, baseline}, _place.settings.size, {});
      width += glyph.advance * _place.settings.size;
    }
    return width;
  }

  void WriteGlyph(const ShapedGlyph& shaped, base::Vec2 pen, float size, const CharacterStyle& style) {
    Colour colour = _place.colour;
    if (style.hasColour) colour = style.colour.WithAlpha(colour.a);
    colour.a *= style.colour.a;
    if (colour.a <= 0) return;
    const Glyph& glyph = shaped.font->GetGlyph(shaped.glyph);
    if (glyph.plane.width <= 0) return;
    const base::Vec2 corner = pen + (shaped.offset + glyph.plane.Min()) * size;
    const base::Rect quad{_place.space.x + corner.x * _place.unit, _place.space.y + corner.y * _place.unit,
                          glyph.plane.width * size * _place.unit, glyph.plane.height * size * _place.unit};
    const std::size_t first = _mesh.vertices.size();
    _mesh.AddQuad(quad, glyph.texture, colour);
    const float weight = (_place.weight + (_place.isBold || style.isBold ? BoldWeight : 0)) * EmsOfWeight;
    for (std::size_t i = first; i < _mesh.vertices.size(); ++i) _mesh.vertices[i].weight = weight;
  }

  base::Vec2 MiddleFrom(std::size_t firstVertex) const {
    base::Bounds bounds;
    for (std::size_t i = firstVertex; i < _mesh.vertices.size(); ++i) bounds.Add(_mesh.vertices[i].position);
    return (bounds.low + bounds.high) / 2;
  }

  void CentreHorizontally(std::size_t firstVertex) {
    const float shift = _place.space.Center().x - MiddleFrom(firstVertex).x;
    for (std::size_t i = firstVertex; i < _mesh.vertices.size(); ++i) _mesh.vertices[i].position.x += shift;
  }

  void CentreVertically() {
    const float shift = _place.space.Center().y - MiddleFrom(0).y;
    for (Vertex& vertex : _mesh.vertices) vertex.position.y += shift;
  }

  Mesh& _mesh;
  const TextLayout& _text;
  const Font& _font;
  const TextPlace& _place;
};
}  // namespace

void BuildTextMesh(Mesh& mesh, const TextLayout& text, std::span<const LaidLine> lines, const Font& font,
                   const TextPlace& place) {
  mesh.hasGlyphs = true;
  mesh.isMirrored = place.isMirrored;
  if (!lines.empty()) MeshWriter(mesh, text, font, place).Write(lines);
}

}  // namespace engine
