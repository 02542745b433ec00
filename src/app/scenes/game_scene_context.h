// The scene of a running level. If the player closes the game here and soon returns, the next launch reopens
// the level, unless it belongs to an event.
#pragma once

#include "app/scenes/scene_context.h"
#include "game/flow/absence/game_quit_data.h"
#include "game/flow/end/game_end_controller.h"
#include "game/flow/play/fast_mode.h"
#include "game/flow/scenes/game_manager.h"

namespace app {

class GameSceneContext final : public BaseSceneContext {
 public:
  void Describe(engine::Fields& fields) override;  // fields: windowsManager, gameManager
  void OnStart() override;
  void OnPause(bool isPaused) override;

 protected:
  void InitContainer() override;
  void OnUnload() override;

 private:
  void BindServices();
  void CreateGameEndController();
  void RememberLevelForNextLaunch();
  bool OpenGameWindow();

  base::Ref<game::GameManager> _gameManager;
  std::optional<game::GameEndController> _gameEndController;
};

// Returns the data that the next launch needs to reopen this level.
game::GameData DescribeLevelForNextLaunch(const game::ILevelMetaInfo* level);

}  // namespace app
