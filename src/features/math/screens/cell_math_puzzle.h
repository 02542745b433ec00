// A square with a number or an operator: either a cell of the grid or the face of a number tile.
#pragma once

#include "engine/draw/image.h"
#include "engine/input/pointer.h"
#include "engine/text/text.h"
#include "game/equations/equation_grid.h"

namespace math {

class CellMathPuzzle final : public engine::Component, public engine::IPointerClick {
 public:
  enum class Appearance { Given, Sign, Hole, Placed, InBank };

  // Fields: label
  //   face, border, edge: the surface, the thin line around it, and the image behind both that makes the cell
  //     look raised or lowered
  //   cell, hole, tile, right, wrong: background colours
  //   givenText, ownText, wrongText: text colours
  void Describe(engine::Fields& fields) override;
  void OnColoursChanged() override { UpdateColours(false); }
  void OnRectChanged() override;
  void OnPointerClick(engine::Pointer& pointer) override;

  static constexpr float CornerRadius = 0.24f;  // as a fraction of the cell's size

  void Setup(char16_t character, Appearance appearance);
  void SetAppearance(Appearance appearance);
  void ShowCorrectness(game::Correctness correct, bool isAnimated);
  engine::Node& Label() const { return _text->node(); }

  base::Signal<> OnSelect;  // raised when the player taps an empty cell or a tile
  bool EnabledTap = true;
  bool EnabledDrag = true;  // for empty cells: whether the player can drop a tile here

 private:
  // Returns true for the numbers and operators that the player can't change.
  bool IsGiven() const { return _appearance == Appearance::Given || _appearance == Appearance::Sign; }
  float GetTextScale() const;  // font size as a fraction of the cell's size
  base::Colour GetBackColour() const;
  base::Colour GetTextColour() const;
  void UpdateColours(bool isAnimated);

  base::Ref<engine::Image> _face;
  base::Ref<engine::Image> _border;
  base::Ref<engine::Image> _edge;
  base::Ref<engine::Text> _text;
  struct Colours {
    base::Colour cell, hole, tile, right, wrong, givenText, ownText, wrongText;
  } _colours;

  Appearance _appearance = Appearance::Hole;
  game::Correctness _correct = game::Correctness::Neutral;
  engine::Sequence _colourAnimation;
};

}  // namespace math
