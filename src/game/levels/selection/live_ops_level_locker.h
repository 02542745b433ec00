// Stores which puzzle was selected for each level of an event, so that the player gets the same one on every
// attempt. When a puzzle is selected for another event, the stored ones are deleted.
#pragma once

#include "core/saves/data_provider.h"
#include "game/levels/selection/level_provider.h"

namespace game {

class LiveOpsLevelLocker {
 public:
  LiveOpsLevelLocker(core::IDataProvider& store, ILevelProvider& levels) : _store(store), _levels(levels) {}

  // `eventLevelId` is the level's number in the event. Returns std::nullopt if no puzzle is stored for it.
  std::optional<LevelConfig> TryGetLockedLevel(int eventId, int eventLevelId) const;
  // Stores the puzzle, and deletes the stored puzzles of all other events.
  void LockLevel(int eventId, int eventLevelId, const LevelConfig& config);

 private:
  core::IDataProvider& _store;
  ILevelProvider& _levels;
};

}  // namespace game
