#include "features/holiday/preparation_progress.h"

#include <algorithm>

namespace holiday {

namespace {
constexpr int UnknownIndex = -1;  // must be determined from the saved level id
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

void PreparationProgress::SetCurrentLevel(int index, float progress) {
  Data().CurrentLevelIndex = index;
  Data().CurrentLevelId = LevelIdAt(index);
  Data().CurrentLevelProgress = progress;
  _event.Save();
}

void PreparationProgress::SetLastAwardedLevel(int index) {
  Data().LastAwardedLevelIndex = index;
  Data().LastAwardedLevelId = LevelIdAt(index);
  _event.Save();
}

std::string PreparationProgress::LevelIdAt(int index) const {
  const SegmentBalance* segment = _event.SegmentBalance();
  const LevelBalance* level = segment ? segment->FindLevel(index) : nullptr;
  return level ? level->LevelId : std::string();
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

bool PreparationProgress::AdaptToNewLevels() {
  const bool hasWonAllLevels = Data().CurrentLevelIndex >= _event.SegmentBalance()->LevelsCount();
  SetCurrentLevel(CurrentLevelIndex());
  if (LastAwardedLevelIndex() >= 0) SetLastAwardedLevel(LastAwardedLevelIndex());
  return hasWonAllLevels;
}

}  // namespace holiday
