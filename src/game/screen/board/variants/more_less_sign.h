// The sign on the edge between two cells of a greater/less board. A strip in the colour of the cells hides
// the line below it.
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
  // background (an upright line), sign (which looks like ">")
  void Describe(engine::Fields& fields) override;

  // `isGreater`: the cell to its left, or above it, holds more than the other.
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
