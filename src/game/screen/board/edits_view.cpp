#include "game/screen/board/edits_view.h"

#include "base/text.h"
#include "engine/scene/node.h"
#include "game/core/board/board_number_formatter.h"

namespace game {

namespace {
constexpr std::string_view InvisibleNote = "<#0000>0</color>";

bool HasDigit(int notes, int digit) {
  return (notes >> digit & 1) != 0;
}
}  // namespace

void CellEditConfig::Describe(engine::Fields& fields) {
  fields("fontSize", FontSize);
  fields("topPadding", TopPadding);
  fields("lineSpacing", LineSpacing);
  fields("charSpacing", CharSpacing);
}

void EditsView::Describe(engine::Fields& fields) {
  fields("text", _text);
}

void EditsView::Initialize(int digitCount, const CellEditConfig* noteStyle) {
  _digitCount = digitCount;
  _notesPerLine = static_cast<int>(std::ceil(std::sqrt(static_cast<float>(digitCount))));
  _visibleNotes = _highlightedNotes = 0;
  node().SetActive(false);
  constexpr float UsualNotesPerLine = 3;
  if (noteStyle)
    ApplyConfig(*noteStyle);
  else
    _text->SetSize(_text->FontSize() * UsualNotesPerLine / static_cast<float>(_notesPerLine));
}

void EditsView::ApplyConfig(const CellEditConfig& noteStyle) {
  _charSpacing = noteStyle.CharSpacing;
  _text->SetSize(noteStyle.FontSize);
  if (noteStyle.LineSpacing > 0) _text->SetSpacing(0, noteStyle.LineSpacing);
  base::Insets margins = _text->Margins();
  margins.top = noteStyle.TopPadding;
  _text->SetMargins(margins);
}

void EditsView::Change(int notes) {
  const int notesOfAllDigits = (2 << _digitCount) - 2;
  notes &= notesOfAllDigits;
  if (notes == _visibleNotes) return;
  _visibleNotes = notes;
  _needsUpdate = true;
  node().SetActive(notes != 0);
}

void EditsView::Highlight(int digit) {
  const bool changesVisibleNote = HasDigit(_visibleNotes, digit) && !HasDigit(_highlightedNotes, digit);
  if (changesVisibleNote) _needsUpdate = true;
  _highlightedNotes |= 1 << digit;
}

void EditsView::ClearHighlighting() {
  const bool hasHighlightedNotes = (_visibleNotes & _highlightedNotes) != 0;
  if (hasHighlightedNotes) _needsUpdate = true;
  _highlightedNotes = 0;
}

void EditsView::SetColours(base::Colour normalColour, base::Colour highlightColour) {
  _text->SetColour(normalColour);
  constexpr std::size_t HexLengthWithoutAlpha = 7;  // "#rrggbb"
  _highlightTag = "<b><" + highlightColour.ToHex().substr(0, HexLengthWithoutAlpha) + ">";
  _needsUpdate = true;
}

void EditsView::OnLateUpdate() {
  if (!_needsUpdate) return;
  _needsUpdate = false;
  Render();
}

void EditsView::Render() {
  constexpr std::size_t UsualTextLength = 256;
  const GridTags tags = GetGridTags();
  std::string noteGrid;
  noteGrid.reserve(UsualTextLength);
  noteGrid += tags.BeforeFirstNote;
  for (int digit = 1; digit <= _digitCount; ++digit) {
    const bool isVisible = HasDigit(_visibleNotes, digit);
    const bool isHighlighted = isVisible && HasDigit(_highlightedNotes, digit);
    const bool isFirstInLine = (digit - 1) % _notesPerLine == 0;
    if (digit == 2) noteGrid += tags.AfterFirstNote;
    if (digit > 1 && isFirstInLine) noteGrid.append("\n").append(tags.LineStart);
    if (isHighlighted) noteGrid += _highlightTag;
    noteGrid += isVisible ? BoardNumberFormatter::ToString(digit) : InvisibleNote;
    if (isHighlighted) noteGrid += "</color></b>";
  }
  _text->SetText(noteGrid);
}

EditsView::GridTags EditsView::GetGridTags() const {
  return {.BeforeFirstNote = base::Format("<mspace={0:0.##}>", _charSpacing)};
}

}  // namespace game
