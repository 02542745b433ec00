// Remembers which puzzle each level of an event was given, so that another try gets the same one. Timed and
// seasonal events share one locker, and it keeps the puzzles of one event only.
#pragma once

#include "core/saves/data_provider.h"
#include "game/levels/level_provider.h"

namespace game {

class LiveOpsLevelLocker {
 public:
  LiveOpsLevelLocker(core::IDataProvider& store, ILevelProvider& levels) : _store(store), _levels(levels) {}

  // By the level's number in its event. None too when the game has that puzzle no more.
  std::optional<LevelConfig> TryGetLockedLevel(int eventId, int eventLevelId) const;
  void LockLevel(int eventId, int eventLevelId, const LevelConfig& config);  // forgets all other events

 private:
  core::IDataProvider& _store;
  ILevelProvider& _levels;
};

}  // namespace game
