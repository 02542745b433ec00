// Stores which puzzle was selected for each level of an event, so that the player gets the same puzzle in the
// next attempt. Timed and seasonal events share one instance, which only stores the puzzles of one event.
#pragma once

#include "core/saves/data_provider.h"
#include "game/levels/level_provider.h"

namespace game {

class LiveOpsLevelLocker {
 public:
  LiveOpsLevelLocker(core::IDataProvider& store, ILevelProvider& levels) : _store(store), _levels(levels) {}

  // `eventLevelId` is the number of the level in its event. Returns std::nullopt if no puzzle is stored, or
  // if the game no longer has it.
  std::optional<LevelConfig> TryGetLockedLevel(int eventId, int eventLevelId) const;
  // Stores the puzzle and deletes those of all other events.
  void LockLevel(int eventId, int eventLevelId, const LevelConfig& config);

 private:
  core::IDataProvider& _store;
  ILevelProvider& _levels;
};

}  // namespace game
