#include "game/core/board/board_model_edits.h"

#include "game/core/board/board_model.h"

namespace game {

void BoardModelEdits::ToggleEdit(CellPosition position, int digit, PlacedBy placedBy) {
  const int index = IndexOf(position);
  if (_config.Mode == base::GameMode::EvenOdd && digit % 2 != _config.CellsData[index] % 2) return;
  _model.SaveState();
  StoreNotes(index, GetBits(index) ^ (1 << digit), placedBy);
  _data.Analytics.Add(&LevelAnalyticsData::NotesFilled);
  RaiseCellChanged(index, placedBy);
}

void BoardModelEdits::SetEditsBits(CellPosition position, int notes, PlacedBy placedBy) {
  if (position.x < 0 || position.y < 0) return;
  if (placedBy == PlacedBy::Player) _model.SaveState();
  const int index = IndexOf(position);
  StoreNotes(index, notes, placedBy);
  RaiseCellChanged(index, placedBy);
}

void BoardModelEdits::StoreNotes(int index, int notes, PlacedBy placedBy) {
  _data.Cells[index] = 0;
  _data.Edits[index] = placedBy == PlacedBy::Hint ? notes | _placedByHintBit : notes;
}

void BoardModelEdits::RaiseCellChanged(int index, PlacedBy placedBy) {
  CellChangedMeta meta{placedBy == PlacedBy::Hint ? EventType::Hint : EventType::None,
                       _config.PositionOf(index)};
  _model.RaiseCellEvents(meta);
}

bool BoardModelEdits::RemoveEdit(int index, int digit) {
  int& notes = _data.Edits[index];
  const int oldNotes = notes;
  notes &= ~(_placedByHintBit | 1 << digit);
  return notes != oldNotes;
}

// Undo doesn't change notes with the mark "placed by a hint". RemoveEdit() deletes this mark. That is right
// if the player has placed `digit`, because undo must then restore the removed note. But if a hint or
// autocomplete has placed it, this function sets the mark again. Otherwise, undo could replace the notes with
// the wrong digit that was in the cell before the hint.
void BoardModelEdits::RemoveEditsAfterSet(CellPosition position, int digit) {
  const int index = IndexOf(position);
  const bool isDigitLocked = _config.IsLocked(_data.Cells[index]);
  for (const int peer : _model.Zones().Peers(index)) {
    const bool mustStayProtectedFromUndo = isDigitLocked && IsPlacedByHint(peer);
    const bool isNoteRemoved = RemoveEdit(peer, digit);
    if (!isNoteRemoved) continue;
    if (mustStayProtectedFromUndo) _data.Edits[peer] |= _placedByHintBit;
    RaiseCellChanged(peer, PlacedBy::Player);
  }
}

}  // namespace game
