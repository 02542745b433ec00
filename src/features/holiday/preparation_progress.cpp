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

int PreparationProgress::CurrentLevelIndex() const {
  const SegmentBalance* segment = _event.SegmentBalance();
  const int index = Data().CurrentLevelIndex;
  return std::max(segment ? std::min(index, segment->LevelsCount() - 1) : index, 0);
}

int PreparationProgress::LastAwardedLevelIndex() const {
  const SegmentBalance* segment = _event.SegmentBalance();
  constexpr int noLevelAwarded = -1;
  const int index = Data().LastAwardedLevelIndex;
  return segment ? std::clamp(index, noLevelAwarded, segment->LevelsCount() - 1) : index;
}

void PreparationProgress::SaveCurrentLevel(const SegmentBalance* segment, int index, float progress) {
  Data().CurrentLevelIndex = index;
  Data().CurrentLevelId = GetLevelId(segment, index);
  Data().CurrentLevelProgress = progress;
  _event.Save();
}

void PreparationProgress::SaveLastAwardedLevel(const SegmentBalance* segment, int index) {
  Data().LastAwardedLevelIndex = index;
  Data().LastAwardedLevelId = GetLevelId(segment, index);
  _event.Save();
}

// A new event has no saved ids, and begins with the first level.
void PreparationProgress::DetermineUnknownIndexes() {
  const SegmentBalance* segment = _event.SegmentBalance();
  if (!segment) return;
  if (Data().CurrentLevelIndex == UnknownIndex) {
    const std::string& savedId = Data().CurrentLevelId;
    const int foundIndex = savedId.empty() ? 0 : segment->GetLevelIndexById(savedId);
    if (foundIndex >= 0) SetCurrentLevel(foundIndex, Data().CurrentLevelProgress);
  }
  if (Data().LastAwardedLevelIndex == UnknownIndex) {
    const int foundIndex = segment->GetLevelIndexById(Data().LastAwardedLevelId);
    if (foundIndex >= 0) SetLastAwardedLevel(foundIndex);
  }
}

void PreparationProgress::AdaptTo(const SegmentBalance& newSegment) {
  const int awardedLevel = LastAwardedLevelIndex();
  SaveCurrentLevel(&newSegment, CurrentLevelIndex(), 0);
  if (awardedLevel >= 0)
    SaveLastAwardedLevel(&newSegment, std::min(awardedLevel, newSegment.LevelsCount() - 1));
}

bool PreparationProgress::SkipRemovedLevels() {
  const SegmentBalance* segment = _event.SegmentBalance();
  if (!segment || Data().CurrentLevelIndex < segment->LevelsCount()) return false;
  SetCurrentLevel(segment->LevelsCount() - 1);
  return true;
}

}  // namespace holiday
