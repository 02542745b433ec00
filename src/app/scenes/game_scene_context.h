// The scene of a level. While it stands, the next start opens the same level again.
#pragma once

#include "app/scenes/scene_context.h"
#include "game/flow/absence/game_quit_data.h"
#include "game/flow/end/game_end_controller.h"
#include "game/flow/play/fast_mode.h"
#include "game/flow/scenes/game_manager.h"

namespace app {

class GameSceneContext final : public BaseSceneContext {
 public:
  void Describe(engine::Fields& fields) override;  // windowsManager, gameManager
  void OnStart() override;
  void OnPause(bool isPaused) override;

 protected:
  void InitContainer() override;
  void OnUnload() override;

 private:
  void MakeGameEnd();
  bool OpenGameWindow();

  base::Ref<game::GameManager> _gameManager;
  std::optional<game::GameEndController> _gameEnd;
};

// What the next start needs to know to open a level of this kind.
game::GameData DescribeLevel(const game::ILevelMetaInfo* level);

}  // namespace app
