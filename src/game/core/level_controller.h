// One game from its start to its end: saves it, notices when it is won, lost or full of errors, gives the
// second chance, and tells everybody who has to know.
#pragma once

#include <memory>

#include "game/core/i_board_controller.h"
#include "game/core/level_services.h"
#include "game/core/score_handler.h"

namespace game {

class LevelController {
 public:
  static constexpr int SecondChanceAdditionalTimeInSeconds = 60;

  LevelController(IBoardController& board, const LevelServices& services);
  ~LevelController();

  // A new game, or one to continue.
  void Initialize(LevelConfig config, std::shared_ptr<ILevelMetaInfo> metaInfo);
  void Initialize(LevelConfig config, std::shared_ptr<LevelData> data,
                  std::shared_ptr<ILevelMetaInfo> metaInfo);
  void Unsubscribe();  // lets the companions of the level go
  void Close();        // writes what is not saved yet and ends the game on this board

  void StartTimer();
  void Pause();
  void Resume();
  void MockPauseState(bool value);
  void SecondChance();
  // Raises `WrongSolution` when the board is full but wrong and nothing else tells the player.
  void CheckWrongSolution(const CellChangedMeta* meta);

  // The scene that shows the board calls these.
  void Update();    // once a frame
  void EndFrame();  // after everything else in the frame
  void OnApplicationPause(bool paused);
  void OnApplicationFocus(bool hasFocus);

  IBoardController& BoardController() { return _board; }
  const std::shared_ptr<ILevelMetaInfo>& LevelMetaInfo() const { return _metaInfo; }
  IScoreHandler& ScoreHandler();

  bool IsStartMessageShown = false;

  base::Signal<> Resolved;
  base::Signal<FailReason> Failed;
  base::Signal<const CellChangedMeta*> WrongSolution;  // none when a game opens that way

  // Right cells over all cells.
  static float CalculateLevelProgress(const IBoardModel& model);

 private:
  IBoardController& _board;
  LevelServices _services;
  std::shared_ptr<ILevelMetaInfo> _metaInfo;
};

}  // namespace game
