// Reads and changes the player's notes, the small candidate digits in the cells. Notes are passed as bit
// masks, in which bit d stands for the digit d.
#pragma once

#include "game/core/level/level_data.h"

namespace game {

class BoardModel;

class BoardModelEdits {
 public:
  BoardModelEdits(BoardModel& model, const LevelConfig& config, LevelData& data)
      : _model(model), _config(config), _data(data), _hintBit(1 << (config.MaxNumber + 1)) {}

  // Returns the notes without the bit that marks notes placed by a hint.
  int GetBits(int index) const { return _data.Edits[index] & ~_hintBit; }
  int GetBits(CellPosition at) const { return GetBits(IndexOf(at)); }
  bool IsPlacedByHint(int index) const { return (_data.Edits[index] & _hintBit) != 0; }

  void ToggleEdit(CellPosition at, int value, PlacedBy by = PlacedBy::Player);
  // Replaces the cell's digit or notes with the notes in `bits`. Undo doesn't change notes that were placed
  // by a hint.
  void SetEditsBits(CellPosition at, int bits, PlacedBy by = PlacedBy::Player);
  // Removes one note, and clears the cell's mark for notes placed by a hint. Returns true if this changed
  // anything.
  bool RemoveEdit(int index, int value);
  bool RemoveEdit(CellPosition at, int value) { return RemoveEdit(IndexOf(at), value); }
  // Call this after placing the digit `value` at `at`. Removes `value` from the notes of the cell's peers
  // (see BoardZones::Peers()).
  void RemoveEditsAfterSet(CellPosition at, int value);

 private:
  int IndexOf(CellPosition at) const { return _config.IndexOf(at); }
  void Store(int index, int bits, PlacedBy by);
  void RaiseChanged(int index, PlacedBy by);

  BoardModel& _model;
  const LevelConfig& _config;
  LevelData& _data;
  // The bit that marks a cell's notes as placed by a hint.
  const int _hintBit;
};

using IBoardModelEdits = BoardModelEdits;

}  // namespace game
