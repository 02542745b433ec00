// Sample data of a level that was saved while it was being played.
#pragma once

#include "serialization/records/level_config.h"
#include "serialization/records/level_data.h"

namespace serialization {

inline std::vector<int> NumbersFrom(int first, int count) {
  std::vector<int> numbers(static_cast<std::size_t>(count));
  for (int& number : numbers) number = first++;
  return numbers;
}

inline ClassicLevelSaveData SavedGame(int side, int undoSteps) {
  const int cells = side * side;
  ClassicLevelSaveData game;
  game.LocalSettings = {.ErrorsLimit = true, .Type = 1};
  game.Statistics = {.Mistakes = 1, .AllMistakes = 2, .TimePlayed = 61.5f, .Score = 1250, .Turns = 41};
  game.Analytics.FastModeFilledCell = {7, 3};
  game.Cells = NumbersFrom(0, cells);
  game.Edits = NumbersFrom(1000, cells);
  game.RewardedCells.assign(static_cast<std::size_t>(cells), true);
  game.SelectedCellPosition = {.X = 2, .Y = 1};
  game.FastMode = 2;
  game.HintsCount = 1;
  for (int step = 0; step < undoSteps; ++step)
    game.History.push_back({NumbersFrom(step, cells), NumbersFrom(step + 1, cells), {.X = step, .Y = 0}});
  return game;
}

inline ClassicLevelSaveConfig SavedConfig(int side) {
  ClassicLevelSaveConfig config;
  config.LevelId = 4711;
  config.CellsData = NumbersFrom(0, side * side);
  config.CellsVisibilityData = NumbersFrom(5, side * side);
  config.Height = config.Width = config.MaxNumber = side;
  return config;
}

}  // namespace serialization
