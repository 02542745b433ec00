#include "game/screen/board/variants/even_odd_board_view.h"

#include "base/text.h"
#include "engine/scene/node.h"
#include "ui/themes/palette.h"

namespace game {

namespace {
constexpr float MarkOpacityInHints = 0.14f;
}

void EvenOddCell::Describe(engine::Fields& fields) {
  Cell::Describe(fields);
  fields("evenMark", _evenMark);
}

void EvenOddCell::SetIsEven(bool isEven) {
  _isEven = isEven;
  _evenMark->node().SetActive(isEven);
  dynamic_cast<EvenOddEditsView&>(Edits()).SetIsEven(isEven);
  OnModifierUpdate();
}

void EvenOddCell::OnModifierUpdate() {
  const bool onlyMarkShowsError = _isEven && Modifier() == CellModifier::Error;
  if (!onlyMarkShowsError) {
    _backgroundModifier = Modifier();
    Cell::OnModifierUpdate();
  }
  if (_isEven) ColourEvenMark();
}

void EvenOddCell::ColourEvenMark() {
  // While a hint is being explained, the cell can have any background colour. An almost transparent mark
  // suits all of them.
  const auto& colours = Palette().Board;
  const bool isHintShown = Modifier() == CellModifier::Custom;
  _evenMark->SetColour(isHintShown ? colours.CellsColors.Border.WithAlpha(MarkOpacityInHints)
                                   : ColourOf(Modifier(), colours.EvenCellsMarkColors));
}

void EvenOddCell::ChangeTheme(const ui::Palette& palette) {
  Cell::ChangeTheme(palette);
  if (Modifier() == CellModifier::Error)
    Background().SetColour(ColourOf(_backgroundModifier, palette.Board.CellsColors));
}

void EvenOddBoardView::CreateBoard(const LevelConfig& config) {
  ClassicLikeBoardView::CreateBoard(config);
  for (const int index : config.EvenCells) static_cast<EvenOddCell&>(Cells()[index]).SetIsEven(true);
}

// --- notes

// In even cells, places the notes closer together, so that they fit on the round mark behind them. Also moves
// them slightly down and to the right.
EditsView::GridTags EvenOddEditsView::GetGridTags() const {
  if (!_isEven) return EditsView::GetGridTags();
  const auto formatTag = [this](std::string_view format, double sizeWithOneNotePerLine) {
    return base::Format(format, sizeWithOneNotePerLine / NotesPerLine());
  };
  const std::string gapAboveNotes = formatTag("<line-height={0:0.##}>", 3) + "\n";
  const std::string lineHeight = formatTag("<line-height={0:0.##}>", 7.2);
  const std::string gapLeftOfNotes = formatTag("<space={0:0.##}>", 3.3);
  const std::string firstNoteWidth = formatTag("<mspace={0:0.##}>", 6.3);
  const std::string gapAfterFirstNote = formatTag("<space={0:0.##}>", 0.6);
  const std::string noteWidth = formatTag("<mspace={0:0.##}>", 6.9);
  return {.BeforeFirstNote = gapAboveNotes + lineHeight + gapLeftOfNotes + firstNoteWidth,
          .AfterFirstNote = gapAfterFirstNote + noteWidth,
          .LineStart = gapLeftOfNotes};
}

}  // namespace game
