// A cell of a kakuro board, either for a digit or with clues. A clue cell is divided by a diagonal line. The
// upper half shows the sum of the digits to its right, and the lower half shows the sum of the digits below
// it.
#pragma once

#include "engine/draw/line.h"
#include "game/screen/board/cell.h"

namespace game {

// One half of a clue cell: the triangle above or below the diagonal line.
class ClueHalf final : public engine::Graphic {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: bottom; plus those of Graphic
  void BuildMesh(engine::Mesh& mesh) override;

 private:
  bool _isBottom = false;
};

class KakuroCell final : public Cell {
 public:
  enum class SelectionType { None = 0, Right = 1, Bottom = 2 };

  // Fields: bottom, right, diagonal, verticalText, horizontalText; plus those of Cell
  void Describe(engine::Fields& fields) override;

  bool IsDeadPoint() const { return _isDeadPoint; }
  // Turns this cell into a clue cell. Sums below 1 aren't shown.
  void ShowClue(int columnSum, int rowSum);
  SelectionType Selection() const { return _selection; }
  void SetSelection(SelectionType selection);
  void SetLineWidth(float worldUnits) { _keyPointSign->SetWidth(worldUnits); }
  void UpdateTextsSizes();  // for boards that aren't 9 × 9

  void Animate(float time, float delay) override;
  void HideCell() override;
  void ShowCell() override;
  void ChangeTheme(const ui::Palette& palette) override;

 private:
  struct Half {
    base::Ref<ClueHalf> Background;
    base::Ref<engine::Text> Sum;
  };
  void ColourHalf(const Half& half, bool isSelected) const;
  void ColourHalves() const;

  Half _bottom;
  Half _right;
  base::Ref<engine::Line> _keyPointSign;
  bool _isDeadPoint = false;
  SelectionType _selection = SelectionType::None;
};

}  // namespace game
