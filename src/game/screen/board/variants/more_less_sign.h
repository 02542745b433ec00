// A ">" or "<" sign between two cells. A short line in the cells' background colour covers the grid line
// behind it.
#pragma once

#include "engine/draw/image.h"
#include "engine/draw/line.h"
#include "game/core/board/i_board_view.h"

namespace ui {
struct Palette;
}

namespace game {

class MoreLessSign final : public engine::Component {
 public:
  // Fields: background (a vertical line), sign (a picture of ">"), disc (visible behind the sign while the
  // modifier is Custom, so that the sign stays readable next to dark cells)
  void Describe(engine::Fields& fields) override;

  // `isGreater` means that the digit on the left or above is the greater one.
  void Initialize(bool isGreater, bool isBelowItsCell, const ui::Palette& palette);
  void SetLineWidth(float worldUnits) { _background->SetWidth(worldUnits); }
  CellModifier Modifier() const { return _modifier; }
  void SetModifier(CellModifier modifier);
  void ChangeTheme(const ui::Palette& palette);

 private:
  base::Ref<engine::Line> _background;
  base::Ref<engine::Image> _signImage;
  base::Ref<engine::Image> _disc;
  const ui::Palette* _palette = nullptr;
  CellModifier _modifier = CellModifier::None;
};

}  // namespace game
