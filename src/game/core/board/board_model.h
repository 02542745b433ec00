// A running board: its puzzle, the player's state, every way to change it, and what it tells of changes. It
// serves all six variants: what differs between them is in the puzzle's zones (board_zones.h). The values and
// the notes have a class each.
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
  // Throws std::invalid_argument for a puzzle or state in which FindFault() finds one.
  BoardModel(LevelConfig config, std::shared_ptr<LevelData> data, const IGameplayRules& rules);
  BoardModel(const BoardModel&) = delete;
  BoardModel& operator=(const BoardModel&) = delete;

  // Selects the first cell that the player can fill; for new games.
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

  bool GetSettingsValue(base::SettingsItemType item) const;  // as this game sees it
  CellPosition GetInverseFlattenIndex(int index) const;

  // The completed units that hold the cell, and its box.
  EventType CheckFullElement(CellPosition at, Nonet& nonet) const;
  bool IsResolved() const;
  // Appends every digit that stands on the board often enough, ascending.
  void GetUsedNumbers(std::vector<int>& numbers) const;
  int GetCountUsedNumber(int number) const;  // how many are still to be placed
  // False when there is nothing to take back.
  bool Undo();

  // The timer runs from Start to Pause, except while anything freezes it.
  void StartTimer();
  void PauseTimer();
  void UpdateTimer() { _timer.Update(); }  // once a frame
  bool IsPaused() const { return _isPaused; }
  game::TimerFreezeFactors TimerFreezeFactors() const { return _timer.FreezeFactors(); }
  void SetTimerFreezeFactors(game::TimerFreezeFactors factors) { _timer.SetFreezeFactors(factors); }

  game::BoardState BoardState() const { return _boardState; }
  void AddBoardState(game::BoardState state) { SetBoardState(_boardState | state); }
  void RemoveBoardState(game::BoardState state) { SetBoardState(_boardState & ~state); }
  // Calls back once, as soon as `state` is set (or, with `value` false, not set): at once if it is so.
  void AddConditionedBoardStateListener(game::BoardState state, bool value, std::function<void()> callback);
  void ClearBoardStateListeners() { _boardStateListeners.clear(); }

  // One change raises these three in this order; the last one only for changed values. Mistakes are
  // already counted when `AfterCellChanged` comes.
  base::Signal<const CellChangedMeta&> CellChanged;
  base::Signal<const CellChangedMeta&> AfterCellChanged;
  base::Signal<const CellChangedMeta&, CellState> AfterCellStateChanged;
  base::Signal<float> TimerTick;  // seconds played
  base::Signal<> BoardStateChanged;

  // For the values and the notes: the undo step before a player's move, and the events after any.
  void SaveState();
  void RaiseCellEvents(const CellChangedMeta& meta);

 private:
  struct BoardStateListener {
    game::BoardState State;
    bool Value;
    std::function<void()> Callback;
  };

  void CountMistake(const CellChangedMeta& meta);
  void RaiseCageUpdates(const CellChangedMeta& meta);
  void RestoreCell(int index, const BoardSnapshot& snapshot);
  void SetBoardState(game::BoardState state);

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
