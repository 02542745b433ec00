/*
 * Checks a loaded puzzle and describes the first problem found as text. FindError goes from the
 * general checks to those of the game mode, and the order matters: once the size check has passed,
 * the side lengths are in range and the digits and marks have one entry per cell, so later checks
 * can index them by cell. An empty result means that no check objected.
 */
#include "game/core/level/level_config.h"

#include <algorithm>
#include <span>

#include "base/text.h"

namespace game {

using base::GameMode;
using ErrorText = std::optional<std::string>;

bool HasBoxes(GameMode mode) {
  return mode == GameMode::Classic || mode == GameMode::Killer || mode == GameMode::MoreLess ||
         mode == GameMode::EvenOdd;
}

namespace {

constexpr int MaxSideLength = 32;

ErrorText FindSizeError(const LevelConfig& config) {
  const auto isValidLength = [](int length) { return length >= 1 && length <= MaxSideLength; };
  // Comes before CellCount() is used, so the product below is positive and at most 32 x 32 = 1024.
  if (!isValidLength(config.Width) || !isValidLength(config.Height))
    return base::Format("a board of {0} x {1} cells", config.Width, config.Height);
  if (config.MaxNumber < 1 || config.MaxNumber > LevelConfig::LargestNumber)
    return base::Format("digits up to {0}", config.MaxNumber);
  const std::size_t cellCount = config.CellCount();
  if (config.CellsData.size() != cellCount || config.CellsVisibilityData.size() != cellCount)
    return base::Format("{0} digits and {1} marks for {2} cells", config.CellsData.size(),
                        config.CellsVisibilityData.size(), cellCount);
  return {};
}

ErrorText FindDigitError(const LevelConfig& config) {
  // A 0 in the solution is what makes IsClueCell() true, so it is accepted for kakuro only.
  const int minDigit = config.Mode == GameMode::Kakuro ? 0 : 1;
  for (const int digit : config.CellsData)
    if (digit < minDigit || digit > config.MaxNumber) return base::Format("the digit {0}", digit);
  return {};
}

ErrorText FindBoxError(const LevelConfig& config) {
  const int boxWidth = config.NonetWidth, boxHeight = config.NonetHeight;
  // The tests for less than 1 must stay in front, since a remainder by 0 is undefined. A width of
  // 9 with boxes 2 wide fails because 9 % 2 is 1.
  if (boxWidth < 1 || boxHeight < 1 || config.Width % boxWidth != 0 || config.Height % boxHeight != 0)
    return base::Format("boxes of {0} x {1} cells do not fill the board", boxWidth, boxHeight);
  return {};
}

bool AreOnBoard(std::span<const int> cells, const LevelConfig& config) {
  // True for an empty list, so a board without any even cells passes.
  return std::ranges::all_of(cells, [&](int cell) { return cell >= 0 && cell < config.CellCount(); });
}

// Each cell must be in exactly one group (a killer cage or a jigsaw region).
ErrorText FindGroupError(const LevelConfig& config) {
  std::vector<int> groupCountOfCell(config.CellCount());
  for (const auto& group : config.Groups) {
    // Must come before the counting, which uses the cells as indexes.
    if (!AreOnBoard(group, config)) return "a group with a cell outside the board";
    for (const int cell : group) ++groupCountOfCell[cell];
  }
  // Finds gaps and overlaps alike: a cell left out has the count 0, and one in two groups, or
  // listed twice in one, has 2.
  for (int cell = 0; cell < config.CellCount(); ++cell)
    if (groupCountOfCell[cell] != 1)
      return base::Format("cell {0} is in {1} groups", cell, groupCountOfCell[cell]);
  return {};
}

ErrorText FindClueError(const LevelConfig& config) {
  const std::size_t cellCount = config.CellCount();
  if (config.CellsKeysVerticalData.size() != cellCount || config.CellsKeysHorizontalData.size() != cellCount)
    return "clues that do not fit the board";
  // Only the range of `DeadPoints` is checked. The tests below recognise a clue cell by its 0 in
  // the solution.
  if (!AreOnBoard(config.DeadPoints, config)) return "a clue cell outside the board";
  for (int cell = 0; cell < config.CellCount(); ++cell) {
    // With a width of 10, cells 0 to 9 are the first row, and 10, 20 and so on continue the first
    // column. A run starting there would have no cell before it to hold its clue.
    const bool isInFirstRowOrColumn = cell < config.Width || cell % config.Width == 0;
    if (isInFirstRowOrColumn && !config.IsClueCell(cell))
      return base::Format("no clue before cell {0}", cell);
    if (config.IsClueCell(cell) && config.IsGiven(cell))
      return base::Format("a digit in clue cell {0}", cell);
  }
  return {};
}

ErrorText FindVariantError(const LevelConfig& config) {
  switch (config.Mode) {
    case GameMode::Classic:
      return {};
    case GameMode::Killer:
    case GameMode::Jigsaw:
      return FindGroupError(config);
    case GameMode::MoreLess: {
      constexpr int SignsPerCell = 4;
      // A 9 x 9 board needs at least 4 x 81 = 324 characters; a longer text is accepted.
      if (std::ssize(config.SignsInfo) < SignsPerCell * config.CellCount())
        return "too few signs for the board";
      return {};
    }
    case GameMode::Kakuro:
      return FindClueError(config);
    case GameMode::EvenOdd:
      if (!AreOnBoard(config.EvenCells, config)) return "an even cell outside the board";
      return {};
    case GameMode::MathPuzzle:
      break;
  }
  // Reached by `MathPuzzle`, and also by a mode value that matches none of the cases.
  return "not a board game";
}

}  // namespace

ErrorText FindError(const LevelConfig& config) {
  if (auto error = FindSizeError(config)) return error;
  if (auto error = FindDigitError(config)) return error;
  if (HasBoxes(config.Mode))
    if (auto error = FindBoxError(config)) return error;
  return FindVariantError(config);
}

}  // namespace game
