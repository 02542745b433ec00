// What one scene tells the next: the level to play, and where the player comes from. One for a running game.
// StartLevelController writes the whole of it for each level. Until the next one it stays, for a restart, the
// win screen and the menu read it; only `From` follows the player from screen to screen, and `IsPause` the
// level. While the difficulty sheet is open, the saved game stands here.
#pragma once

#include <memory>
#include <string>

#include "game/core/level/level_config.h"
#include "game/core/level/level_data.h"
#include "game/core/level/level_meta_info.h"

namespace game {

struct CrossSceneData {
  LevelConfig Config;
  std::shared_ptr<LevelData> Data;  // of a game that goes on; none for a new one
  std::shared_ptr<ILevelMetaInfo> LevelMetaInfo;
  bool IsPause = false;                  // the game opens paused
  std::string From;                      // the screen that the player left
  std::string StartingGameWindowId;      // the screen that the level was started from
  bool GameStartedFromCalendar = false;  // of the daily challenge

  base::GameType FirstLevelType() const { return GameTypeOf(LevelMetaInfo.get()); }

  // The same level from its beginning.
  CrossSceneData Restarted() const {
    CrossSceneData next = *this;
    next.Data = nullptr;
    next.IsPause = false;  // the level may have been left while it was paused
    return next;
  }
};

}  // namespace game
