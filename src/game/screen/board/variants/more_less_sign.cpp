/*
 * Draws either sign from one picture by mirroring and turning it, and takes all colours from the
 * palette. Initialize must run before SetModifier, which reads the palette stored by ChangeTheme.
 */
#include "game/screen/board/variants/more_less_sign.h"

#include "engine/scene/node.h"
#include "game/screen/board/cell.h"
#include "ui/themes/palette.h"

namespace game {

void MoreLessSign::Describe(engine::Fields& fields) {
  fields("background", _background);
  fields("sign", _signImage);
  fields("disc", _disc);
}

void MoreLessSign::Initialize(bool isGreater, bool isBelowItsCell, const ui::Palette& palette) {
  _signImage->SetMirrored(!isGreater);
  ChangeTheme(palette);
  if (!isBelowItsCell) return;
  constexpr float QuarterTurnClockwise = -90;
  // The tip of ">" now points down and that of the mirrored picture up, so it still points at the
  // smaller digit.
  _signImage->node().SetRotation(QuarterTurnClockwise);
  // The line behind the sign is vertical in the layout. Make it horizontal.
  _background->SetEnds({_background->From().y, 0}, {_background->To().y, 0});
}

void MoreLessSign::SetModifier(CellModifier modifier) {
  _modifier = modifier;
  const base::Colour colour = ColourOf(modifier, _palette->Board.CellsColors);
  _background->SetColours(colour, colour);
  _disc->SetColour(colour);
  _disc->node().SetActive(modifier == CellModifier::Custom);
}

void MoreLessSign::ChangeTheme(const ui::Palette& palette) {
  // Only the address is kept, so the palette must outlive its use here.
  _palette = &palette;
  _signImage->SetColour(palette.Board.MoreLessColors.SignColor);
  // Applies the current modifier again to fetch its colour from the new palette.
  SetModifier(_modifier);
}

}  // namespace game
