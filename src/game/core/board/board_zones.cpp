/*
 * Works out once, in the constructor, which zones each cell lies in and which cells are its peers.
 * The game mode decides the kinds of zones, and each zone passes through AddZone, which stores it
 * in the zone list and its index under each of its cells. FindPeers reads both tables, so it sees
 * only the zones added before it runs.
 */
#include "game/core/board/board_zones.h"

#include <algorithm>

namespace game {

BoardZones::BoardZones(const LevelConfig& config)
    : _zonesOfCell(config.CellCount()), _peers(config.CellCount()) {
  if (config.Mode == base::GameMode::Kakuro) {
    AddRuns(config);
  } else {
    AddRowsAndColumns(config);
    if (HasBoxes(config.Mode)) AddBoxes(config);
  }
  if (config.Mode == base::GameMode::Jigsaw)
    for (const auto& region : config.Groups) AddZone(EventType::NonetComplete, region);
  FindPeers();

  // Cells of the same cage don't count as peers, so add the cages only now.
  if (config.Mode == base::GameMode::Killer)
    for (const auto& cage : config.Groups) AddZone(EventType::CageComplete, cage);
}

void BoardZones::AddZone(EventType completion, std::vector<int> cells) {
  // The size of the list before the push is the index of the new zone, so this loop must come
  // first. It also has to read `cells` before they are moved away.
  for (const int cell : cells) _zonesOfCell[cell].push_back(static_cast<int>(_zones.size()));
  _zones.push_back({completion, std::move(cells)});
}

namespace {
std::vector<int> CellsOfRow(const LevelConfig& config, int y) {
  std::vector<int> row;
  for (int x = 0; x < config.Width; ++x) row.push_back(config.IndexOf(x, y));
  return row;
}

std::vector<int> CellsOfColumn(const LevelConfig& config, int x) {
  std::vector<int> column;
  for (int y = 0; y < config.Height; ++y) column.push_back(config.IndexOf(x, y));
  return column;
}
}  // namespace

void BoardZones::AddRowsAndColumns(const LevelConfig& config) {
  for (int y = 0; y < config.Height; ++y) AddZone(EventType::HLineComplete, CellsOfRow(config, y));
  for (int x = 0; x < config.Width; ++x) AddZone(EventType::VLineComplete, CellsOfColumn(config, x));
}

void BoardZones::AddBoxes(const LevelConfig& config) {
  for (int top = 0; top < config.Height; top += config.NonetHeight)
    for (int left = 0; left < config.Width; left += config.NonetWidth) {
      std::vector<int> box;  // ordered column by column
      // On a board 9 cells wide, the top left 3 x 3 box becomes 0, 9, 18, 1, 10, 19, 2, 11, 20.
      for (int x = left; x < left + config.NonetWidth; ++x)
        for (int y = top; y < top + config.NonetHeight; ++y) box.push_back(config.IndexOf(x, y));
      AddZone(EventType::NonetComplete, std::move(box));
    }
}

// Adds the runs of a kakuro board, which are unbroken lines of cells between clue cells. Vertical runs come
// first.
void BoardZones::AddRuns(const LevelConfig& config) {
  const auto addRunsOfLine = [&](EventType completion, const std::vector<int>& line) {
    std::vector<int> run;
    const auto finishRun = [&] {
      // A clue cell that starts the line or follows another clue cell ends no run, so no empty
      // zone is added.
      if (!run.empty()) AddZone(completion, run);
      run.clear();
    };
    for (const int cell : line) {
      if (config.IsClueCell(cell))
        finishRun();
      else
        run.push_back(cell);
    }
    // A run that reaches the edge of the board has no clue cell after it to end it.
    finishRun();
  };
  for (int x = 0; x < config.Width; ++x) addRunsOfLine(EventType::VLineComplete, CellsOfColumn(config, x));
  for (int y = 0; y < config.Height; ++y) addRunsOfLine(EventType::HLineComplete, CellsOfRow(config, y));
}

void BoardZones::FindPeers() {
  for (int cell = 0; cell < static_cast<int>(_peers.size()); ++cell) {
    auto& peers = _peers[cell];
    // Zones overlap, so the search skips cells already found: on a 9 x 9 classic board, row,
    // column and box offer 8 + 8 + 8 cells, but 4 of the box are repeats, which leaves 20 peers.
    for (const int zoneIndex : _zonesOfCell[cell])
      for (const int peer : _zones[zoneIndex].Cells)
        if (peer != cell && std::ranges::find(peers, peer) == peers.end()) peers.push_back(peer);
  }
}

}  // namespace game
