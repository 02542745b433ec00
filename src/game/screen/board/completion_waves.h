// What runs over the cells when a row, column, box or cage is complete, or the whole board: it starts at the
// last cell and reaches each further one a little later.
#pragma once

#include "engine/scene/fields.h"
#include "game/core/board/board_terms.h"

namespace game {

class BoardCells;

struct CompletionWaves {
  float CellTime = 0.3f;
  float BoardCellTime = 0.2f;
  float Step = 0.1f;
  bool BoxByLines = true;                 // through a box it runs line by line, not away from the cell
  void Describe(engine::Fields& fields);  // cellTime, boardCellTime, step, boxByLines

  // Everything that the change completed; the board alone, when it did that.
  void Play(const BoardCells& cells, const CellChangedMeta& meta) const;
  // The zones of this cell that complete `kind`.
  void PlayZones(const BoardCells& cells, CellPosition from, EventType kind) const;
  void PlayBoard(const BoardCells& cells, CellPosition from) const;
  // Until the light begins to fade on the last of so many cells.
  float Length(int cells) const { return CellTime + Step * static_cast<float>(cells - 1); }
};

}  // namespace game
