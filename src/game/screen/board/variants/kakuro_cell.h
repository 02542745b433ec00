// A cell of a kakuro board. A clue cell is two dark halves: the right one has the sum of the run to its
// right, the bottom one that of the run below. A half lights up when its run is selected.
#pragma once

#include "engine/draw/line.h"
#include "game/screen/board/cell.h"

namespace game {

// The triangle on one side of the diagonal that falls to the right.
class ClueHalf final : public engine::Graphic {
 public:
  void Describe(engine::Fields& fields) override;  // bottom
  void BuildMesh(engine::Mesh& mesh) override;

 private:
  bool _isBottom = false;
};

class KakuroCell final : public Cell {
 public:
  enum class SelectionType { None = 0, Right = 1, Bottom = 2 };

  void Describe(engine::Fields& fields) override;  // bottom, right, diagonal, verticalText, horizontalText

  bool IsDeadPoint() const { return _isDeadPoint; }
  // Makes it a clue cell; a sum below 1 is none.
  void ShowClue(int verticalValue, int horizontalValue);
  SelectionType Selection() const { return _selection; }
  void SetSelection(SelectionType selection);
  void SetLineWidth(float worldUnits) { _keyPointSign->SetWidth(worldUnits); }
  void UpdateTextsSizes();  // for boards of another size than 9 x 9

  void Animate(float time, float delay, bool isFinishAnimation) override;
  void HideCell() override;
  void ShowCell() override;
  void ChangeTheme(const ui::Palette& palette) override;

 private:
  struct Half {
    base::Ref<ClueHalf> Ground;
    base::Ref<engine::Text> Sum;
  };
  void Paint(const Half& half, bool isSelected) const;
  void PaintHalves() const;

  Half _bottom;
  Half _right;
  base::Ref<engine::Line> _keyPointSign;
  bool _isDeadPoint = false;
  SelectionType _selection = SelectionType::None;
};

}  // namespace game
