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
  for (const EventType kind : {EventType::HLineComplete, EventType::VLineComplete, EventType::NonetComplete,
                               EventType::CageComplete})
    if (Has(meta.Type, kind)) PlayZones(cells, meta.CellPosition, kind);
}

void CompletionWaves::PlayZones(const BoardCells& cells, CellPosition from, EventType kind) const {
  const int width = cells.Width();
  cells.Zones().ForEachZone(from.x + from.y * width, [&](const BoardZones::Zone& zone) {
    if (zone.CompletionFlag != kind) return;
    for (const int index : zone.Cells) {
      const auto before = std::ranges::count_if(zone.Cells, [&](int other) { return other < index; });
      const int steps = kind == EventType::NonetComplete && BoxByLines
                            ? static_cast<int>(before)
                            : std::abs(index % width - from.x) + std::abs(index / width - from.y);
      cells[index].Animate(CellTime, Step * static_cast<float>(steps), false);
    }
  });
}

void CompletionWaves::PlayBoard(const BoardCells& cells, CellPosition from) const {
  ui::PlaySound(base::SoundType::MagicWind);
  for (int i = 0; i < cells.Count(); ++i) {
    const int steps = std::max(std::abs(i % cells.Width() - from.x), std::abs(i / cells.Width() - from.y));
    cells[i].Animate(BoardCellTime, Step * static_cast<float>(steps), true);
  }
}

}  // namespace game
