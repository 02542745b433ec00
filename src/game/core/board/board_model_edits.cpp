#include "game/core/board/board_model_edits.h"

#include "game/core/board/board_model.h"

namespace game {

void BoardModelEdits::ToggleEdit(CellPosition at, int value, PlacedBy by) {
  const int index = IndexOf(at);
  if (_config.Mode == base::GameMode::EvenOdd && value % 2 != _config.CellsData[index] % 2) return;
  _model.SaveState();
  Store(index, GetBits(index) ^ (1 << value), by);
  _data.Analytics.Add(&LevelAnalyticsData::NotesFilled);
  RaiseChanged(index, by);
}

void BoardModelEdits::SetEditsBits(CellPosition at, int bits, PlacedBy by) {
  if (at.x < 0 || at.y < 0) return;
  if (by == PlacedBy::Player) _model.SaveState();
  const int index = IndexOf(at);
  Store(index, bits, by);
  RaiseChanged(index, by);
}

void BoardModelEdits::Store(int index, int bits, PlacedBy by) {
  _data.Cells[index] = 0;
  _data.Edits[index] = by == PlacedBy::Hint ? bits | _hintBit : bits;
}

void BoardModelEdits::RaiseChanged(int index, PlacedBy by) {
  CellChangedMeta meta{by == PlacedBy::Hint ? EventType::Hint : EventType::None,
                       _model.GetInverseFlattenIndex(index)};
  _model.RaiseCellEvents(meta);
}

bool BoardModelEdits::RemoveEdit(int index, int value) {
  int& notes = _data.Edits[index];
  const int before = notes;
  notes &= ~(_hintBit | 1 << value);
  return notes != before;
}

// Notes placed by a hint have a mark, which RemoveEdit() clears. If the digit at `at` was itself placed by a
// hint or autocomplete, this function restores the mark. Without the mark, undo would replace the hint's
// notes with the player's earlier, wrong digit.
void BoardModelEdits::RemoveEditsAfterSet(CellPosition at, int value) {
  const int index = IndexOf(at);
  const bool isLocked = _data.Cells[index] > _config.MaxNumber;
  for (const int peer : _model.Zones().Peers(index)) {
    const int hintBit = isLocked ? _data.Edits[peer] & _hintBit : 0;
    if (!RemoveEdit(peer, value)) continue;
    _data.Edits[peer] |= hintBit;
    RaiseChanged(peer, PlacedBy::Player);
  }
}

}  // namespace game
