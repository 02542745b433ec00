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
  // Throws std::invalid_argument if `data` is null, or if FindError() reports an error in the puzzle or the
  // data.
  BoardModel(LevelConfig config, std::shared_ptr<LevelData> data, const IGameplayRules& rules);
  BoardModel(const BoardModel&) = delete;
  BoardModel& operator=(const BoardModel&) = delete;

  // Selects the first cell that the player can fill. Called when a new level starts.
  void InitializeDataSelectedCell();

  LevelConfig& Config() { return _config; }
  const LevelConfig& Config() const { return _config; }
  LevelData& Data() { return *_data; }
  const LevelData& Data() const { return *_data; }
  BoardModelCells& Cells() { return _cells; }
  const BoardModelCells& Cells() const { return _cells; }
  BoardModelEdits& Edits() { return _edits; }
  const BoardModelEdits& Edits() const { return _edits; }
  const BoardZones& Zones() const { return _zones; }

  // Returns a setting as it applies to this level. It may differ from the player's own setting (see
  // LocalLevelSettings).
  bool GetSettingsValue(base::SettingsItemType item) const;
  CellPosition GetInverseFlattenIndex(int index) const;

  // Returns a flag for each complete row, column, box, region, cage or run that contains the cell, plus
  // `AllComplete` if the whole board is complete. Sets `boxOfCell` if the variant has boxes. If mistakes
  // aren't checked, wrong digits count as correct, except in a killer cage with a wrong sum if the game
  // checks sums.
  EventType CheckFullElement(CellPosition position, Nonet& boxOfCell) const;
  bool IsResolved() const;
  // Appends the digits of which all copies are on the board, in ascending order. Assumes that the solution
  // contains each digit `MaxNumber` times, which isn't true for kakuro.
  void GetUsedNumbers(std::vector<int>& numbers) const;
  // Returns how many more copies of this digit the board needs, under the same assumption.
  int GetCountUsedNumber(int number) const;
  // Returns false if there is no move to undo.
  bool Undo();

  // The timer runs from StartTimer() to PauseTimer(), but stops while it is frozen, for example during an
  // advertisement (see TimerFreezeFactors).
  void StartTimer();
  void PauseTimer();
  void UpdateTimer() { _timer.Update(); }  // call this once per frame
  bool IsPaused() const { return _isPaused; }
  game::TimerFreezeFactors TimerFreezeFactors() const { return _timer.FreezeFactors(); }
  void SetTimerFreezeFactors(game::TimerFreezeFactors factors) { _timer.SetFreezeFactors(factors); }

  game::BoardState BoardState() const { return _boardState; }
  void AddBoardState(game::BoardState state) { SetBoardState(_boardState | state); }
  void RemoveBoardState(game::BoardState state) { SetBoardState(_boardState & ~state); }
  // Calls `callback` once, as soon as `awaitedState` is set (or cleared, if `value` is false). If that is
  // already the case, calls it immediately.
  void AddConditionedBoardStateListener(game::BoardState awaitedState, bool value,
                                        std::function<void()> callback);
  void ClearBoardStateListeners() { _boardStateListeners.clear(); }

  // Each change raises CellChanged first. Then mistakes are counted, and AfterCellChanged is raised.
  // AfterCellStateChanged follows only if a digit was placed, or if undo changed a digit.
  base::Signal<const CellChangedMeta&> CellChanged;
  base::Signal<const CellChangedMeta&> AfterCellChanged;
  base::Signal<const CellChangedMeta&, CellState> AfterCellStateChanged;
  base::Signal<float> TimerTick;  // the total play time in seconds
  base::Signal<> BoardStateChanged;

  // Only for BoardModelCells and BoardModelEdits. They call SaveState() before each move by the player, so
  // that it can be undone, and RaiseCellEvents() after each change.
  void SaveState();
  void RaiseCellEvents(const CellChangedMeta& meta);

 private:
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
