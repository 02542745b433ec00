// The one owner of a running game's state, for all six variants. What differs between them is in the
// puzzle's zones (board_zones.h); the values and the notes have a class each.
#pragma once

#include <memory>

#include "game/core/board/board_model_cells.h"
#include "game/core/board/board_model_edits.h"
#include "game/core/board/board_zones.h"
#include "game/core/board/i_board_model.h"
#include "game/core/play/timer.h"

namespace game {

class BoardModel final : public IBoardModel {
 public:
  // Throws std::invalid_argument for a puzzle or state in which FindFault() finds one.
  BoardModel(LevelConfig config, std::shared_ptr<LevelData> data, const IGameplayRules& rules);

  // Selects the first cell that the player can fill; for new games.
  void InitializeDataSelectedCell();

  LevelConfig& Config() override { return _config; }
  const LevelConfig& Config() const override { return _config; }
  LevelData& Data() override { return *_data; }
  const LevelData& Data() const override { return *_data; }
  BoardModelCells& Cells() override { return _cells; }
  const BoardModelCells& Cells() const override { return _cells; }
  BoardModelEdits& Edits() override { return _edits; }
  const BoardModelEdits& Edits() const override { return _edits; }
  const BoardZones& Zones() const { return _zones; }

  bool GetSettingsValue(base::SettingsItemType item) const override;
  CellPosition GetInverseFlattenIndex(int index) const override;
  EventType CheckFullElement(CellPosition at, CellPosition& nonetStart,
                             CellPosition& nonetEnd) const override;
  bool IsResolved() const override;
  void GetUsedNumbers(std::vector<int>& numbers) const override;
  int GetCountUsedNumber(int number) const override;
  bool Undo() override;

  void StartTimer() override;
  void PauseTimer() override;
  void UpdateTimer() override { _timer.Update(); }
  bool IsPaused() const override { return _isPaused; }
  game::TimerFreezeFactors TimerFreezeFactors() const override { return _timer.FreezeFactors(); }
  void SetTimerFreezeFactors(game::TimerFreezeFactors factors) override { _timer.SetFreezeFactors(factors); }

  game::BoardState BoardState() const override { return _boardState; }
  void AddBoardState(game::BoardState state) override { SetBoardState(_boardState | state); }
  void RemoveBoardState(game::BoardState state) override { SetBoardState(_boardState & ~state); }
  void AddConditionedBoardStateListener(game::BoardState state, bool value,
                                        std::function<void()> callback) override;
  void ClearBoardStateListeners() override { _boardStateListeners.clear(); }

  // For the values and the notes: the undo step before a player's move, and the events after any.
  void SaveState();
  void RaiseCellEvents(CellChangedMeta& meta);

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

}  // namespace game
