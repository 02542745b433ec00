// The animation for a completed row, column, box, cage or board. The cells flash one after another.
#pragma once

#include "engine/scene/fields.h"
#include "game/core/board/board_terms.h"

namespace game {

class BoardCells;

struct CompletionWaves {
  float CellTime = 0.3f;
  float BoardCellTime = 0.2f;
  float Step = 0.1f;
  bool BoxesPlayRowByRow = true;          // boxes flash row by row, not outwards from the changed cell
  void Describe(engine::Fields& fields);  // Fields: cellTime, boardCellTime, step, boxByLines

  // Animates every area that the change has completed, or only the board if that is complete. Ignores changes
  // by autocomplete.
  void Play(const BoardCells& cells, const CellChangedMeta& change) const;
  // Animates the area around `startCell` to which `completionEvent` refers. For `HLineComplete`, this is the
  // cell's row.
  void PlayZones(const BoardCells& cells, CellPosition startCell, EventType completionEvent) const;
  void PlayBoard(const BoardCells& cells, CellPosition startCell) const;
  // Returns how many seconds it takes until the last cell of a row has its full colour.
  float DurationForRow(int rowLength) const { return CellTime + Step * static_cast<float>(rowLength - 1); }
};

}  // namespace game
