// Notifies features when a level starts, ends, or continues with a second chance.
#pragma once

#include "base/signal.h"
#include "game/core/level/level_config.h"
#include "game/core/level/level_data.h"
#include "game/core/level/level_meta_info.h"

namespace game {

struct LevelEventsProvider {
  base::Signal<const ILevelMetaInfo*, const LevelConfig&> LevelStarted;
  base::Signal<bool, const ILevelMetaInfo*, const LevelConfig&, const LevelStatistics&>
      LevelFinished;  // the first argument is true for a win, false for a loss
  base::Signal<const ILevelMetaInfo*> SecondChance;
};

}  // namespace game
