// A square with a number or an operator: either a cell of the grid or the face of a number tile.
#pragma once

#include "engine/draw/image.h"
#include "engine/input/pointer.h"
#include "engine/text/text.h"
#include "game/equations/equation_grid.h"

namespace math {

class CellMathPuzzle final : public engine::Component, public engine::IPointerClick {
 public:
  enum class Look { Given, Sign, Hole, Placed, InBank };

  // Fields: back; border; label; and the colours cell, hole, tile, right, wrong, givenText, ownText,
  // wrongText.
  void Describe(engine::Fields& fields) override;
  void OnColoursChanged() override { Paint(false); }
  void OnRectChanged() override;
  void OnPointerClick(engine::Pointer& pointer) override;

  void Setup(char16_t character, Look look);
  void SetLook(Look look);
  void ShowCorrect(game::Correctness correct, bool animate);
  engine::Node& Label() const { return _text->node(); }

  base::Signal<> OnSelect;  // raised when the player taps a hole or a tile
  bool EnabledTap = true;
  bool EnabledDrag = true;  // for holes: whether the player can drop a tile here

 private:
  void Paint(bool animate);

  base::Ref<engine::Image> _back;
  base::Ref<engine::Image> _border;
  base::Ref<engine::Text> _text;
  struct Colours {
    base::Colour cell, hole, tile, right, wrong, givenText, ownText, wrongText;
  } _colours;

  Look _look = Look::Hole;
  game::Correctness _correct = game::Correctness::Neutral;
  engine::Sequence _fading;
};

}  // namespace math
