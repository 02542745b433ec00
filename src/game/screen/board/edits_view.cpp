#include "game/screen/board/edits_view.h"

#include "base/text.h"
#include "engine/scene/node.h"
#include "game/core/board/board_number_formatter.h"

namespace game {

namespace {
constexpr std::string_view InvisibleNote = "<#0000>0</color>";
constexpr float KillerCharSpacing = 2.6f;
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

void EditsView::Initialize(int maxValue, const CellEditConfig* config) {
  _maxValue = maxValue;
  _notesPerLine = static_cast<int>(std::ceil(std::sqrt(static_cast<float>(maxValue))));
  _visibleNotes = _highlightedNotes = 0;
  _tagsBeforeNotes.clear();
  node().SetActive(false);
  if (!config) return _text->SetSize(_text->FontSize() * 3 / static_cast<float>(_notesPerLine));
  _charSpacing = config->CharSpacing;
  _text->SetSize(config->FontSize);
  if (config->LineSpacing > 0) _text->SetSpacing(0, config->LineSpacing);
  base::Insets margins = _text->Margins();
  margins.top = config->TopPadding;
  _text->SetMargins(margins);
}

void EditsView::Change(int notes) {
  notes &= (2 << _maxValue) - 2;
  if (notes == _visibleNotes) return;
  _visibleNotes = notes;
  _needsUpdate = true;
  node().SetActive(notes != 0);
}

void EditsView::Highlight(int digit) {
  const int noteMask = 1 << digit;
  const bool changesVisibleNote = (_visibleNotes & ~_highlightedNotes & noteMask) != 0;
  if (changesVisibleNote) _needsUpdate = true;
  _highlightedNotes |= noteMask;
}

void EditsView::ClearHighlighting() {
  if (_visibleNotes & _highlightedNotes) _needsUpdate = true;
  _highlightedNotes = 0;
}

void EditsView::SetColours(base::Colour normalColour, base::Colour highlightColour) {
  _text->SetColour(normalColour);
  _highlightTag = "<b><" + highlightColour.ToHex().substr(0, 7) + ">";
  _needsUpdate = true;
}

void EditsView::OnLateUpdate() {
  if (!_needsUpdate) return;
  _needsUpdate = false;
  Render();
}

void EditsView::Render() {
  if (_tagsBeforeNotes.empty()) {
    _tagsBeforeNotes.resize(static_cast<std::size_t>(_maxValue));
    WriteTagsBeforeNotes(_tagsBeforeNotes);
  }
  std::string text;
  text.reserve(256);
  for (int digit = 1; digit <= _maxValue; ++digit) {
    text += _tagsBeforeNotes[static_cast<std::size_t>(digit - 1)];
    const bool isHighlighted = _highlightedNotes >> digit & 1;
    if (!(_visibleNotes >> digit & 1)) {
      text += InvisibleNote;
      continue;
    }
    if (isHighlighted) text += _highlightTag;
    text += BoardNumberFormatter::ToString(digit);
    if (isHighlighted) text += "</color></b>";
  }
  _text->SetText(text);
}

void EditsView::AddLineBreaks(std::vector<std::string>& tagsBeforeNotes, std::string_view lineStart) const {
  for (std::size_t i = static_cast<std::size_t>(_notesPerLine); i < tagsBeforeNotes.size();
       i += static_cast<std::size_t>(_notesPerLine))
    tagsBeforeNotes[i].append("\n").append(lineStart);
}

void EditsView::WriteTagsBeforeNotes(std::vector<std::string>& tagsBeforeNotes) const {
  tagsBeforeNotes[0] = base::Format("<mspace={0:0.##}>", _charSpacing);
  AddLineBreaks(tagsBeforeNotes, "");
}

void KillerEditView::WriteTagsBeforeNotes(std::vector<std::string>& tagsBeforeNotes) const {
  tagsBeforeNotes[0] = base::Format("<line-height=85%><mspace={0:0.##}>", KillerCharSpacing);
  AddLineBreaks(tagsBeforeNotes, "");
}

void EvenOddEditsView::SetIsEven(bool isEven) {
  if (isEven == _isEven) return;
  _isEven = isEven;
  DiscardTagsBeforeNotes();
}

// Leaves room for the mark of an even cell: the text begins with an empty line, and all notes are moved to
// the right. The first note is slightly further to the left than those below it.
void EvenOddEditsView::WriteTagsBeforeNotes(std::vector<std::string>& tagsBeforeNotes) const {
  if (!_isEven) return EditsView::WriteTagsBeforeNotes(tagsBeforeNotes);
  const auto toNoteWidth = [this](double length) { return length / NotesPerLine(); };
  const std::string lineStart = base::Format("<space={0:0.##}>", toNoteWidth(3.3));
  tagsBeforeNotes[0] =
      base::Format("<line-height={0:0.##}>\n<line-height={1:0.##}>", toNoteWidth(3), toNoteWidth(7.2)) +
      lineStart + base::Format("<mspace={0:0.##}>", toNoteWidth(6.3));
  tagsBeforeNotes[1] = base::Format("<space={0:0.##}><mspace={1:0.##}>", toNoteWidth(0.6), toNoteWidth(6.9));
  AddLineBreaks(tagsBeforeNotes, lineStart);
}

}  // namespace game
