// Reads and changes the player's notes, the small digits in the cells. Notes are passed as bit masks: bit d
// stands for the digit d.
#pragma once

#include "game/core/level/level_data.h"

namespace game {

class BoardModel;

class BoardModelEdits {
 public:
  BoardModelEdits(BoardModel& model, const LevelConfig& config, LevelData& data)
      : _model(model), _config(config), _data(data), _placedByHintBit(1 << (config.MaxNumber + 1)) {}

  // Returns the notes without the bit that marks notes placed by a hint.
  int GetBits(int index) const { return _data.Edits[index] & ~_placedByHintBit; }
  int GetBits(CellPosition position) const { return GetBits(IndexOf(position)); }
  bool IsPlacedByHint(int index) const { return (_data.Edits[index] & _placedByHintBit) != 0; }

  void ToggleEdit(CellPosition position, int digit, PlacedBy placedBy = PlacedBy::Player);
  // Replaces the cell's digit or notes with `notes`. If `placedBy` is Hint, undo doesn't change these notes.
  void SetEditsBits(CellPosition position, int notes, PlacedBy placedBy = PlacedBy::Player);
  // Removes `digit` from the cell's notes, which then no longer count as placed by a hint. Returns false if
  // nothing changed.
  bool RemoveEdit(int index, int digit);
  bool RemoveEdit(CellPosition position, int digit) { return RemoveEdit(IndexOf(position), digit); }
  // Call this after placing `digit` at `position`. Removes it from the notes in the same row, column, box and
  // so on.
  void RemoveEditsAfterSet(CellPosition position, int digit);

 private:
  int IndexOf(CellPosition position) const { return _config.IndexOf(position); }
  void StoreNotes(int index, int notes, PlacedBy placedBy);
  void RaiseCellChanged(int index, PlacedBy placedBy);

  BoardModel& _model;
  const LevelConfig& _config;
  LevelData& _data;
  // The bit that marks a cell's notes as placed by a hint.
  const int _placedByHintBit;
};

using IBoardModelEdits = BoardModelEdits;

}  // namespace game
