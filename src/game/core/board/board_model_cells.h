// The values of a board, and how each is judged.
#pragma once

#include "game/core/board/i_board_model.h"

namespace game {

class BoardModel;

class BoardModelCells final : public IBoardModelCells {
 public:
  BoardModelCells(BoardModel& model, const LevelConfig& config, LevelData& data, const IGameplayRules& rules);

  using IBoardModelCells::ClearCell;
  using IBoardModelCells::GetCell;
  using IBoardModelCells::GetCellAnswer;
  using IBoardModelCells::GetCellState;
  using IBoardModelCells::IsCellFilledAndOk;
  using IBoardModelCells::IsCellMutable;
  using IBoardModelCells::IsCellRewarded;
  using IBoardModelCells::SetCell;
  using IBoardModelCells::SetRewardedCell;

  int IndexOf(CellPosition at) const override { return _config.IndexOf(at.x, at.y); }
  bool IsCellMutable(int index) const override;
  int GetCellAnswer(int index) const override { return _config.CellsData[index]; }
  int GetCell(int index, bool raw = false) const override;
  CellState GetCellState(int index) const override { return Judge(index, AreMistakesChecked()); }
  CellState GetCellStateForTrigger(int index) const override { return StateOf(index, true); }
  bool IsCellFilledAndOk(int index) const override { return IsCellFilledAndOk(index, AreMistakesChecked()); }
  void SetRewardedCell(int index) override { _data.RewardedCells[index] = true; }
  bool IsCellRewarded(int index) const override { return _data.RewardedCells[index]; }

  void SetCell(int index, int value, bool hint, bool autocomplete) override;
  bool ClearCell(int index) override;

  bool IsAllCellsFull() const override;
  int CountEmptyCells() const override;
  int CountCorrectCells() const override;
  int CountPresetCells() const override;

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

}  // namespace game
