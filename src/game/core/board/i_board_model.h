// A running board: its puzzle, the player's state, every way to change it, and what it tells of changes.
// Screens, hints and rules reach the board only through these three interfaces.
#pragma once

#include <functional>
#include <vector>

#include "game/core/level/level_data.h"

namespace game {

// The values. Every operation takes a flat index, or a position such as {x, y}.
class IBoardModelCells {
 public:
  virtual ~IBoardModelCells() = default;

  virtual int IndexOf(CellPosition at) const = 0;

  // Neither given nor locked by a hint or the autocomplete.
  virtual bool IsCellMutable(int index) const = 0;
  virtual int GetCellAnswer(int index) const = 0;
  // The digit, 0 when empty; `raw` is the stored value, which is higher for a locked digit.
  virtual int GetCell(int index, bool raw = false) const = 0;
  virtual CellState GetCellState(int index) const = 0;
  // The same, but a wrong digit is an `Error` also while mistakes are not checked.
  virtual CellState GetCellStateForTrigger(int index) const = 0;
  virtual bool IsCellFilledAndOk(int index) const = 0;
  virtual void SetRewardedCell(int index) = 0;
  virtual bool IsCellRewarded(int index) const = 0;

  // The player's digit can be taken back; one by `hint` or `autocomplete` is locked.
  virtual void SetCell(int index, int value, bool hint, bool autocomplete) = 0;
  // False when there was nothing to clear or the cell is fixed.
  virtual bool ClearCell(int index) = 0;

  virtual bool IsAllCellsFull() const = 0;
  virtual int CountEmptyCells() const = 0;    // empty or wrong
  virtual int CountCorrectCells() const = 0;  // given ones included
  virtual int CountPresetCells() const = 0;

  bool IsCellMutable(CellPosition at) const { return IsCellMutable(IndexOf(at)); }
  int GetCellAnswer(CellPosition at) const { return GetCellAnswer(IndexOf(at)); }
  int GetCell(CellPosition at, bool raw = false) const { return GetCell(IndexOf(at), raw); }
  CellState GetCellState(CellPosition at) const { return GetCellState(IndexOf(at)); }
  bool IsCellFilledAndOk(CellPosition at) const { return IsCellFilledAndOk(IndexOf(at)); }
  void SetRewardedCell(CellPosition at) { SetRewardedCell(IndexOf(at)); }
  bool IsCellRewarded(CellPosition at) const { return IsCellRewarded(IndexOf(at)); }
  void SetCell(CellPosition at, int value, bool hint, bool autocomplete) {
    SetCell(IndexOf(at), value, hint, autocomplete);
  }
  bool ClearCell(CellPosition at) { return ClearCell(IndexOf(at)); }
};

// The notes: bit d of a mask is note d.
class IBoardModelEdits {
 public:
  virtual ~IBoardModelEdits() = default;

  virtual int GetBits(int index) const = 0;  // without the mark of the smart hint
  int GetBits(CellPosition at) const { return GetBits(IndexOf(at)); }

  virtual void ToggleEdit(int x, int y, int value, bool hint = false) = 0;
  // Empties the cell. Notes placed by a `hint` carry its mark and survive an undo.
  virtual void SetEditsBits(int x, int y, int bits, bool hint) = 0;
  // True when the note was there.
  virtual bool RemoveEdit(int index, int value) = 0;
  bool RemoveEdit(CellPosition at, int value) { return RemoveEdit(IndexOf(at), value); }
  // Takes a placed digit out of the notes of every cell that sees it.
  virtual void RemoveEditsAfterSet(int x, int y, int value) = 0;

 protected:
  virtual int IndexOf(CellPosition at) const = 0;
};

class IBoardModel {
 public:
  virtual ~IBoardModel() = default;

  virtual LevelConfig& Config() = 0;
  virtual const LevelConfig& Config() const = 0;
  virtual LevelData& Data() = 0;
  virtual const LevelData& Data() const = 0;
  virtual IBoardModelCells& Cells() = 0;
  virtual const IBoardModelCells& Cells() const = 0;
  virtual IBoardModelEdits& Edits() = 0;
  virtual const IBoardModelEdits& Edits() const = 0;

  virtual bool GetSettingsValue(base::SettingsItemType item) const = 0;  // as this game sees it
  virtual CellPosition GetInverseFlattenIndex(int index) const = 0;

  // The completed units that hold the cell, and its box.
  virtual EventType CheckFullElement(CellPosition at, CellPosition& nonetStart,
                                     CellPosition& nonetEnd) const = 0;
  virtual bool IsResolved() const = 0;
  // Appends every digit that stands on the board often enough, ascending.
  virtual void GetUsedNumbers(std::vector<int>& numbers) const = 0;
  virtual int GetCountUsedNumber(int number) const = 0;  // how many are still to be placed
  // False when there is nothing to take back.
  virtual bool Undo() = 0;

  // The timer runs from Start to Pause, except while anything freezes it.
  virtual void StartTimer() = 0;
  virtual void PauseTimer() = 0;
  virtual void UpdateTimer() = 0;  // once a frame
  virtual bool IsPaused() const = 0;
  virtual game::TimerFreezeFactors TimerFreezeFactors() const = 0;
  virtual void SetTimerFreezeFactors(game::TimerFreezeFactors factors) = 0;

  virtual game::BoardState BoardState() const = 0;
  virtual void AddBoardState(game::BoardState state) = 0;
  virtual void RemoveBoardState(game::BoardState state) = 0;
  // Calls back once, as soon as `state` is set (or, with `value` false, not set): at once if it is so.
  virtual void AddConditionedBoardStateListener(game::BoardState state, bool value,
                                                std::function<void()> callback) = 0;
  virtual void ClearBoardStateListeners() = 0;

  // One change raises these three in this order; the last one only for changed values. Mistakes are
  // already counted when `AfterCellChanged` comes.
  base::Signal<CellChangedMeta&> CellChanged;
  base::Signal<CellChangedMeta&> AfterCellChanged;
  base::Signal<CellChangedMeta&, CellState> AfterCellStateChanged;
  base::Signal<float> TimerTick;  // seconds played
  base::Signal<> BoardStateChanged;
};

}  // namespace game
