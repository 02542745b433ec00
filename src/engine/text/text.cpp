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
constexpr float UnitOutsideCanvas = 0.1f;  // length of a font unit outside a canvas
constexpr float AutoSizeAccuracy = 0.05f;  // accuracy of automatic sizes
constexpr float SizeTolerance = 0.01f;     // text may exceed the available space by this much
constexpr char32_t EllipsisCharacter = U'…';

// Layouts set the horizontal and the vertical alignment in one field, such as "center middle".
enum class Alignment {};
constexpr std::array HorizontalNames{"left", "center", "right", "justified", "flush", "geometry"};
constexpr std::array VerticalNames{"top", "middle", "bottom", "baseline", "midline", "capline"};
constexpr auto AlignmentNames = [] {
  std::array<std::array<char, 20>, HorizontalNames.size() * VerticalNames.size()> names{};
  for (std::size_t i = 0; i < names.size(); ++i) {
    std::size_t length = 0;
    for (const char* c = HorizontalNames[i % HorizontalNames.size()]; *c; ++c) names[i][length++] = *c;
    names[i][length++] = ' ';
    for (const char* c = VerticalNames[i / HorizontalNames.size()]; *c; ++c) names[i][length++] = *c;
  }
  return names;
}();
auto NamesOf(Alignment) {
  std::array<std::pair<Alignment, std::string_view>, AlignmentNames.size()> list{};
  for (std::size_t i = 0; i < list.size(); ++i) {
    const auto& name = AlignmentNames[i];
    list[i] = {static_cast<Alignment>(i), std::string_view(name.begin(), std::ranges::find(name, '\0'))};
  }
  return list;
}

void DescribeAlignments(Fields& fields, AlignX& alignX, AlignY& alignY) {
  constexpr std::size_t Columns = HorizontalNames.size();
  auto alignment =
      static_cast<Alignment>(static_cast<std::size_t>(alignY) * Columns + static_cast<std::size_t>(alignX));
  fields("align", alignment);
  alignX = static_cast<AlignX>(static_cast<std::size_t>(alignment) % Columns);
  alignY = static_cast<AlignY>(static_cast<std::size_t>(alignment) / Columns);
}
}  // namespace

constexpr auto NamesOf(Overflow) {
  return base::EnumNames<Overflow>(
      {{Overflow::Show, "show"}, {Overflow::Cut, "cut"}, {Overflow::Ellipsis, "ellipsis"}});
}

// The cached results of the layout, and the values for which they were calculated.
struct Text::Layout {
  TextLayout text;
  base::Ref<const Font> font;  // null if the font is missing or its package has been closed
  std::uint32_t fontChanges = 0;
  bool isShaped = false;
  bool areLinesUpToDate = false;  // with the text and its style
  base::Vec2 availableSize;       // the available space, in font units
  float size = 0;
  bool isCut = false;
  std::vector<LayoutLine> lines;           // in font units
  std::vector<TextLine> linesInNodeUnits;  // including lines that are cut off
  std::vector<LayoutLine> trialLines;      // temporary, for measuring other widths and font sizes

  LineSettings MakeLineSettings(const Text& owner, float width, float fontSize) const {
    LineSettings settings{
        .size = fontSize, .letterSpacing = owner._letterSpacing, .lineSpacing = owner._lineSpacing};
    if (owner._wraps) settings.width = width;
    return settings;
  }
  base::Vec2 Measure(const Text& owner, float width, float fontSize) {
    if (text.Tagged().characters.empty()) return {};
    text.AddLineBreaks(MakeLineSettings(owner, width, fontSize), trialLines);
    return {TextLayout::WidthOf(trialLines), TextLayout::HeightOf(trialLines)};
  }
  bool Fits(const Text& owner, float fontSize) {
    const base::Vec2 textSize = Measure(owner, availableSize.x, fontSize);
    const bool breaksWords = std::any_of(trialLines.begin(), trialLines.end(),
                                         [](const LayoutLine& line) { return line.isBrokenInWord; });
    // Ignore the empty space above the capital letters of the first line, which may extend beyond the node.
    const float emptyHeight = (font->Ascent() - font->CapHeight()) * fontSize;
    return !breaksWords && textSize.x <= availableSize.x + SizeTolerance &&
           textSize.y - emptyHeight <= availableSize.y + SizeTolerance;
  }
  void Update(const Text& owner, base::Vec2 newAvailableSize);
  void ConvertLinesToNodeUnits(float fontUnitLength);
  float FindSize(const Text& owner);
  void BalanceLines(const Text& owner);
  float EllipsisWidth() const;
  void ShortenLine(LayoutLine& line, const LineSettings& settings, float ellipsisWidth) const;
  void CutOverflow(const Text& owner);
};

// Breaks the text into lines again, for example because the size of the node has changed.
void Text::Layout::Update(const Text& owner, base::Vec2 newAvailableSize) {
  availableSize = newAvailableSize;
  areLinesUpToDate = true;
  isCut = false;
  lines.clear();
  linesInNodeUnits.clear();
  size = owner._size;
  if (!font || text.Tagged().characters.empty()) return;
  size = FindSize(owner);
  text.AddLineBreaks(MakeLineSettings(owner, availableSize.x, size), lines);
  const bool isCentred = owner._alignX == AlignX::Center || owner._alignX == AlignX::Geometry;
  const bool showsAllLines =
      owner._overflow == Overflow::Show || TextLayout::HeightOf(lines) <= availableSize.y;
  if (isCentred && showsAllLines) BalanceLines(owner);
  ConvertLinesToNodeUnits(owner.FontUnitLength());
  if (owner._overflow != Overflow::Show) CutOverflow(owner);
}

void Text::Layout::ConvertLinesToNodeUnits(float fontUnitLength) {
  for (std::size_t i = 0; i < lines.size(); ++i) {
    const LayoutLine& line = lines[i];
    const bool isLast = i + 1 == lines.size();
    const float height = isLast ? line.ascent + line.descent : lines[i + 1].baseline - line.baseline;
    linesInNodeUnits.push_back({.first = line.first,
                                .count = line.count,
                                .height = height * fontUnitLength,
                                .width = line.width * fontUnitLength});
  }
}

// Returns the largest automatic size at which the text fits, or the smallest one if it never fits. If
// automatic sizes are disabled, returns the normal size.
float Text::Layout::FindSize(const Text& owner) {
  float fittingSize = owner._autoSize.x;
  float tooLargeSize = owner._autoSize.y;
  const bool hasAutomaticSize = tooLargeSize > 0;
  if (!hasAutomaticSize) return owner._size;
  if (Fits(owner, tooLargeSize)) return tooLargeSize;
  while (tooLargeSize - fittingSize > AutoSizeAccuracy) {
    const float middle = (fittingSize + tooLargeSize) / 2;
    if (Fits(owner, middle))
      fittingSize = middle;
    else
      tooLargeSize = middle;
  }
  return fittingSize;
}

// Makes the lines of centred text as equal in length as possible, without adding a line. Otherwise, the last
// line could consist of a single word, which would look like a mistake.
void Text::Layout::BalanceLines(const Text& owner) {
  const auto writtenBreaks = std::ranges::count(text.Tagged().characters, U'\n');
  const bool hasWrappedLine = std::ssize(lines) >= writtenBreaks + 2;
  if (!hasWrappedLine) return;
  const auto breaksWord = [](const LayoutLine& line) { return line.isBrokenInWord; };
  if (std::ranges::any_of(lines, breaksWord)) return;
  float sufficientWidth = TextLayout::WidthOf(lines);
  float tooSmallWidth = sufficientWidth / 2;
  while (sufficientWidth - tooSmallWidth > 1) {
    const float middle = (tooSmallWidth + sufficientWidth) / 2;
    text.AddLineBreaks(MakeLineSettings(owner, middle, size), trialLines);
    const bool isAsGood = trialLines.size() == lines.size() && std::ranges::none_of(trialLines, breaksWord);
    if (isAsGood) {
      lines = trialLines;
      sufficientWidth = middle;
    } else {
      tooSmallWidth = middle;
    }
  }
}

float Text::Layout::EllipsisWidth() const {
  std::vector<ShapedGlyph> glyphs;
  font->Shape(std::u32string_view(&EllipsisCharacter, 1), {}, glyphs);
  float width = 0;
  for (const ShapedGlyph& glyph : glyphs) width += glyph.advance * size;
  return width;
}

// Removes characters until the line and the ellipsis fit into the available width.
void Text::Layout::ShortenLine(LayoutLine& line, const LineSettings& settings, float ellipsisWidth) const {
  while (line.visibleCount > 0 && line.width + ellipsisWidth > availableSize.x) {
    const bool removesFirst = text.IsRightToLeft();
    const auto removedCharacter =
        static_cast<std::size_t>(removesFirst ? line.first : line.first + line.visibleCount - 1);
    if (removesFirst) ++line.first;
    --line.visibleCount;
    line.width -= text.AdvanceOf(removedCharacter, settings) + text.GapBefore(removedCharacter);
  }
  line.hasEllipsis = ellipsisWidth > 0;
  line.width += ellipsisWidth;
}

// Removes the lines that are below the available space, and shortens lines that are too wide.
void Text::Layout::CutOverflow(const Text& owner) {
  const auto isBelow = [&](const LayoutLine& line) {
    return lines.front().ascent + line.baseline + line.descent > availableSize.y + SizeTolerance;
  };
  while (lines.size() > 1 && isBelow(lines.back())) {
    lines.pop_back();
    isCut = true;
  }
  const LineSettings settings = MakeLineSettings(owner, availableSize.x, size);
  const float ellipsisWidth = owner._overflow == Overflow::Ellipsis ? EllipsisWidth() : 0;
  for (LayoutLine& line : lines) {
    const bool isTooWide = line.width > availableSize.x + SizeTolerance;
    const bool precedesRemovedLines = isCut && &line == &lines.back();
    if (!isTooWide && !precedesRemovedLines) continue;
    ShortenLine(line, settings, ellipsisWidth);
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
  DescribeAlignments(fields, _alignX, _alignY);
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
  InvalidateGlyphs();
}

void Text::OnParentChanged() {
  InvalidateLines();
}

void Text::InvalidateGlyphs() {
  _layout->isShaped = false;
  InvalidateLines();
}
void Text::InvalidateLines() {
  _layout->areLinesUpToDate = false;
  InvalidateMesh();
  node().RequestLayout();
}

void Text::SetText(std::string_view text) {
  if (text == _text) return;
  _text.assign(text);
  InvalidateGlyphs();
}

void Text::SetFont(std::string font) {
  if (font == _font.Name() && !_fontOverride) return;
  _font.SetName(std::move(font));
  _fontOverride = nullptr;
  InvalidateGlyphs();
}

void Text::SetFont(Font* font) {
  if (_fontOverride == font) return;
  _fontOverride = font;
  InvalidateGlyphs();
}

void Text::SetSize(float size) {
  if (size == _size) return;
  _size = size;
  InvalidateLines();
}

void Text::SetAutoSize(float smallest, float largest) {
  if (_autoSize == base::Vec2{smallest, largest}) return;
  _autoSize = {smallest, largest};
  InvalidateLines();
}

void Text::SetBold(bool isBold) {
  _isBold = isBold;
  InvalidateMesh();
}

void Text::SetAlign(AlignX x, AlignY y) {
  _alignX = x;
  _alignY = y;
  InvalidateLines();
}

void Text::SetWrapping(bool wraps) {
  if (wraps == _wraps) return;
  _wraps = wraps;
  InvalidateLines();
}

void Text::SetOverflow(Overflow overflow) {
  if (overflow == _overflow) return;
  _overflow = overflow;
  InvalidateLines();
}

void Text::SetMargins(base::Insets margins) {
  if (margins == _margins) return;
  _margins = margins;
  InvalidateLines();
}

void Text::SetSpacing(float letters, float lines) {
  if (letters == _letterSpacing && lines == _lineSpacing) return;
  const bool hadLigatures = _letterSpacing == 0;
  const bool hasLigatures = letters == 0;
  _letterSpacing = letters;
  _lineSpacing = lines;
  if (hadLigatures != hasLigatures)
    InvalidateGlyphs();
  else
    InvalidateLines();
}

void Text::SetVisible(bool isVisible) {
  if (isVisible == _isVisible) return;
  _isVisible = isVisible;
  node().RequestRedraw();
}

bool Text::DrawsSomething() const {
  return _isVisible && !_text.empty() && _colour.a > 0;
}

bool Text::IsMeshOutdated() const {
  return _layout->fontChanges != *engine().GetRenderer().GetFonts().changes;
}

float Text::FontUnitLength() const {
  return IsOnCanvas(node()) ? 1 : UnitOutsideCanvas;
}

Text::Layout& Text::GetShapedLayout() const {
  Layout& layout = *_layout;
  const Font* font = _fontOverride ? _fontOverride.Get() : _font.Get();
  Fonts& fonts = engine().GetRenderer().GetFonts();
  const bool isUpToDate = layout.isShaped && font == layout.font && layout.fontChanges == *fonts.changes;
  if (isUpToDate) return layout;
  layout.font = font;
  layout.fontChanges = *fonts.changes;
  layout.isShaped = true;
  layout.areLinesUpToDate = false;
  const ShapeOptions options{.hasTabularDigits = _isTabular, .hasLigatures = _letterSpacing == 0};
  if (font) layout.text.Shape(_text, *font, fonts, options);
  return layout;
}

Text::Layout& Text::GetLayout() const {
  Layout& layout = GetShapedLayout();
  const base::Vec2 nodeSize = node().Size();
  const base::Vec2 innerSize{nodeSize.x - _margins.left - _margins.right,
                             nodeSize.y - _margins.top - _margins.bottom};
  const base::Vec2 availableSize = innerSize / FontUnitLength();
  const bool isUpToDate = layout.areLinesUpToDate && availableSize == layout.availableSize;
  if (!isUpToDate) layout.Update(*this, availableSize);
  return layout;
}

void Text::BuildMesh(Mesh& mesh) {
  const Layout& layout = GetLayout();
  if (!layout.font) return;
  const base::Rect rect = node().LocalRect();
  TextPlacement placement{
      .space = {rect.x + _margins.left, rect.y + _margins.bottom, rect.width - _margins.left - _margins.right,
                rect.height - _margins.top - _margins.bottom},
      .unit = FontUnitLength(),
      .settings = layout.MakeLineSettings(*this, layout.availableSize.x, layout.size),
      .alignX = _alignX,
      .alignY = _alignY,
      .colour = GetColour(),
      .isBold = _isBold,
      .isMirrored = node().WorldTransform().Determinant() < 0};
  if (const Material* material = GetMaterial().get()) {
    placement.weight = material->Get("weight");
    placement.colour = placement.colour * material->GetColour("_FaceColor");
  }
  BuildTextMesh(mesh, layout.text, layout.lines, *layout.font, placement);
}

float Text::FontSize() const {
  return _autoSize.y > 0 ? GetLayout().size : _size;
}

const std::vector<TextLine>& Text::Lines() const {
  return GetLayout().linesInNodeUnits;
}

bool Text::Fits() const {
  Layout& layout = GetLayout();
  return !layout.font || layout.text.Tagged().characters.empty() || layout.Fits(*this, layout.size);
}

bool Text::IsCut() const {
  return GetLayout().isCut;
}

float Text::PreferredWidth() const {
  Layout& layout = GetShapedLayout();
  const float size = _autoSize.y > 0 ? _autoSize.y : _size;
  const float width = layout.font ? layout.Measure(*this, std::numeric_limits<float>::max(), size).x : 0;
  return width * FontUnitLength() + _margins.left + _margins.right;
}

float Text::PreferredHeight() const {
  return PreferredHeight(node().Size().x);
}

float Text::PreferredHeight(float width) const {
  Layout& layout = GetShapedLayout();
  const float unit = FontUnitLength();
  const float size = _autoSize.y > 0 ? _autoSize.y : _size;
  const float inner = (width - _margins.left - _margins.right) / unit;
  const float height = layout.font ? layout.Measure(*this, inner, size).y : 0;
  return height * unit + _margins.top + _margins.bottom;
}

RequestedSize Text::GetRequestedSize(Axis axis) {
  return {.preferred = axis == Axis::Horizontal ? PreferredWidth() : PreferredHeight()};
}

}  // namespace engine
