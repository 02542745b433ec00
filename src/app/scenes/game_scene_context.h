// The scene of a level. While it stands, the next start opens the same level again.
#pragma once

#include "app/scenes/scene_context.h"
#include "game/flow/game_quit_data.h"

namespace game {
class ILevelMetaInfo;
}

namespace app {

class GameSceneContext final : public BaseSceneContext {
 public:
  void OnStart() override;

 protected:
  void InitContainer() override;
  void OnUnload() override;
};

// What the next start needs to know to open a level of this kind.
game::GameData DescribeLevel(const game::ILevelMetaInfo* level);

}  // namespace app
