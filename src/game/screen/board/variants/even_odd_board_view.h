// The even/odd board: a classic board in which cells for even digits have a mark.
#pragma once

#include "game/screen/board/classic_like_board_view.h"
#include "game/screen/board/edits_view.h"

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

// The notes of an even/odd cell. In even cells, they are closer together, so that they fit on the round mark.
class EvenOddEditsView final : public EditsView {
 public:
  bool IsEven() const { return _isEven; }
  void SetIsEven(bool isEven) { _isEven = isEven; }  // takes effect when the notes next change

 protected:
  GridTags GetGridTags() const override;

 private:
  bool _isEven = false;
};

class EvenOddBoardView final : public ClassicLikeBoardView {
 protected:
  void CreateBoard(const LevelConfig& config) override;
};

}  // namespace game
