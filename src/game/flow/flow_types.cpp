#include "game/flow/flow_types.h"

#include "engine/scene/types.h"
#include "game/flow/board_scene.h"
#include "game/flow/difficulty_ladder.h"
#include "game/flow/game_manager.h"

namespace game {

void RegisterFlowTypes(engine::Types& types) {
  types.Add<BoardScene>("BoardScene");
  types.Add<GameManager>("GameManager");
  types.Add<UnlockDifficultyPopupLastItemHelper>("UnlockDifficultyPopupLastItemHelper");
}

}  // namespace game
