// The notes of a board.
#pragma once

#include "game/core/board/i_board_model.h"

namespace game {

class BoardModel;

class BoardModelEdits final : public IBoardModelEdits {
 public:
  BoardModelEdits(BoardModel& model, const LevelConfig& config, LevelData& data)
      : _model(model), _config(config), _data(data), _hintBit(1 << (config.MaxNumber + 1)) {}

  using IBoardModelEdits::GetBits;
  using IBoardModelEdits::RemoveEdit;
  int GetBits(int index) const override { return _data.Edits[index] & ~_hintBit; }
  bool IsPlacedByHint(int index) const { return (_data.Edits[index] & _hintBit) != 0; }

  void ToggleEdit(int x, int y, int value, bool hint = false) override;
  void SetEditsBits(int x, int y, int bits, bool hint) override;
  bool RemoveEdit(int index, int value) override;
  void RemoveEditsAfterSet(int x, int y, int value) override;

 private:
  int IndexOf(CellPosition at) const override { return _config.IndexOf(at.x, at.y); }
  void Store(int index, int bits, bool hint);
  void RaiseChanged(int index, bool hint);

  BoardModel& _model;
  const LevelConfig& _config;
  LevelData& _data;
  const int _hintBit;
};

}  // namespace game
