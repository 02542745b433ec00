#include "game/screen/board/completion_waves.h"

#include "game/screen/board/board_cells.h"
#include "ui/sound/playback_controller.h"

namespace game {

namespace {
int CountColumnsBetween(int cell, CellPosition startCell, int boardWidth) {
  return std::abs(cell % boardWidth - startCell.x);
}

int CountRowsBetween(int cell, CellPosition startCell, int boardWidth) {
  return std::abs(cell / boardWidth - startCell.y);
}

int CountEarlierCells(const std::vector<int>& zoneCells, int cell) {
  const auto isEarlier = [cell](int otherCell) { return otherCell < cell; };
  return static_cast<int>(std::ranges::count_if(zoneCells, isEarlier));
}
}  // namespace

void CompletionWaves::Describe(engine::Fields& fields) {
  fields("cellTime", CellTime);
  fields("boardCellTime", BoardCellTime);
  fields("step", Step);
  fields("boxByLines", BoxesPlayRowByRow);
}

void CompletionWaves::Play(const BoardCells& cells, const CellChangedMeta& change) const {
  // Autocomplete starts these animations itself, after its last digit has appeared.
  if (Has(change.Type, EventType::Autocomplete)) return;
  if (Has(change.Type, EventType::AllComplete)) return PlayBoard(cells, change.CellPosition);
  for (const EventType completionEvent : {EventType::HLineComplete, EventType::VLineComplete,
                                          EventType::NonetComplete, EventType::CageComplete})
    if (Has(change.Type, completionEvent)) PlayZones(cells, change.CellPosition, completionEvent);
}

void CompletionWaves::PlayZones(const BoardCells& cells, CellPosition startCell,
                                EventType completionEvent) const {
  const int boardWidth = cells.Width();
  const bool isBox = completionEvent == EventType::NonetComplete;
  const bool playsRowByRow = isBox && BoxesPlayRowByRow;
  cells.Zones().ForEachZone(startCell.x + startCell.y * boardWidth, [&](const BoardZones::Zone& zone) {
    if (zone.CompletionEvent != completionEvent) return;
    for (const int cell : zone.Cells) {
      const int distance =
          CountColumnsBetween(cell, startCell, boardWidth) + CountRowsBetween(cell, startCell, boardWidth);
      const int stepCount = playsRowByRow ? CountEarlierCells(zone.Cells, cell) : distance;
      cells[cell].Animate(CellTime, Step * static_cast<float>(stepCount));
    }
  });
}

void CompletionWaves::PlayBoard(const BoardCells& cells, CellPosition startCell) const {
  ui::PlaySound(base::SoundType::MagicWind);
  for (int i = 0; i < cells.Count(); ++i) {
    const int stepCount = std::max(CountColumnsBetween(i, startCell, cells.Width()),
                                   CountRowsBetween(i, startCell, cells.Width()));
    cells[i].Animation().ResetAnimationHint();  // a hint may have just placed the last digit
    cells[i].Animate(BoardCellTime, Step * static_cast<float>(stepCount));
  }
}

}  // namespace game
