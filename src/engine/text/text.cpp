#include "engine/text/text.h"

#include <algorithm>

#include "base/enum_names.h"
#include "engine/canvas/canvas.h"
#include "engine/content/assets.h"
#include "engine/draw/renderer.h"
#include "engine/text/fonts.h"
#include "engine/text/text_layout.h"
#include "engine/text/text_mesh.h"

namespace engine {

namespace {
constexpr float WorldUnit = 0.1f;  // length of a font unit outside a canvas
constexpr float SizeStep = 0.05f;  // accuracy of automatic sizes
constexpr char32_t Dots = U'…';

// Layouts set the horizontal and the vertical alignment in one field, such as "center middle".
enum class Place {};
constexpr std::array Columns{"left", "center", "right", "justified", "flush", "geometry"};
constexpr std::array Rows{"top", "middle", "bottom", "baseline", "midline", "capline"};
constexpr auto PlaceNames = [] {
  std::array<std::array<char, 20>, Columns.size() * Rows.size()> names{};
  for (std::size_t i = 0; i < names.size(); ++i) {
    std::size_t length = 0;
    for (const char* c = Columns[i % Columns.size()]; *c; ++c) names[i][length++] = *c;
    names[i][length++] = ' ';
    for (const char* c = Rows[i / Columns.size()]; *c; ++c) names[i][length++] = *c;
  }
  return names;
}();
auto NamesOf(Place) {
  std::array<std::pair<Place, std::string_view>, PlaceNames.size()> list{};
  for (std::size_t i = 0; i < list.size(); ++i) {
    const auto& name = PlaceNames[i];
    list[i] = {static_cast<Place>(i), std::string_view(name.begin(), std::ranges::find(name, '\0'))};
  }
  return list;
}
}  // namespace

constexpr auto NamesOf(Overflow) {
  return base::EnumNames<Overflow>(
      {{Overflow::Show, "show"}, {Overflow::Cut, "cut"}, {Overflow::Ellipsis, "ellipsis"}});
}

// The cached results of the layout, and the values for which they were calculated.
struct Text::Layout {
  TextLayout text;
  base::Ref<const Font> font;  // null if the font is missing or its package was closed
  std::uint32_t fontChanges = 0;
  bool isShaped = false;
  bool isBroken = false;
  base::Vec2 space;  // the available space, in font units
  float size = 0;
  bool isCut = false;
  std::vector<LaidLine> lines;
  std::vector<TextLine> publicLines;
  std::vector<LaidLine> tried;  // temporary lines, for measuring the text with other widths and sizes

  LineSettings Settings(const Text& owner, float width, float atSize) const {
    LineSettings settings{
        .size = atSize, .letterSpacing = owner._letterSpacing, .lineSpacing = owner._lineSpacing};
    if (owner._wraps) settings.width = width;
    return settings;
  }
  base::Vec2 Measure(const Text& owner, float width, float atSize) {
    if (text.Tagged().characters.empty()) return {};
    text.AddLineBreaks(Settings(owner, width, atSize), tried);
    return {TextLayout::WidthOf(tried), TextLayout::HeightOf(tried)};
  }
  bool Fits(const Text& owner, float atSize) {
    const base::Vec2 needed = Measure(owner, space.x, atSize);
    const bool breaksWords =
        std::any_of(tried.begin(), tried.end(), [](const LaidLine& l) { return l.isBrokenInWord; });
    // Ignore the empty space above the capital letters of the first line, which may extend beyond the node.
    const float blank = (font->Ascent() - font->CapHeight()) * atSize;
    return !breaksWords && needed.x <= space.x + 0.01f && needed.y - blank <= space.y + 0.01f;
  }
  float FindSize(const Text& owner);
  void EvenOut(const Text& owner);
  void Cut(const Text& owner);
};

// Returns the largest automatic size at which the text fits, or the smallest one if it doesn't fit at any
// size. If automatic sizes are disabled, returns the normal size.
float Text::Layout::FindSize(const Text& owner) {
  float low = owner._autoSize.x;
  float high = owner._autoSize.y;
  if (high <= 0) return owner._size;
  if (Fits(owner, high)) return high;
  while (high - low > SizeStep) {
    const float middle = (low + high) / 2;
    (Fits(owner, middle) ? low : high) = middle;
  }
  return low;
}

// Makes the lines as equal in length as possible without adding a line. Otherwise, a centred text could end
// with a single word on its own line, which would look like a mistake.
void Text::Layout::EvenOut(const Text& owner) {
  const auto written = std::ranges::count(text.Tagged().characters, U'\n');
  if (std::ssize(lines) < written + 2) return;  // no line was wrapped
  const auto breaksWord = [](const LaidLine& line) { return line.isBrokenInWord; };
  if (std::ranges::any_of(lines, breaksWord)) return;
  float wide = TextLayout::WidthOf(lines);
  float narrow = wide / 2;
  while (wide - narrow > 1) {
    const float middle = (narrow + wide) / 2;
    text.AddLineBreaks(Settings(owner, middle, size), tried);
    const bool isAsGood = tried.size() == lines.size() && std::ranges::none_of(tried, breaksWord);
    if (isAsGood) lines = tried;
    (isAsGood ? wide : narrow) = middle;
  }
}

// Removes the lines that are below the available space, and shortens lines that are too wide.
void Text::Layout::Cut(const Text& owner) {
  const auto isBelow = [&](const LaidLine& line) {
    return lines.front().ascent + line.baseline + line.descent > space.y + 0.01f;
  };
  while (lines.size() > 1 && isBelow(lines.back())) {
    lines.pop_back();
    isCut = true;
  }
  const LineSettings settings = Settings(owner, space.x, size);
  float dots = 0;
  if (owner._overflow == Overflow::Ellipsis) {
    std::vector<ShapedGlyph> glyphs;
    font->Shape(std::u32string_view(&Dots, 1), {}, glyphs);
    for (const ShapedGlyph& glyph : glyphs) dots += glyph.advance * size;
  }
  for (LaidLine& line : lines) {
    const bool isLastOfMany = isCut && &line == &lines.back();
    if (line.width <= space.x + 0.01f && !isLastOfMany) continue;
    while (line.visibleCount > 0 && line.width + dots > space.x) {
      const int last = text.IsRightToLeft() ? line.first++ : line.first + line.visibleCount - 1;
      --line.visibleCount;
      const auto dropped = static_cast<std::size_t>(last);
      line.width -= text.AdvanceOf(dropped, settings) + text.GapBefore(dropped);
    }
    line.hasDots = dots > 0;
    line.width += dots;
    isCut = true;
  }
}

Text::Text() : _layout(std::make_unique<Layout>()) {}
Text::~Text() = default;

void Text::Describe(Fields& fields) {
  Graphic::Describe(fields);
  fields("text", _text);
  fields("font", _font);
  fields("size", _size);
  fields("autoSize", _autoSize);
  auto place = static_cast<Place>(static_cast<std::size_t>(_alignY) * Columns.size() +
                                  static_cast<std::size_t>(_alignX));
  fields("align", place);
  _alignX = static_cast<AlignX>(static_cast<std::size_t>(place) % Columns.size());
  _alignY = static_cast<AlignY>(static_cast<std::size_t>(place) / Columns.size());
  fields("wrap", _wraps);
  fields("overflow", _overflow);
  fields("bold", _isBold);
  fields("margins", _margins);
  fields("letterSpacing", _letterSpacing);
  fields("lineSpacing", _lineSpacing);
  fields("tabular", _isTabular);
  fields("visible", _isVisible);
}

void Text::OnFieldsChanged() {
  MarkText(true);
}

void Text::OnParentChanged() {
  MarkText(false);
}

void Text::MarkText(bool isShapeOld) {
  if (isShapeOld) _layout->isShaped = false;
  _layout->isBroken = false;
  MarkMesh();
  node().MarkLayout();
}

void Text::SetText(std::string_view text) {
  if (text == _text) return;
  _text.assign(text);
  MarkText(true);
}

void Text::SetFont(std::string font) {
  if (font == _font.Name() && !_givenFont) return;
  _font.SetName(std::move(font));
  _givenFont = nullptr;
  MarkText(true);
}

void Text::SetFont(Font* font) {
  if (_givenFont == font) return;
  _givenFont = font;
  MarkText(true);
}

void Text::SetSize(float size) {
  if (size == _size) return;
  _size = size;
  MarkText(false);
}

void Text::SetAutoSize(float smallest, float largest) {
  if (_autoSize == base::Vec2{smallest, largest}) return;
  _autoSize = {smallest, largest};
  MarkText(false);
}

void Text::SetBold(bool isBold) {
  _isBold = isBold;
  MarkMesh();
}

void Text::SetAlign(AlignX x, AlignY y) {
  _alignX = x;
  _alignY = y;
  MarkText(false);
}

void Text::SetWrapping(bool wraps) {
  if (wraps == _wraps) return;
  _wraps = wraps;
  MarkText(false);
}

void Text::SetOverflow(Overflow overflow) {
  if (overflow == _overflow) return;
  _overflow = overflow;
  MarkText(false);
}

void Text::SetMargins(base::Insets margins) {
  if (margins == _margins) return;
  _margins = margins;
  MarkText(false);
}

void Text::SetSpacing(float letters, float lines) {
  if (letters == _letterSpacing && lines == _lineSpacing) return;
  const bool changesLigatures = (letters == 0) != (_letterSpacing == 0);
  _letterSpacing = letters;
  _lineSpacing = lines;
  MarkText(changesLigatures);
}

void Text::SetVisible(bool isVisible) {
  if (isVisible == _isVisible) return;
  _isVisible = isVisible;
  node().MarkDrawing();
}

bool Text::DrawsSomething() const {
  return _isVisible && !_text.empty() && _colour.a > 0;
}

bool Text::IsMeshOld() const {
  return _layout->fontChanges != *engine().GetRenderer().GetFonts().changes;
}

float Text::Unit() const {
  return IsOnCanvas(node()) ? 1 : WorldUnit;
}

Text::Layout& Text::Shaped() const {
  Layout& layout = *_layout;
  const Font* font = _givenFont ? _givenFont.Get() : _font.Get();
  Fonts& fonts = engine().GetRenderer().GetFonts();
  if (layout.isShaped && font == layout.font && layout.fontChanges == *fonts.changes) return layout;
  layout.font = font;
  layout.fontChanges = *fonts.changes;
  layout.isShaped = true;
  layout.isBroken = false;
  if (font) layout.text.Shape(_text, *font, fonts, _isTabular, _letterSpacing == 0);
  return layout;
}

Text::Layout& Text::GetLayout() const {
  Layout& layout = Shaped();
  const float unit = Unit();
  const base::Vec2 rect = node().Size();
  const base::Vec2 space =
      base::Vec2{rect.x - _margins.left - _margins.right, rect.y - _margins.top - _margins.bottom} / unit;
  if (layout.isBroken && space == layout.space) return layout;
  layout.space = space;
  layout.isBroken = true;
  layout.isCut = false;
  layout.lines.clear();
  layout.publicLines.clear();
  layout.size = _size;
  if (!layout.font || layout.text.Tagged().characters.empty()) return layout;
  layout.size = layout.FindSize(*this);
  layout.text.AddLineBreaks(layout.Settings(*this, space.x, layout.size), layout.lines);
  const bool isInMiddle = _alignX == AlignX::Center || _alignX == AlignX::Geometry;
  if (isInMiddle && (_overflow == Overflow::Show || TextLayout::HeightOf(layout.lines) <= space.y))
    layout.EvenOut(*this);
  for (std::size_t i = 0; i < layout.lines.size(); ++i) {
    const LaidLine& line = layout.lines[i];
    const bool isLast = i + 1 == layout.lines.size();
    const float height = isLast ? line.ascent + line.descent : layout.lines[i + 1].baseline - line.baseline;
    layout.publicLines.push_back({line.first, line.count, height * unit, line.width * unit});
  }
  if (_overflow != Overflow::Show) layout.Cut(*this);
  return layout;
}

void Text::BuildMesh(Mesh& mesh) {
  const Layout& layout = GetLayout();
  if (!layout.font) return;
  const base::Rect rect = node().LocalRect();
  TextPlace place{
      .space = {rect.x + _margins.left, rect.y + _margins.bottom, rect.width - _margins.left - _margins.right,
                rect.height - _margins.top - _margins.bottom},
      .unit = Unit(),
      .settings = layout.Settings(*this, layout.space.x, layout.size),
      .alignX = _alignX,
      .alignY = _alignY,
      .colour = GetColour(),
      .isBold = _isBold,
      .isMirrored = node().World().Determinant() < 0};
  if (const Material* material = GetMaterial().get()) {
    place.weight = material->Get("weight");
    place.colour = place.colour * material->GetColour("_FaceColor");
  }
  BuildTextMesh(mesh, layout.text, layout.lines, *layout.font, place);
}

float Text::FontSize() const {
  return _autoSize.y > 0 ? GetLayout().size : _size;
}

const std::vector<TextLine>& Text::Lines() const {
  return GetLayout().publicLines;
}

bool Text::Fits() const {
  Layout& layout = GetLayout();
  return !layout.font || layout.text.Tagged().characters.empty() || layout.Fits(*this, layout.size);
}

bool Text::IsCut() const {
  return GetLayout().isCut;
}

float Text::PreferredWidth() const {
  Layout& layout = Shaped();
  const float size = _autoSize.y > 0 ? _autoSize.y : _size;
  const float width = layout.font ? layout.Measure(*this, std::numeric_limits<float>::max(), size).x : 0;
  return width * Unit() + _margins.left + _margins.right;
}

float Text::PreferredHeight() const {
  return PreferredHeight(node().Size().x);
}

float Text::PreferredHeight(float width) const {
  Layout& layout = Shaped();
  const float unit = Unit();
  const float size = _autoSize.y > 0 ? _autoSize.y : _size;
  const float inner = (width - _margins.left - _margins.right) / unit;
  const float height = layout.font ? layout.Measure(*this, inner, size).y : 0;
  return height * unit + _margins.top + _margins.bottom;
}

RequestedSize Text::Ask(Axis axis) {
  return {.preferred = axis == Axis::Horizontal ? PreferredWidth() : PreferredHeight()};
}

}  // namespace engine
