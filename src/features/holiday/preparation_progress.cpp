/*
 * Reads and writes the player's position in the saved data. The getters limit a saved index to the
 * levels that exist, while the setters store index and level id together so that the two agree.
 * DetermineUnknownIndexes() fills in an index that is missing, once the levels are known.
 */
#include "features/holiday/preparation_progress.h"

#include <algorithm>

namespace holiday {

namespace {
constexpr int UnknownIndex = -1;  // must be determined from the saved level id

std::string GetLevelId(const SegmentBalance* segment, int index) {
  const LevelBalance* level = segment ? segment->FindLevel(index) : nullptr;
  return level ? level->LevelId : std::string();
}
}  // namespace

int GetCurrentLevelIndex(const EventPersistantData& saved, const SegmentBalance* segment) {
  const int index = saved.CurrentLevelIndex;
  // The outer max comes last, so an unknown index or an empty segment gives 0. With 5 levels, 7
  // becomes 4.
  return std::max(segment ? std::min(index, segment->LevelsCount() - 1) : index, 0);
}

int GetLastAwardedLevelIndex(const EventPersistantData& saved, const SegmentBalance* segment) {
  constexpr int noLevelAwarded = -1;
  const int index = saved.LastAwardedLevelIndex;
  // With an empty segment both limits are -1, which is still a valid range for clamp.
  return segment ? std::clamp(index, noLevelAwarded, segment->LevelsCount() - 1) : index;
}

void SetCurrentLevel(EventPersistantData& saved, const SegmentBalance* segment, int index, float progress) {
  saved.CurrentLevelIndex = index;
  saved.CurrentLevelId = GetLevelId(segment, index);
  saved.CurrentLevelProgress = progress;
}

void SetLastAwardedLevel(EventPersistantData& saved, const SegmentBalance* segment, int index) {
  saved.LastAwardedLevelIndex = index;
  saved.LastAwardedLevelId = GetLevelId(segment, index);
}

bool DetermineUnknownIndexes(EventPersistantData& saved, const SegmentBalance& segment) {
  bool isChanged = false;
  if (saved.CurrentLevelIndex == UnknownIndex) {
    // Neither index nor id was saved, so the player starts at the first level.
    const bool isNewEvent = saved.CurrentLevelId.empty();
    const int index = isNewEvent ? 0 : segment.GetLevelIndexById(saved.CurrentLevelId);
    // An id that isn't found leaves the index unknown, and a later call can try again.
    if (index >= 0) SetCurrentLevel(saved, &segment, index, saved.CurrentLevelProgress);
    isChanged = index >= 0;
  }
  if (saved.LastAwardedLevelIndex == UnknownIndex) {
    // An empty id is never found, so -1 remains and means that no level was awarded.
    const int index = segment.GetLevelIndexById(saved.LastAwardedLevelId);
    if (index >= 0) SetLastAwardedLevel(saved, &segment, index);
    isChanged |= index >= 0;
  }
  return isChanged;
}

}  // namespace holiday
