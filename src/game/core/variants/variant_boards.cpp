#include "game/core/variants/variant_boards.h"

#include <algorithm>

namespace game {

std::vector<std::vector<int>> ParseJigsawPattern(std::span<const std::string> rows) {
  std::vector<std::vector<int>> regions;
  std::string regionNames;  // the character of each region
  int cell = 0;
  for (const std::string& row : rows)
    for (const char regionName : row) {
      std::size_t region = regionNames.find(regionName);
      if (region == std::string::npos) {
        region = regionNames.size();
        regionNames += regionName;
        regions.emplace_back();
      }
      regions[region].push_back(cell++);
    }
  return regions;
}

void FillEvenCells(LevelConfig& config) {
  config.EvenCells.clear();
  for (int i = 0; i < static_cast<int>(config.CellsData.size()); ++i)
    if (config.CellsData[i] % 2 == 0) config.EvenCells.push_back(i);
}

namespace {

int ParseDigit(char character) {
  return character >= '0' && character <= '9' ? character - '0' : 0;
}

// Computes the clues of the rows or columns. Goes through each line backwards, so that the sum of the digits
// is known when it reaches their clue cell.
template <class IndexOf>
void CalculateClues(const LevelConfig& config, int lineCount, int lineLength, std::vector<int>& clues,
                    IndexOf indexOf) {
  for (int line = 0; line < lineCount; ++line) {
    int sum = 0;
    for (int i = lineLength - 1; i >= 0; --i) {
      const int cell = indexOf(line, i);
      if (config.IsClueCell(cell)) {
        clues[cell] = sum;
        sum = 0;
      } else {
        sum += config.CellsData[cell];
      }
    }
  }
}

void CalculateAllClues(LevelConfig& config) {
  const std::vector<int> zeros(config.CellCount());
  config.CellsKeysHorizontalData = config.CellsKeysVerticalData = zeros;
  const auto indexInRow = [&](int y, int x) { return config.IndexOf(x, y); };
  const auto indexInColumn = [&](int x, int y) { return config.IndexOf(x, y); };
  CalculateClues(config, config.Height, config.Width, config.CellsKeysHorizontalData, indexInRow);
  CalculateClues(config, config.Width, config.Height, config.CellsKeysVerticalData, indexInColumn);
}

bool AreLengthsValid(const LevelConfig& config, std::string_view cellsData, std::string_view visibilityData) {
  if (config.Width < 1 || config.Height < 1) return false;
  const std::size_t cellCount = static_cast<std::size_t>(config.Width) * config.Height;
  const std::size_t digitCount = static_cast<std::size_t>(config.Width - 1) * (config.Height - 1);
  return visibilityData.size() <= cellCount && cellsData.size() == digitCount;
}

std::vector<int> FindClueCells(const LevelConfig& config) {
  std::vector<int> clueCells;
  for (int cell = 0; cell < config.CellCount(); ++cell)
    if (config.IsClueCell(cell)) clueCells.push_back(cell);
  return clueCells;
}

}  // namespace

bool FillKakuroBoard(LevelConfig& config, std::string_view cellsData, std::string_view visibilityData) {
  if (!AreLengthsValid(config, cellsData, visibilityData)) return false;
  const std::vector<int> zeros(config.CellCount());
  config.CellsData = config.CellsVisibilityData = zeros;
  std::ranges::transform(visibilityData, config.CellsVisibilityData.begin(), ParseDigit);

  // `cellsData` leaves out the first row and column, which contain only clue cells.
  auto nextDigit = cellsData.begin();
  for (int y = 1; y < config.Height; ++y)
    for (int x = 1; x < config.Width; ++x) config.CellsData[config.IndexOf(x, y)] = ParseDigit(*nextDigit++);

  config.DeadPoints = FindClueCells(config);
  CalculateAllClues(config);
  return true;
}

}  // namespace game
