// The even/odd board: a classic one on which the cells with an even digit carry a mark.
#pragma once

#include "game/screen/board/classic_like_board_view.h"

namespace game {

class EvenOddCell final : public Cell {
 public:
  void Describe(engine::Fields& fields) override;  // evenMark

  bool IsEven() const { return _isEven; }
  void SetIsEven(bool isEven);
  void ChangeTheme(const ui::Palette& palette) override;

 protected:
  void OnModifierUpdate() override;

 private:
  base::Ref<engine::Image> _evenMark;
  bool _isEven = false;
  CellModifier _ground = CellModifier::None;  // what the background shows; an error changes only the mark
};

class EvenOddBoardView final : public ClassicLikeBoardView {
 protected:
  void CreateBoard(const LevelConfig& config) override;
};

}  // namespace game
