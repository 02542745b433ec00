// The even/odd board: a classic board in which cells for even digits have a mark.
#pragma once

#include "game/screen/board/classic_like_board_view.h"

namespace game {

class EvenOddCell final : public Cell {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: evenMark; plus those of Cell

  bool IsEven() const { return _isEven; }
  void SetIsEven(bool isEven);
  void ChangeTheme(const ui::Palette& palette) override;

 protected:
  void OnModifierUpdate() override;

 private:
  void ColourEvenMark();

  base::Ref<engine::Image> _evenMark;
  bool _isEven = false;
  // Usually the same as Modifier(). But if an even cell shows an error, only its mark changes colour, and the
  // background keeps the previous modifier.
  CellModifier _backgroundModifier = CellModifier::None;
};

class EvenOddBoardView final : public ClassicLikeBoardView {
 protected:
  void CreateBoard(const LevelConfig& config) override;
};

}  // namespace game
