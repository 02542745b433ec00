// The levels of an event, stage by stage, and the rewards for them. A map unlocks its levels one after
// another; of postcards all are open at once. In everything else the two kinds are one.
#pragma once

#include "base/signal.h"
#include "features/seasons/wire/progress.h"

namespace seasons {

class ILiveOpsProgressCollection;
class LiveOpsEvent;
struct LiveOpsEventInitializationData;

struct LevelPackCheck {
  std::optional<LiveOpsSequence> Sequence;  // none: the pack is refused
  std::string Error;
  int Segment = 0;  // whose sequence it is
};

class LiveOpsStageBasedEvent {
 public:
  static constexpr float Epsilon = 0.000001f;

  LiveOpsStageBasedEvent(LiveOpsEventInitializationData& data, LiveOpsEvent& parent)
      : _data(data), _parent(parent) {}

  bool IsInitialized() const { return _isInitialized; }
  // None before the level pack was found valid. From then on its levels stay where they are in memory.
  const LiveOpsStageBasedProgress* LevelsProgress() const { return _levels ? &*_levels : nullptr; }
  int StagesCount() const;
  std::vector<LiveOpsLevel> GetLevels(int stage) const;  // empty beyond the last stage
  int GetLevelsSum(int includeStages) const;
  int IncompleteLevels() const;  // -1 without levels
  int CompletePercent() const;
  bool CheckWinCondition() const;
  bool IsLastChance() const;
  RewardItems GetAvailableRewards() const;
  RewardItems GetAvailableRewards(int completeLevels) const;
  base::Signal<const LiveOpsLevel&> ProgressChanged;

  LevelPackCheck TryValidateLevelPack(int segment) const;
  void Initialize(const LiveOpsSequence& sequence);
  // True when the event's own record has changed and is still to be saved.
  bool SetLevelProgress(const std::string& levelId, float progress);
  bool OnMerge(ILiveOpsProgressCollection& syncCollection, bool syncLevelsInProgress);

 private:
  bool IsMap() const;
  void UpdateProgress(const LiveOpsSequence& sequence, const std::string& version);
  bool Complete(LiveOpsLevel& level);
  void SaveEventProgress();

  LiveOpsEventInitializationData& _data;
  LiveOpsEvent& _parent;
  std::optional<LiveOpsStageBasedProgress> _levels;
  bool _isInitialized = false;
};

}  // namespace seasons
