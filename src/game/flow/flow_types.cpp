/*
 * Binds each component class to the name by which scene files refer to it.
 */
#include "game/flow/flow_types.h"

#include "engine/scene/types.h"
#include "game/flow/scenes/board_scene.h"
#include "game/flow/scenes/game_manager.h"

namespace game {

void RegisterFlowTypes(engine::Types& types) {
  types.Add<BoardScene>("BoardScene");
  types.Add<GameManager>("GameManager");
}

}  // namespace game
