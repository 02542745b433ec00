// The saved position of the player in the levels of a holiday event. Each position is saved as an index and
// as a level id. Data from earlier versions of the game may contain only the id.
//
// `segment` contains the levels for the player's group. It is null as long as the levels are unknown.
#pragma once

#include "features/holiday/wire/records.h"

namespace holiday {

// The returned indexes are valid in `segment`, unless it is null.
int GetCurrentLevelIndex(const EventPersistantData& saved, const SegmentBalance* segment);
int GetLastAwardedLevelIndex(const EventPersistantData& saved, const SegmentBalance* segment);  // or -1

void SetCurrentLevel(EventPersistantData& saved, const SegmentBalance* segment, int index, float progress);
void SetLastAwardedLevel(EventPersistantData& saved, const SegmentBalance* segment, int index);
// If an index wasn't saved, searches the levels for the saved id. Returns true if it has changed `saved`.
bool DetermineUnknownIndexes(EventPersistantData& saved, const SegmentBalance& segment);

}  // namespace holiday
