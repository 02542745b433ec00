// The levels of a seasonal event, divided into stages. The player earns rewards by completing certain numbers
// of levels. If the event has a map, its levels are unlocked one by one.
#pragma once

#include "base/signal.h"
#include "features/seasons/content/level_pack_reader.h"
#include "features/seasons/wire/progress.h"

namespace seasons {

class ILiveOpsProgressCollection;
class LiveOpsEventAwardsManager;
struct LiveOpsEventConfig;
struct LiveOpsEventInitializationData;

class LiveOpsStageBasedEvent {
 public:
  static constexpr float Epsilon = 0.000001f;

  // Changes `eventProgress` when the player completes levels or stages, but doesn't save it.
  LiveOpsStageBasedEvent(LiveOpsEventInitializationData& services, const LiveOpsEventConfig& config,
                         const LiveOpsEventAwardsManager& awards, LiveOpsEventProgress& eventProgress)
      : _services(services), _config(config), _awards(awards), _eventProgress(eventProgress) {}

  bool IsInitialized() const { return _isInitialized; }
  // Null until the levels are loaded. Pointers to the levels stay valid once IsInitialized() returns true.
  const LiveOpsStageBasedProgress* LevelsProgress() const { return _levels ? &*_levels : nullptr; }
  int StagesCount() const;
  std::vector<LiveOpsLevel> GetLevels(int stage) const;  // empty if there is no such stage
  int GetLevelsSum(int includeStages) const;
  int IncompleteLevels() const;  // −1 if the levels aren't loaded
  int CompletePercent() const;
  bool CheckWinCondition() const;
  bool IsLastChance() const;
  RewardItems GetAvailableRewards() const;
  RewardItems GetAvailableRewards(int completedLevels) const;
  base::Signal<const LiveOpsLevel&> ProgressChanged;

  LevelPackCheck TryValidateLevelPack(int segment) const;
  void Initialize(const LiveOpsSequence& sequence);
  // If levels or stages are completed, these functions call `grantReward` before they save the levels. The
  // callback must also save the event. Otherwise, the player would lose the reward if the game were killed in
  // between.
  using GrantReward = std::function<void()>;
  void SetLevelProgress(const std::string& levelId, float progress, const GrantReward& grantReward);
  // Returns true if any level has changed.
  bool OnMerge(ILiveOpsProgressCollection& syncCollection, bool syncLevelsInProgress,
               const GrantReward& grantReward);

 private:
  bool IsMap() const { return _config.seasonal_type == LiveOpsEventType::map; }
  LiveOpsLevel* FindLevel(const std::string& levelId);
  void UpdateProgress(const LiveOpsSequence& sequence, const std::string& version);
  void CompleteLevel(LiveOpsLevel& level);
  void UnlockNextIncompleteLevel(const LiveOpsLevel& completedLevel);
  void SaveEventProgress();

  LiveOpsEventInitializationData& _services;
  const LiveOpsEventConfig& _config;
  const LiveOpsEventAwardsManager& _awards;
  LiveOpsEventProgress& _eventProgress;
  std::optional<LiveOpsStageBasedProgress> _levels;
  bool _isInitialized = false;
};

}  // namespace seasons
