// The player's progress through the levels of a holiday event. Each change is saved.
//
// A position is saved as an index and as a level id. Data from earlier versions of the game may contain only
// the id.
#pragma once

#include "features/events/chains/chain_event.h"
#include "features/holiday/rules/player_progress.h"
#include "features/holiday/wire/records.h"

namespace holiday {

using PreparationEventBase = events::ChainEventOf<EventPersistantData, EventBalance>;

class PreparationProgress {
 public:
  explicit PreparationProgress(PreparationEventBase& event) : _event(event) {}

  // The returned indexes are valid in the current level configuration, if there is one.
  int CurrentLevelIndex() const;
  int LastAwardedLevelIndex() const;  // -1 if no stage was revealed yet
  void SetCurrentLevel(int index, float progress = 0);
  void SetLastAwardedLevel(int index);

  void DetermineUnknownIndexes();  // does nothing while there is no level configuration
  // Keeps the position after other levels have replaced those that the player has begun. If there are fewer
  // levels than the player has already won, continues with the last one and returns true.
  bool AdaptToNewLevels();

 private:
  EventPersistantData& Data() const { return _event.Data(); }
  std::string LevelIdAt(int index) const;

  PreparationEventBase& _event;
};

}  // namespace holiday
