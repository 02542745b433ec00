#include "game/screen/board/completion_waves.h"

#include "game/screen/board/board_cells.h"
#include "ui/sound/playback_controller.h"

namespace game {

void CompletionWaves::Describe(engine::Fields& fields) {
  fields("cellTime", CellTime);
  fields("boardCellTime", BoardCellTime);
  fields("step", Step);
  fields("boxByLines", BoxByLines);
}

void CompletionWaves::Play(const BoardCells& cells, const CellChangedMeta& meta) const {
  // During autocomplete, ClassicBoardView plays the waves after the last cell.
  if (Has(meta.Type, EventType::Autocomplete)) return;
  if (Has(meta.Type, EventType::AllComplete)) return PlayBoard(cells, meta.CellPosition);
  for (const EventType zoneFlag : {EventType::HLineComplete, EventType::VLineComplete,
                                   EventType::NonetComplete, EventType::CageComplete})
    if (Has(meta.Type, zoneFlag)) PlayZones(cells, meta.CellPosition, zoneFlag);
}

void CompletionWaves::PlayZones(const BoardCells& cells, CellPosition startCell, EventType zoneFlag) const {
  const int width = cells.Width();
  cells.Zones().ForEachZone(startCell.x + startCell.y * width, [&](const BoardZones::Zone& zone) {
    if (zone.CompletionFlag != zoneFlag) return;
    for (const int index : zone.Cells) {
      const auto previousCells =
          std::ranges::count_if(zone.Cells, [&](int otherIndex) { return otherIndex < index; });
      const int stepCount =
          zoneFlag == EventType::NonetComplete && BoxByLines
              ? static_cast<int>(previousCells)
              : std::abs(index % width - startCell.x) + std::abs(index / width - startCell.y);
      constexpr bool IsFinishAnimation = false;
      cells[index].Animate(CellTime, Step * static_cast<float>(stepCount), IsFinishAnimation);
    }
  });
}

void CompletionWaves::PlayBoard(const BoardCells& cells, CellPosition startCell) const {
  ui::PlaySound(base::SoundType::MagicWind);
  for (int i = 0; i < cells.Count(); ++i) {
    const int stepCount =
        std::max(std::abs(i % cells.Width() - startCell.x), std::abs(i / cells.Width() - startCell.y));
    constexpr bool IsFinishAnimation = true;
    cells[i].Animate(BoardCellTime, Step * static_cast<float>(stepCount), IsFinishAnimation);
  }
}

}  // namespace game
