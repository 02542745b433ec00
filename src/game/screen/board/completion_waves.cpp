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
  fields("boxByLines", BoxByLines);
}

void CompletionWaves::Play(const BoardCells& cells, const CellChangedMeta& change) const {
  // ClassicBoardView animates these areas when autocomplete has filled its last cell.
  if (Has(change.Type, EventType::Autocomplete)) return;
  if (Has(change.Type, EventType::AllComplete)) return PlayBoard(cells, change.CellPosition);
  for (const EventType zoneFlag : {EventType::HLineComplete, EventType::VLineComplete,
                                   EventType::NonetComplete, EventType::CageComplete})
    if (Has(change.Type, zoneFlag)) PlayZones(cells, change.CellPosition, zoneFlag);
}

void CompletionWaves::PlayZones(const BoardCells& cells, CellPosition startCell, EventType zoneFlag) const {
  constexpr bool IsFinishAnimation = false;
  const int boardWidth = cells.Width();
  const bool playsInReadingOrder = zoneFlag == EventType::NonetComplete && BoxByLines;
  cells.Zones().ForEachZone(startCell.x + startCell.y * boardWidth, [&](const BoardZones::Zone& zone) {
    if (zone.CompletionFlag != zoneFlag) return;
    for (const int cell : zone.Cells) {
      const int distance =
          CountColumnsBetween(cell, startCell, boardWidth) + CountRowsBetween(cell, startCell, boardWidth);
      const int stepCount = playsInReadingOrder ? CountEarlierCells(zone.Cells, cell) : distance;
      cells[cell].Animate(CellTime, Step * static_cast<float>(stepCount), IsFinishAnimation);
    }
  });
}

void CompletionWaves::PlayBoard(const BoardCells& cells, CellPosition startCell) const {
  constexpr bool IsFinishAnimation = true;
  ui::PlaySound(base::SoundType::MagicWind);
  for (int i = 0; i < cells.Count(); ++i) {
    const int stepCount = std::max(CountColumnsBetween(i, startCell, cells.Width()),
                                   CountRowsBetween(i, startCell, cells.Width()));
    cells[i].Animate(BoardCellTime, Step * static_cast<float>(stepCount), IsFinishAnimation);
  }
}

}  // namespace game
