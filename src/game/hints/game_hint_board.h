// Gives the hint search read and write access to the board of a running level.
#pragma once

#include "game/core/board/board_model.h"
#include "game/hints/hint_board.h"

namespace game {

// Returns true if there are hints with explanations for this puzzle. They only support rows, columns and
// boxes of 3 × 3 cells, so there are none for jigsaw, kakuro and killer.
bool HasSmartHints(const LevelConfig& config);

class GameHintBoard final : public IHintBoard {
 public:
  explicit GameHintBoard(BoardModel& model) : _model(model) {}

  std::span<const int> Cells() const override { return _model.Data().Cells; }
  std::span<const int> Edits() const override { return _model.Data().Edits; }
  std::span<const int> Solution() const override { return _model.Config().CellsData; }
  std::span<const int> Givens() const override { return _model.Config().CellsVisibilityData; }
  bool ShowsMistakes() const override { return _model.Cells().AreMistakesChecked(); }
  int AllowedDigits(int cell) const override;
  void SetEditsBits(int cell, int mask) override {
    _model.Edits().SetEditsBits(_model.GetInverseFlattenIndex(cell), mask, PlacedBy::Hint);
  }

 private:
  BoardModel& _model;
};

}  // namespace game
