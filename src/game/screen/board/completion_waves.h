// The animation for a completed row, column, box, cage or board. The cells flash one after another, usually
// starting at the cell that was filled last.
#pragma once

#include "engine/scene/fields.h"
#include "game/core/board/board_terms.h"

namespace game {

class BoardCells;

struct CompletionWaves {
  float CellTime = 0.3f;
  float BoardCellTime = 0.2f;
  float Step = 0.1f;
  bool BoxByLines = true;                 // boxes flash in reading order, not outwards from the changed cell
  void Describe(engine::Fields& fields);  // Fields: cellTime, boardCellTime, step, boxByLines

  // Animates every area that the change has completed. If the whole board is complete, only the animation of
  // the board is played. Ignores changes by autocomplete.
  void Play(const BoardCells& cells, const CellChangedMeta& change) const;
  // Animates the areas of the given kind that contain the cell `startCell`, for example its row.
  void PlayZones(const BoardCells& cells, CellPosition startCell, EventType zoneFlag) const;
  void PlayBoard(const BoardCells& cells, CellPosition startCell) const;
  // Returns how many seconds it takes until the last of `rowLength` cells has its full colour, if the
  // animation starts at the first cell.
  float DurationForRow(int rowLength) const { return CellTime + Step * static_cast<float>(rowLength - 1); }
};

}  // namespace game
