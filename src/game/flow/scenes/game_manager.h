// Stands in the game's scene and brings the board of a level into it: each variant's board is a scene of its
// own that is loaded beside. The board's scene holds one BoardScene, which knows how to play.
#pragma once

#include <functional>
#include <memory>
#include <string_view>

#include "engine/scene/component.h"
#include "game/core/level/level_config.h"
#include "game/core/level/level_data.h"
#include "game/core/level/level_meta_info.h"

namespace game {

class BoardScene;
class LevelController;

// Throws for a mode that is not played on a board.
std::string_view GetSceneNameByGameMode(base::GameMode mode);

class GameManager final : public engine::Component {
 public:
  // Gets the level when it can be played. When it can't, the player is brought back to the menu and nobody is
  // called.
  using Callback = std::function<void(LevelController&)>;

  void NewGame(LevelConfig config, std::shared_ptr<ILevelMetaInfo> metaInfo, Callback callback);
  void Continue(LevelConfig config, std::shared_ptr<LevelData> data, std::shared_ptr<ILevelMetaInfo> metaInfo,
                Callback callback);
  // The window has no level any more.
  void Unsubscribe();
  // Neither has this scene a board.
  void Close();

  void OnCreate() override;
  void OnDestroy() override { Unsubscribe(); }

 private:
  using Begin = std::function<void(LevelController&)>;
  void Load(base::GameMode mode, Begin begin, Callback callback);
  engine::Routine LoadGameplayScene(std::string scene, Begin begin, Callback callback);

  base::Ref<BoardScene> _board;
  engine::RoutineHandle _loadRoutine;
  base::Subscription _menuForced;
};

}  // namespace game
