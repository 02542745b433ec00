// Tells the next scene which level to play and which screen the player comes from. StartLevelController sets
// all fields when a level starts. They are kept afterwards, for restarts, the win screen and the menu.
#pragma once

#include <memory>
#include <string>

#include "game/core/level/level_config.h"
#include "game/core/level/level_data.h"
#include "game/core/level/level_meta_info.h"

namespace game {

struct CrossSceneData {
  LevelConfig Config;
  std::shared_ptr<LevelData> Data;  // null for a new level
  std::shared_ptr<ILevelMetaInfo> LevelMetaInfo;
  bool IsPause = false;                  // the level starts paused
  std::string From;                      // the id of the previous screen
  std::string StartingGameWindowId;      // the id of the screen from which the level was started
  bool GameStartedFromCalendar = false;  // the level was started from the daily challenge's calendar

  base::GameType FirstLevelType() const { return GameTypeOf(LevelMetaInfo.get()); }

  // Returns the data for starting the same level from the beginning.
  CrossSceneData Restarted() const {
    CrossSceneData next = *this;
    next.Data = nullptr;
    next.IsPause = false;  // the player may have left the level while it was paused
    return next;
  }
};

}  // namespace game
