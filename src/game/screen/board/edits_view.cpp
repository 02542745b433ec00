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
  _sqrt = static_cast<int>(std::ceil(std::sqrt(static_cast<float>(maxValue))));
  _visible = _highlighted = 0;
  _before.clear();
  node().SetActive(false);
  if (!config) return _text->SetSize(_text->FontSize() * 3 / static_cast<float>(_sqrt));
  _charSpacing = config->CharSpacing;
  _text->SetSize(config->FontSize);
  if (config->LineSpacing > 0) _text->SetSpacing(0, config->LineSpacing);
  base::Insets margins = _text->Margins();
  margins.top = config->TopPadding;
  _text->SetMargins(margins);
}

void EditsView::Change(int bits) {
  bits &= (2 << _maxValue) - 2;
  if (bits == _visible) return;
  _visible = bits;
  _needsUpdate = true;
  node().SetActive(bits != 0);
}

void EditsView::Highlight(int number) {
  _needsUpdate |= (_visible & ~_highlighted) >> number & 1;
  _highlighted |= 1 << number;
}

void EditsView::ClearHighlighting() {
  _needsUpdate |= (_visible & _highlighted) != 0;
  _highlighted = 0;
}

void EditsView::SetColours(base::Colour ordinary, base::Colour highlighted) {
  _text->SetColour(ordinary);
  _highlightTag = "<b><" + highlighted.ToHex().substr(0, 7) + ">";
  _needsUpdate = true;
}

void EditsView::OnLateUpdate() {
  if (std::exchange(_needsUpdate, false)) Render();
}

void EditsView::Render() {
  if (_before.empty()) {
    _before.resize(static_cast<std::size_t>(_maxValue));
    WritePattern(_before);
  }
  std::string text;
  text.reserve(256);
  for (int number = 1; number <= _maxValue; ++number) {
    text += _before[static_cast<std::size_t>(number - 1)];
    const bool isHighlighted = _highlighted >> number & 1;
    if (!(_visible >> number & 1)) {
      text += InvisibleNote;
      continue;
    }
    if (isHighlighted) text += _highlightTag;
    text += BoardNumberFormatter::ToString(number);
    if (isHighlighted) text += "</color></b>";
  }
  _text->SetText(text);
}

void EditsView::BreakLines(std::vector<std::string>& before, std::string_view lineStart) const {
  for (std::size_t i = static_cast<std::size_t>(_sqrt); i < before.size();
       i += static_cast<std::size_t>(_sqrt))
    before[i].append("\n").append(lineStart);
}

void EditsView::WritePattern(std::vector<std::string>& before) const {
  before[0] = base::Format("<mspace={0:0.##}>", _charSpacing);
  BreakLines(before, "");
}

void KillerEditView::WritePattern(std::vector<std::string>& before) const {
  before[0] = base::Format("<line-height=85%><mspace={0:0.##}>", KillerCharSpacing);
  BreakLines(before, "");
}

void EvenOddEditsView::SetIsEven(bool isEven) {
  if (isEven == _isEven) return;
  _isEven = isEven;
  ForgetPattern();
}

// Leaves room for the mark of an even cell: the text begins with an empty line, and all notes are moved to
// the right. The first note is slightly further to the left than those below it.
void EvenOddEditsView::WritePattern(std::vector<std::string>& before) const {
  if (!_isEven) return EditsView::WritePattern(before);
  const auto perNote = [this](double length) { return length / Sqrt(); };
  const std::string lineStart = base::Format("<space={0:0.##}>", perNote(3.3));
  before[0] = base::Format("<line-height={0:0.##}>\n<line-height={1:0.##}>", perNote(3), perNote(7.2)) +
              lineStart + base::Format("<mspace={0:0.##}>", perNote(6.3));
  before[1] = base::Format("<space={0:0.##}><mspace={1:0.##}>", perNote(0.6), perNote(6.9));
  BreakLines(before, lineStart);
}

}  // namespace game
