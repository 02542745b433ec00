// The notes of a board: bit d of a mask is note d.
#pragma once

#include "game/core/level/level_data.h"

namespace game {

class BoardModel;

class BoardModelEdits {
 public:
  BoardModelEdits(BoardModel& model, const LevelConfig& config, LevelData& data)
      : _model(model), _config(config), _data(data), _hintBit(1 << (config.MaxNumber + 1)) {}

  // Without the mark of the smart hint.
  int GetBits(int index) const { return _data.Edits[index] & ~_hintBit; }
  int GetBits(CellPosition at) const { return GetBits(IndexOf(at)); }
  bool IsPlacedByHint(int index) const { return (_data.Edits[index] & _hintBit) != 0; }

  void ToggleEdit(CellPosition at, int value, PlacedBy by = PlacedBy::Player);
  // Empties the cell. Notes placed by a hint carry its mark and survive an undo.
  void SetEditsBits(CellPosition at, int bits, PlacedBy by = PlacedBy::Player);
  // True when the note was there.
  bool RemoveEdit(int index, int value);
  bool RemoveEdit(CellPosition at, int value) { return RemoveEdit(IndexOf(at), value); }
  // Takes a placed digit out of the notes of every cell that sees it.
  void RemoveEditsAfterSet(CellPosition at, int value);

 private:
  int IndexOf(CellPosition at) const { return _config.IndexOf(at); }
  void Store(int index, int bits, PlacedBy by);
  void RaiseChanged(int index, PlacedBy by);

  BoardModel& _model;
  const LevelConfig& _config;
  LevelData& _data;
  const int _hintBit;
};

using IBoardModelEdits = BoardModelEdits;

}  // namespace game
