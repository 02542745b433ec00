// Reads and changes the digits on the board, and tells whether they are correct.
#pragma once

#include "game/core/level/level_data.h"

namespace game {

class BoardModel;

class BoardModelCells {
 public:
  BoardModelCells(BoardModel& model, const LevelConfig& config, LevelData& data, const IGameplayRules& rules);

  int IndexOf(CellPosition position) const { return _config.IndexOf(position); }

  // Returns false if the player can't change the cell: digits of the puzzle itself, digits placed by a hint
  // or autocomplete, and kakuro clue cells.
  bool IsCellMutable(int index) const;
  int GetCellAnswer(int index) const { return _config.CellsData[index]; }
  // Returns the digit, or 0 if the cell is empty. If `raw` is true, adds MaxNumber to digits that were placed
  // by a hint or autocomplete.
  int GetCell(int index, bool raw = false) const;
  CellState GetCellState(int index) const { return CalculateState(index, AreMistakesChecked()); }
  // Returns `Error` for a wrong digit even if mistakes aren't checked. Ignores the sums of killer cages.
  CellState GetCellStateForTrigger(int index) const { return CalculateStateIgnoringCageSum(index, true); }
  bool IsCellFilledAndOk(int index) const { return IsCellFilledAndOk(index, AreMistakesChecked()); }
  void SetRewardedCell(int index) { _data.RewardedCells[index] = true; }
  bool IsCellRewarded(int index) const { return _data.RewardedCells[index]; }

  void SetCell(int index, int digit, PlacedBy placedBy = PlacedBy::Player);
  // Removes the digit or the notes of the cell. Returns false if the cell is already empty or can't be
  // changed.
  bool ClearCell(int index);

  bool IsCellMutable(CellPosition position) const { return IsCellMutable(IndexOf(position)); }
  int GetCellAnswer(CellPosition position) const { return GetCellAnswer(IndexOf(position)); }
  int GetCell(CellPosition position, bool raw = false) const { return GetCell(IndexOf(position), raw); }
  CellState GetCellState(CellPosition position) const { return GetCellState(IndexOf(position)); }
  bool IsCellFilledAndOk(CellPosition position) const { return IsCellFilledAndOk(IndexOf(position)); }
  void SetRewardedCell(CellPosition position) { SetRewardedCell(IndexOf(position)); }
  bool IsCellRewarded(CellPosition position) const { return IsCellRewarded(IndexOf(position)); }
  void SetCell(CellPosition position, int digit, PlacedBy placedBy = PlacedBy::Player) {
    SetCell(IndexOf(position), digit, placedBy);
  }
  bool ClearCell(CellPosition position) { return ClearCell(IndexOf(position)); }

  bool IsAllCellsFull() const;
  int CountEmptyCells() const;    // cells that are empty or wrong
  int CountCorrectCells() const;  // including the puzzle's own digits and kakuro clue cells
  int CountPresetCells() const;

  // To check many cells quickly, call AreMistakesChecked() once and pass its result to IsCellFilledAndOk().
  bool AreMistakesChecked() const;
  bool IsCellFilledAndOk(int index, bool mistakesChecked) const {
    const CellState state = CalculateState(index, mistakesChecked);
    return state == CellState::Ok || state == CellState::Constant;
  }

 private:
  CellState CalculateState(int index, bool mistakesChecked) const;
  CellState CalculateStateIgnoringCageSum(int index, bool mistakesChecked) const;
  void StoreDigit(int index, int digit, PlacedBy placedBy);
  CellChangedMeta DescribePlacedDigit(int index, PlacedBy placedBy) const;

  BoardModel& _model;
  const LevelConfig& _config;
  LevelData& _data;
  const IGameplayRules& _rules;
  const bool _marksWrongCageSums;
};

using IBoardModelCells = BoardModelCells;

}  // namespace game
