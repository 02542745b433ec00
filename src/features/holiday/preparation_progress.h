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
  void SetCurrentLevel(int index, float progress = 0) {
    SaveCurrentLevel(_event.SegmentBalance(), index, progress);
  }
  void SetLastAwardedLevel(int index) { SaveLastAwardedLevel(_event.SegmentBalance(), index); }

  void DetermineUnknownIndexes();  // does nothing while there is no level configuration
  // Keeps the position when `newSegment` replaces the current levels. If the player has already won more
  // levels than that, call SkipRemovedLevels() after the replacement.
  void AdaptTo(const SegmentBalance& newSegment);
  bool SkipRemovedLevels();  // returns to the last level, or returns false if the current level exists

 private:
  EventPersistantData& Data() const { return _event.Data(); }
  void SaveCurrentLevel(const SegmentBalance* segment, int index, float progress);
  void SaveLastAwardedLevel(const SegmentBalance* segment, int index);

  PreparationEventBase& _event;
};

}  // namespace holiday
