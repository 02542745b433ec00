#include "features/seasons/rules/stage_based_event.h"

#include <algorithm>
#include <cmath>

#include "base/runtime.h"
#include "base/text.h"
#include "features/seasons/rules/event_awards.h"
#include "features/seasons/rules/event_initialization_data.h"
#include "features/seasons/rules/live_ops_analytics.h"
#include "features/seasons/rules/progress_collection.h"

namespace seasons {

namespace {
std::optional<LiveOpsRewardType> FindRewardType(std::string_view name) {
  for (const auto& [type, typeName] : NamesOf(LiveOpsRewardType{}))
    if (base::ToLower(typeName) == base::ToLower(name)) return type;
  return std::nullopt;
}

LiveOpsStageBasedProgress CreateNewProgress(const LiveOpsSequence& sequence, std::string version,
                                            LiveOpsLevelState state) {
  LiveOpsStageBasedProgress progress{.Version = std::move(version), .Rewards = sequence.Rewards};
  for (const auto& [stage, difficulty, id] : sequence.Levels)
    progress.Levels.push_back({.Stage = stage,
                               .Difficulty = difficulty,
                               .LevelNum = static_cast<int>(progress.Levels.size()) + 1,
                               .State = state,
                               .LevelId = id});
  return progress;
}
}  // namespace

LiveOpsLevel* LiveOpsStageBasedEvent::FindLevel(const std::string& levelId) {
  if (!_levels) return nullptr;
  const auto found = std::ranges::find(_levels->Levels, levelId, &LiveOpsLevel::LevelId);
  return found == _levels->Levels.end() ? nullptr : &*found;
}

// --- queries

int LiveOpsStageBasedEvent::StagesCount() const {
  return _isInitialized ? _levels->GetStagesCount() : 0;
}

std::vector<LiveOpsLevel> LiveOpsStageBasedEvent::GetLevels(int stage) const {
  return _isInitialized ? _levels->GetLevels(stage) : std::vector<LiveOpsLevel>();
}

int LiveOpsStageBasedEvent::GetLevelsSum(int includeStages) const {
  if (!_isInitialized) return 0;
  return static_cast<int>(std::ranges::count_if(
      _levels->Levels, [includeStages](const LiveOpsLevel& level) { return level.Stage <= includeStages; }));
}

int LiveOpsStageBasedEvent::IncompleteLevels() const {
  return _levels ? _levels->GetIncompleteCount() : -1;
}

int LiveOpsStageBasedEvent::CompletePercent() const {
  if (!_isInitialized || _levels->Levels.empty()) return 0;
  const int count = static_cast<int>(_levels->Levels.size());
  return (count - IncompleteLevels()) * 100 / count;
}

bool LiveOpsStageBasedEvent::CheckWinCondition() const {
  return IncompleteLevels() == 0;
}

bool LiveOpsStageBasedEvent::IsLastChance() const {
  return !_eventProgress.IsCustomValue(LiveOpsEventProgress::LastLevel);
}

RewardItems LiveOpsStageBasedEvent::GetAvailableRewards() const {
  if (!_levels) return {};
  const int completedLevels = static_cast<int>(_levels->Levels.size()) - IncompleteLevels();
  return GetAvailableRewards(completedLevels);
}

RewardItems LiveOpsStageBasedEvent::GetAvailableRewards(int completedLevels) const {
  RewardItems items;
  if (!_levels) return items;
  for (const LiveOpsSequenceReward& reward : _levels->Rewards) {
    const bool isEarnedNow = reward.level == completedLevels;
    if (!isEarnedNow) continue;
    if (reward.type == LiveOpsSequenceReward::Award) {
      if (const auto medal = _awards.GetAwardAsReward(reward)) items.push_back(*medal);
    } else if (const auto type = FindRewardType(reward.type)) {
      items.push_back({.Type = *type, .Data = reward.value});
    } else {
      base::LogError("[liveops]",
                     base::Format("Wrong reward type. Event: {0} reward: {1} ", _config.id, reward.type));
    }
  }
  return items;
}

// --- the level pack

LevelPackCheck LiveOpsStageBasedEvent::TryValidateLevelPack(int segment) const {
  return _services.LevelPacks.LoadLevels(_config.GetPackId(LiveOpsResourceType::LevelsPack), segment);
}

void LiveOpsStageBasedEvent::Initialize(const LiveOpsSequence& sequence) {
  const std::string version =
      _services.Packs.GetResourceVersion(_config.GetPackId(LiveOpsResourceType::LevelsPack)).value_or("");
  _levels = _services.ProgressCollection.GetLevels(_config.id, _config.seasonal_type);
  _isInitialized = true;
  const bool areLevelsUpToDate = _levels && _levels->Version == version;
  if (areLevelsUpToDate) return;
  const LiveOpsLevelState stateOfNewLevels =
      IsMap() ? LiveOpsLevelState::Locked : LiveOpsLevelState::Unlocked;
  if (_levels)
    UpdateProgress(sequence, version);
  else
    _levels = CreateNewProgress(sequence, version, stateOfNewLevels);
  // Unlock the first level of a new map, or of an updated map that no longer contains the unlocked level.
  _levels->UnlockFirstIncompleteLevel();
  SaveEventProgress();
}

void LiveOpsStageBasedEvent::UpdateProgress(const LiveOpsSequence& sequence, const std::string& version) {
  _services.SequenceUpdated.Invoke(*_levels, sequence);
  LiveOpsStageBasedProgress updatedProgress =
      CreateNewProgress(sequence, version, LiveOpsLevelState::Unlocked);
  for (LiveOpsLevel& level : updatedProgress.Levels) {
    const LiveOpsLevel* previousLevel = _levels->GetLevel(level.LevelId);
    if (!previousLevel) continue;
    level.State = previousLevel->State;
    level.Progress = previousLevel->Progress;
    level.ProgressData = previousLevel->ProgressData;
  }
  _levels = std::move(updatedProgress);
}

// --- progress

void LiveOpsStageBasedEvent::SetLevelProgress(const std::string& levelId, float progress,
                                              const GrantReward& grantReward) {
  LiveOpsLevel* level = FindLevel(levelId);
  if (!level) {
    base::LogWarning("[liveops]", "No level progress for levelId: " + levelId);
    return;
  }
  const float newProgress = std::clamp(progress, 0.f, 1.f);
  const bool isUnchanged = std::abs(newProgress - level->Progress) < Epsilon;
  if (level->IsComplete() || isUnchanged) return;
  level->Progress = newProgress;
  level->State = LiveOpsLevelState::Played;
  const bool isComplete = 1 - newProgress < Epsilon;
  if (isComplete) {
    CompleteLevel(*level);
    grantReward();
  }
  SaveEventProgress();
  ProgressChanged.Invoke(*level);
}

void LiveOpsStageBasedEvent::CompleteLevel(LiveOpsLevel& level) {
  _eventProgress.SetCustomValue(LiveOpsEventProgress::HasDoneLevels);
  level.State = LiveOpsLevelState::Complete;
  const bool isStageComplete = _levels->GetIncompleteCount(level.Stage) == 0;
  if (isStageComplete) {
    LiveOpsAnalytics::ReportStageFinished({_config.analytics_id, _config.id, _eventProgress.Segment},
                                          _eventProgress.EventStage);
    _eventProgress.EventStage = level.Stage + 1;
  }
  if (IsMap()) UnlockNextIncompleteLevel(level);
}

// Unlocks the next level that isn't complete yet. This isn't always the level after `completedLevel`, because
// an update may have inserted new levels before completed ones.
void LiveOpsStageBasedEvent::UnlockNextIncompleteLevel(const LiveOpsLevel& completedLevel) {
  const std::ptrdiff_t levelIndex = &completedLevel - _levels->Levels.data();
  const auto nextIncomplete = std::find_if_not(_levels->Levels.begin() + levelIndex, _levels->Levels.end(),
                                               std::mem_fn(&LiveOpsLevel::IsComplete));
  const bool isNextLocked =
      nextIncomplete != _levels->Levels.end() && nextIncomplete->State == LiveOpsLevelState::Locked;
  if (!isNextLocked) return;
  nextIncomplete->State = LiveOpsLevelState::Unlocked;
  ProgressChanged.Invoke(*nextIncomplete);
}

bool LiveOpsStageBasedEvent::OnMerge(ILiveOpsProgressCollection& syncCollection, bool syncLevelsInProgress,
                                     const GrantReward& grantReward) {
  auto syncedLevels = syncCollection.GetLevels(_config.id, _config.seasonal_type);
  if (!syncedLevels) return false;
  if (!syncLevelsInProgress) syncedLevels->ResetProgressForIncompleteLevels();
  if (!_levels) _levels = _services.ProgressCollection.GetLevels(_config.id, _config.seasonal_type);
  if (!_levels) {
    _services.ProgressCollection.SetLevels(_config.id, _config.seasonal_type, *syncedLevels);
    return false;
  }
  if (!_levels->Merge(*syncedLevels)) return false;
  const LiveOpsLevel* nextLevel = _levels->GetFirstIncompleteLevel();
  if (nextLevel && nextLevel->Stage != _eventProgress.EventStage) {
    _eventProgress.EventStage = nextLevel->Stage;
    grantReward();
  }
  SaveEventProgress();
  return true;
}

void LiveOpsStageBasedEvent::SaveEventProgress() {
  _services.ProgressCollection.SetLevels(_config.id, _config.seasonal_type, *_levels);
}

}  // namespace seasons
