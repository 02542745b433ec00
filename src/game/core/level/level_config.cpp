#include "game/core/level/level_config.h"

#include <algorithm>
#include <span>

#include "base/text.h"

namespace game {

using base::GameMode;
using Fault = std::optional<std::string>;

bool HasBoxes(GameMode mode) {
  return mode == GameMode::Classic || mode == GameMode::Killer || mode == GameMode::MoreLess ||
         mode == GameMode::EvenOdd;
}

namespace {

constexpr int LongestSide = 32;

Fault FindSizeFault(const LevelConfig& config) {
  const auto isSide = [](int cells) { return cells >= 1 && cells <= LongestSide; };
  if (!isSide(config.Width) || !isSide(config.Height))
    return base::Format("a board of {0} x {1} cells", config.Width, config.Height);
  if (config.MaxNumber < 1 || config.MaxNumber > LevelConfig::LargestNumber)
    return base::Format("digits up to {0}", config.MaxNumber);
  const std::size_t count = config.CellCount();
  if (config.CellsData.size() != count || config.CellsVisibilityData.size() != count)
    return base::Format("{0} digits and {1} marks for {2} cells", config.CellsData.size(),
                        config.CellsVisibilityData.size(), count);
  return {};
}

Fault FindDigitFault(const LevelConfig& config) {
  const int lowest = config.Mode == GameMode::Kakuro ? 0 : 1;
  for (const int digit : config.CellsData)
    if (digit < lowest || digit > config.MaxNumber) return base::Format("the digit {0}", digit);
  return {};
}

Fault FindBoxFault(const LevelConfig& config) {
  const int width = config.NonetWidth, height = config.NonetHeight;
  if (width < 1 || height < 1 || config.Width % width != 0 || config.Height % height != 0)
    return base::Format("boxes of {0} x {1} cells do not fill the board", width, height);
  return {};
}

bool AreOnBoard(std::span<const int> cells, const LevelConfig& config) {
  return std::ranges::all_of(cells, [&](int cell) { return cell >= 0 && cell < config.CellCount(); });
}

// Each cell must be in exactly one group, which is a killer cage or a jigsaw region.
Fault FindGroupFault(const LevelConfig& config) {
  std::vector<int> groupsOf(config.CellCount());
  for (const auto& group : config.Groups) {
    if (!AreOnBoard(group, config)) return "a group with a cell outside the board";
    for (const int cell : group) ++groupsOf[cell];
  }
  for (int cell = 0; cell < config.CellCount(); ++cell)
    if (groupsOf[cell] != 1) return base::Format("cell {0} is in {1} groups", cell, groupsOf[cell]);
  return {};
}

Fault FindClueFault(const LevelConfig& config) {
  const std::size_t count = config.CellCount();
  if (config.CellsKeysVerticalData.size() != count || config.CellsKeysHorizontalData.size() != count)
    return "clues that do not fit the board";
  if (!AreOnBoard(config.DeadPoints, config)) return "a clue cell outside the board";
  for (int i = 0; i < config.CellCount(); ++i) {
    const bool isBorder = i < config.Width || i % config.Width == 0;
    if (isBorder && config.CellsData[i] != 0) return base::Format("no clue before cell {0}", i);
    if (config.CellsData[i] == 0 && config.CellsVisibilityData[i] != 0)
      return base::Format("a digit in clue cell {0}", i);
  }
  return {};
}

Fault FindVariantFault(const LevelConfig& config) {
  switch (config.Mode) {
    case GameMode::Classic:
      return {};
    case GameMode::Killer:
    case GameMode::Jigsaw:
      return FindGroupFault(config);
    case GameMode::MoreLess:
      if (std::ssize(config.SignsInfo) < 4 * config.CellCount()) return "too few signs for the board";
      return {};
    case GameMode::Kakuro:
      return FindClueFault(config);
    case GameMode::EvenOdd:
      if (!AreOnBoard(config.EvenCells, config)) return "an even cell outside the board";
      return {};
    case GameMode::MathPuzzle:
      break;
  }
  return "not a board game";
}

}  // namespace

Fault FindError(const LevelConfig& config) {
  if (auto fault = FindSizeFault(config)) return fault;
  if (auto fault = FindDigitFault(config)) return fault;
  if (HasBoxes(config.Mode))
    if (auto fault = FindBoxFault(config)) return fault;
  return FindVariantFault(config);
}

}  // namespace game
