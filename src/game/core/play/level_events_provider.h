// Tells the event modules when a level starts, ends, or goes on with a second chance.
#pragma once

#include "base/signal.h"
#include "game/core/level/level_config.h"
#include "game/core/level/level_data.h"
#include "game/core/level/level_meta_info.h"

namespace game {

struct LevelEventsProvider {
  base::Signal<const ILevelMetaInfo*, const LevelConfig&> LevelStarted;
  base::Signal<bool, const ILevelMetaInfo*, const LevelConfig&, const LevelStatistics&>
      LevelFinished;  // won?
  base::Signal<const ILevelMetaInfo*> SecondChance;
};

}  // namespace game
