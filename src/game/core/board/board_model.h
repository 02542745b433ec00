// The board of a running level: the puzzle, the player's digits and notes, the undo history and the timer.
// Use Cells() to change digits and Edits() to change notes.
#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "game/core/board/board_model_cells.h"
#include "game/core/board/board_model_edits.h"
#include "game/core/board/board_zones.h"
#include "game/core/play/timer.h"

namespace game {

class BoardModel {
 public:
  // Throws std::invalid_argument if the puzzle or `data` is invalid.
  BoardModel(LevelConfig config, std::shared_ptr<LevelData> data, const IGameplayRules& rules);
  BoardModel(const BoardModel&) = delete;
  BoardModel& operator=(const BoardModel&) = delete;

  // Selects the first cell that the player can fill. Called when a new level starts.
  void InitializeDataSelectedCell();

  const LevelConfig& Config() const { return _config; }
  // Gives the player more time for this level.
  void AddTimeLimit(int seconds) { _config.AddTimeLimit(seconds); }
  LevelData& Data() { return *_data; }
  const LevelData& Data() const { return *_data; }
  BoardModelCells& Cells() { return _cells; }
  const BoardModelCells& Cells() const { return _cells; }
  BoardModelEdits& Edits() { return _edits; }
  const BoardModelEdits& Edits() const { return _edits; }
  const BoardZones& Zones() const { return _zones; }

  // Returns a setting for this level. Some levels override the player's own settings.
  bool GetSettingsValue(base::SettingsItemType item) const;
  CellPosition GetInverseFlattenIndex(int index) const;

  // Returns a flag for each complete row, column, box and so on that contains the cell, plus `AllComplete` if
  // the whole board is complete. Sets `boxOfCell` if the board has boxes. If mistakes aren't checked, wrong
  // digits count as correct, but the sums of killer cages may still be checked.
  EventType CheckFullElement(CellPosition position, Nonet& boxOfCell) const;
  bool IsResolved() const;
  // Appends the digits whose copies are all on the board, in ascending order. Don't call this for kakuro,
  // where digits don't occur equally often.
  void GetUsedNumbers(std::vector<int>& numbers) const;
  // Returns how many copies of the digit are still missing, not how many are on the board. Don't call this
  // for kakuro.
  int GetCountUsedNumber(int number) const;
  // Returns false if there is no move to undo.
  bool Undo();

  // The timer runs between StartTimer() and PauseTimer(), except while it is frozen, for example during an
  // advertisement.
  void StartTimer();
  void PauseTimer();
  void UpdateTimer() { _timer.Update(); }  // call this once per frame
  bool IsPaused() const { return _isPaused; }
  game::TimerFreezeFactors TimerFreezeFactors() const { return _timer.FreezeFactors(); }
  void SetTimerFreezeFactors(game::TimerFreezeFactors factors) { _timer.SetFreezeFactors(factors); }

  game::BoardState BoardState() const { return _boardState; }
  void AddBoardState(game::BoardState state) { SetBoardState(_boardState | state); }
  void RemoveBoardState(game::BoardState state) { SetBoardState(_boardState & ~state); }
  // Calls `callback` once, when `awaitedState` is set (or cleared, if `value` is false). Calls it immediately
  // if that is already the case.
  void AddConditionedBoardStateListener(game::BoardState awaitedState, bool value,
                                        std::function<void()> callback);
  void ClearBoardStateListeners() { _boardStateListeners.clear(); }

  // For each change to a cell, these three signals are raised in this order. AfterCellStateChanged is only
  // raised if a digit was placed, or if undo changed a digit.
  base::Signal<const CellChangedMeta&> CellChanged;
  base::Signal<const CellChangedMeta&> AfterCellChanged;
  base::Signal<const CellChangedMeta&, CellState> AfterCellStateChanged;
  base::Signal<float> TimerTick;  // the total play time in seconds
  base::Signal<> BoardStateChanged;

 private:
  // These two classes make the moves. They call SaveState() before each move, so that it can be undone, and
  // RaiseCellEvents() after each change.
  friend class BoardModelCells;
  friend class BoardModelEdits;
  void SaveState();
  void RaiseCellEvents(const CellChangedMeta& meta);

  struct BoardStateListener {
    game::BoardState Flag;
    bool AwaitedValue;
    std::function<void()> Callback;
  };

  void CountMistake(const CellChangedMeta& meta);
  void RaiseUpdatesOfOtherCageCells(const CellChangedMeta& change);
  void RestoreCell(int index, const BoardSnapshot& snapshot);
  int FindNotesToRestore(int index, const BoardSnapshot& snapshot) const;
  void SetBoardState(game::BoardState state);
  std::vector<BoardStateListener> RemoveDueListeners();

  LevelConfig _config;
  std::shared_ptr<LevelData> _data;
  BoardZones _zones;
  BoardModelCells _cells;
  BoardModelEdits _edits;
  Timer _timer;
  base::Subscription _timerTick;
  bool _isPaused = false;
  game::BoardState _boardState = game::BoardState::None;
  std::vector<BoardStateListener> _boardStateListeners;
};

using IBoardModel = BoardModel;

}  // namespace game
