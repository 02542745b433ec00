// The values of a board, and how each is judged. Every operation takes a flat index, or a position such as
// {x, y}.
#pragma once

#include "game/core/level/level_data.h"

namespace game {

class BoardModel;

class BoardModelCells {
 public:
  BoardModelCells(BoardModel& model, const LevelConfig& config, LevelData& data, const IGameplayRules& rules);

  int IndexOf(CellPosition at) const { return _config.IndexOf(at); }

  // Neither given nor locked by a hint or the autocomplete.
  bool IsCellMutable(int index) const;
  int GetCellAnswer(int index) const { return _config.CellsData[index]; }
  // The digit, 0 when empty; `raw` is the stored value, which is higher for a locked digit.
  int GetCell(int index, bool raw = false) const;
  CellState GetCellState(int index) const { return Judge(index, AreMistakesChecked()); }
  // The same, but a wrong digit is an `Error` also while mistakes are not checked.
  CellState GetCellStateForTrigger(int index) const { return StateOf(index, true); }
  bool IsCellFilledAndOk(int index) const { return IsCellFilledAndOk(index, AreMistakesChecked()); }
  void SetRewardedCell(int index) { _data.RewardedCells[index] = true; }
  bool IsCellRewarded(int index) const { return _data.RewardedCells[index]; }

  void SetCell(int index, int value, PlacedBy by = PlacedBy::Player);
  // False when there was nothing to clear or the cell is fixed.
  bool ClearCell(int index);

  bool IsCellMutable(CellPosition at) const { return IsCellMutable(IndexOf(at)); }
  int GetCellAnswer(CellPosition at) const { return GetCellAnswer(IndexOf(at)); }
  int GetCell(CellPosition at, bool raw = false) const { return GetCell(IndexOf(at), raw); }
  CellState GetCellState(CellPosition at) const { return GetCellState(IndexOf(at)); }
  bool IsCellFilledAndOk(CellPosition at) const { return IsCellFilledAndOk(IndexOf(at)); }
  void SetRewardedCell(CellPosition at) { SetRewardedCell(IndexOf(at)); }
  bool IsCellRewarded(CellPosition at) const { return IsCellRewarded(IndexOf(at)); }
  void SetCell(CellPosition at, int value, PlacedBy by = PlacedBy::Player) {
    SetCell(IndexOf(at), value, by);
  }
  bool ClearCell(CellPosition at) { return ClearCell(IndexOf(at)); }

  bool IsAllCellsFull() const;
  int CountEmptyCells() const;    // empty or wrong
  int CountCorrectCells() const;  // given ones included
  int CountPresetCells() const;

  // For many cells at once: the setting is read only once.
  bool AreMistakesChecked() const;
  bool IsCellFilledAndOk(int index, bool mistakesChecked) const {
    const CellState state = Judge(index, mistakesChecked);
    return state == CellState::Ok || state == CellState::Constant;
  }

 private:
  CellState Judge(int index, bool mistakesChecked) const;
  CellState StateOf(int index, bool mistakesChecked) const;
  bool IsCageSumWrong(int index) const;

  BoardModel& _model;
  const LevelConfig& _config;
  LevelData& _data;
  const IGameplayRules& _rules;
  const bool _judgesCageSums;
};

using IBoardModelCells = BoardModelCells;

}  // namespace game
