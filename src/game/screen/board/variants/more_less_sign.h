// The sign on the line between two cells of a greater/less board. Behind the sign, a short line in the cells'
// background colour covers the grid line.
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
  // Fields: background (a vertical line), sign (a picture of ">")
  void Describe(engine::Fields& fields) override;

  // `isGreater` means that the digit to the left of the sign or above it is the greater one.
  void Initialize(bool isGreater, bool isBelowItsCell, const ui::Palette& palette);
  void SetLineWidth(float worldUnits) { _background->SetWidth(worldUnits); }
  CellModifier Modifier() const { return _modifier; }
  void SetModifier(CellModifier modifier);
  void ChangeTheme(const ui::Palette& palette);

 private:
  base::Ref<engine::Line> _background;
  base::Ref<engine::Image> _signImage;
  const ui::Palette* _palette = nullptr;
  CellModifier _modifier = CellModifier::None;
};

}  // namespace game
