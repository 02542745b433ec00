/*
 * Answers questions about an event's levels and merges their progress with a synced copy. Searches
 * follow the order of the Levels list, and completion is judged by State alone. The methods that
 * return pointers give access to elements of Levels, so changing that list can invalidate them.
 * Merge combines levels by id and then calls UnlockFirstIncompleteLevel, so that the player has a
 * level to continue with.
 */
#include "features/seasons/wire/stage_based_progress.h"

#include <algorithm>

namespace seasons {

int LiveOpsStageBasedProgress::GetStagesCount() const {
  constexpr int MaxStages = 1000;  // damaged data may contain huge stage numbers
  // The check for an empty list is required, because std::ranges::max has undefined behavior on an
  // empty range.
  const int last = Levels.empty() ? 0 : std::ranges::max(Levels, {}, &LiveOpsLevel::Stage).Stage;
  // Stages count from 0, so a highest stage of 4 gives 5. An empty list gives 1, and a stage of
  // 100000 gives 1000.
  return std::clamp(last, 0, MaxStages - 1) + 1;
}

int LiveOpsStageBasedProgress::GetIncompleteCount() const {
  return static_cast<int>(std::ranges::count(Levels, false, &LiveOpsLevel::IsComplete));
}

int LiveOpsStageBasedProgress::GetIncompleteCount(int stage) const {
  return static_cast<int>(std::ranges::count(GetLevels(stage), false, &LiveOpsLevel::IsComplete));
}

const LiveOpsLevel* LiveOpsStageBasedProgress::GetLevel(std::string_view levelId) const {
  const auto level = std::ranges::find(Levels, levelId, &LiveOpsLevel::LevelId);
  return level == Levels.end() ? nullptr : &*level;
}

// Returns copies, so changing them doesn't affect the stored progress.
std::vector<LiveOpsLevel> LiveOpsStageBasedProgress::GetLevels(int stage) const {
  std::vector<LiveOpsLevel> stageLevels;
  std::ranges::copy_if(Levels, std::back_inserter(stageLevels),
                       [stage](const LiveOpsLevel& level) { return level.Stage == stage; });
  return stageLevels;
}

const LiveOpsLevel* LiveOpsStageBasedProgress::GetFirstIncompleteLevel() const {
  const auto level = std::ranges::find_if_not(Levels, &LiveOpsLevel::IsComplete);
  return level == Levels.end() ? nullptr : &*level;
}

// Searches from the back, so incomplete levels may precede the result.
const LiveOpsLevel* LiveOpsStageBasedProgress::GetLastCompleteLevel() const {
  const auto level = std::ranges::find_if(Levels.rbegin(), Levels.rend(), &LiveOpsLevel::IsComplete);
  return level == Levels.rend() ? nullptr : &*level;
}

std::vector<int> LiveOpsStageBasedProgress::GetLevelsWithAward() const {
  std::vector<int> numbers;
  for (const LiveOpsSequenceReward& reward : Rewards)
    if (reward.type == LiveOpsSequenceReward::Award) numbers.push_back(reward.level);
  return numbers;
}

// A level in state Played also goes back to 0, but its State stays as it was.
void LiveOpsStageBasedProgress::ResetProgressForIncompleteLevels() {
  for (LiveOpsLevel& level : Levels) level.Progress = level.IsComplete() ? 1 : 0;
}

void LiveOpsStageBasedProgress::UnlockFirstIncompleteLevel() {
  const auto first = std::ranges::find_if_not(Levels, &LiveOpsLevel::IsComplete);
  if (first != Levels.end() && first->State == LiveOpsLevelState::Locked)
    first->State = LiveOpsLevelState::Unlocked;
}

bool LiveOpsStageBasedProgress::Merge(const LiveOpsStageBasedProgress& synced) {
  constexpr float FullProgress = 1;
  const std::vector<LiveOpsLevel> previous = Levels;
  for (LiveOpsLevel& level : Levels) {
    const LiveOpsLevel* syncedLevel = synced.GetLevel(level.LevelId);
    if (!syncedLevel) continue;
    // Complete is the highest state, so this holds only if the local level isn't complete yet. A
    // local level Played at 0.4 that is Complete in the synced copy ends at 1, even if the synced
    // progress is lower.
    const bool isNewlyComplete = syncedLevel->IsComplete() && syncedLevel->State > level.State;
    if (isNewlyComplete) level.Progress = FullProgress;
    level.State = std::max(level.State, syncedLevel->State);
    level.Progress = std::max(level.Progress, syncedLevel->Progress);
  }
  if (Levels == previous) return false;
  // Completing a level here may leave the next one Locked. If nothing changed, Merge returns
  // earlier and the locks stay as they are.
  UnlockFirstIncompleteLevel();
  return true;
}

}  // namespace seasons
