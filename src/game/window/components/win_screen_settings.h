// Collects what the win screen shows about the level that the player has just won.
#pragma once

#include "game/window/components/game_window_component.h"

namespace game {

// Live events (EventsLimited) use the same win screen as seasonal events (LiveOps).
inline base::GameType WinScreenTypeOf(base::GameType type) {
  return type == base::GameType::EventsLimited ? base::GameType::LiveOps : type;
}

// Call this only once for each level, because the message about the player's results counts as shown
// afterwards.
std::shared_ptr<IWinScreenSettings> CreateWinScreenSettings(const GameWindowModel& window);

}  // namespace game
