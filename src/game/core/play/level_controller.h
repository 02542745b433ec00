// One game from its start to its end: notices when it is won, lost or full of errors, gives the second
// chance, and tells everybody who has to know. When the game is saved is in save_mark.h.
#pragma once

#include <memory>

#include "base/ref.h"
#include "base/scope.h"
#include "game/core/autocomplete/autocomplete_manager.h"
#include "game/core/board/board_controller.h"
#include "game/core/play/level_services.h"
#include "game/core/play/save_mark.h"
#include "game/core/play/score_handler.h"

namespace game {

class LevelController : public base::Tracked {
 public:
  static constexpr int SecondChanceAdditionalTimeInSeconds = 60;

  // Board and services must outlive it.
  LevelController(game::BoardController& board, const LevelServices& services);
  ~LevelController();
  LevelController(const LevelController&) = delete;
  LevelController& operator=(const LevelController&) = delete;

  // A new game, or one to continue.
  void Initialize(LevelConfig config, std::shared_ptr<ILevelMetaInfo> metaInfo);
  void Initialize(LevelConfig config, std::shared_ptr<LevelData> data,
                  std::shared_ptr<ILevelMetaInfo> metaInfo);
  void Unsubscribe();  // lets the companions of the level go
  void Close();        // writes what is not saved yet and ends the game on this board

  void StartTimer();
  void Pause() { _board.Pause(); }
  void Resume() { _board.Resume(); }
  void MockPauseState(bool value) { _board.MockPauseState(value); }
  void SecondChance();
  // Raises `WrongSolution` when the board is full but wrong and nothing else tells the player.
  void CheckWrongSolution(const CellChangedMeta* meta);

  // The scene that shows the board calls these.
  void Update();    // once a frame
  void EndFrame();  // after everything else in the frame
  void OnApplicationPause(bool paused);
  void OnApplicationFocus(bool hasFocus);

  game::BoardController& BoardController() { return _board; }
  const std::shared_ptr<ILevelMetaInfo>& LevelMetaInfo() const { return _metaInfo; }
  game::ScoreHandler* ScoreHandler() { return _score.get(); }  // none before the first game

  bool IsStartMessageShown = false;

  base::Signal<> Resolved;
  base::Signal<FailReason> Failed;
  base::Signal<const CellChangedMeta*> WrongSolution;  // none when a game opens that way

 private:
  void InitializeInternal(std::shared_ptr<ILevelMetaInfo> metaInfo);
  void Uninitialize();
  void SettlePendingLoss();

  void OnAfterCellChanged(const CellChangedMeta& meta);
  void OnTimerTick(float time);
  void OnResolved();
  CurrentTrend RegisterWin();  // with the trends
  void LevelFailed(FailReason reason);
  base::LevelSignalData SignalData(float time) const;

  game::BoardController& _board;
  LevelServices _services;
  TrendRegistrant _trendRegistrant;
  AutocompleteManager _autocomplete;
  SaveMark _saveMark;
  std::shared_ptr<ILevelMetaInfo> _metaInfo;
  std::shared_ptr<BoardModel> _model;
  std::unique_ptr<game::ScoreHandler> _score;
  FailReason _failReason = FailReason::None;
  base::Scope _subscriptions;
  base::Subscription _scoreChanged;
  base::Scope _lifetime;  // for callbacks that others keep
};

}  // namespace game
