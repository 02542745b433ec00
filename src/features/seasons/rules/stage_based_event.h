// The levels of an event, which are divided into stages, and the rewards for them. On a map, the levels are
// unlocked one after another. On postcards, all levels are unlocked from the start.
#pragma once

#include "base/signal.h"
#include "features/seasons/wire/progress.h"

namespace seasons {

class ILiveOpsProgressCollection;
class LiveOpsEvent;
struct LiveOpsEventInitializationData;

struct LevelPackCheck {
  std::optional<LiveOpsSequence> Sequence;  // std::nullopt if the pack is invalid
  std::string Error;
  int Segment = 0;  // the player segment that the sequence is made for
};

class LiveOpsStageBasedEvent {
 public:
  static constexpr float Epsilon = 0.000001f;

  LiveOpsStageBasedEvent(LiveOpsEventInitializationData& services, LiveOpsEvent& parent)
      : _services(services), _parent(parent) {}

  bool IsInitialized() const { return _isInitialized; }
  // Null until the level pack has been validated or progress has been synchronised. After the validation,
  // pointers to the levels stay valid.
  const LiveOpsStageBasedProgress* LevelsProgress() const { return _levels ? &*_levels : nullptr; }
  int StagesCount() const;
  std::vector<LiveOpsLevel> GetLevels(int stage) const;  // empty if there is no such stage
  int GetLevelsSum(int includeStages) const;
  int IncompleteLevels() const;  // −1 if the levels aren't loaded
  int CompletePercent() const;
  bool CheckWinCondition() const;
  bool IsLastChance() const;
  RewardItems GetAvailableRewards() const;
  RewardItems GetAvailableRewards(int completeLevels) const;
  base::Signal<const LiveOpsLevel&> ProgressChanged;

  LevelPackCheck TryValidateLevelPack(int segment) const;
  void Initialize(const LiveOpsSequence& sequence);
  // SetLevelProgress and OnMerge return true if the event's own progress has changed and the caller must save
  // it.
  bool SetLevelProgress(const std::string& levelId, float progress);
  bool OnMerge(ILiveOpsProgressCollection& syncCollection, bool syncLevelsInProgress);

 private:
  bool IsMap() const;
  void UpdateProgress(const LiveOpsSequence& sequence, const std::string& version);
  bool CompleteLevel(LiveOpsLevel& level);
  void UnlockNextIncompleteLevel(const LiveOpsLevel& completedLevel);
  void SaveEventProgress();

  LiveOpsEventInitializationData& _services;
  LiveOpsEvent& _parent;
  std::optional<LiveOpsStageBasedProgress> _levels;
  bool _isInitialized = false;
};

}  // namespace seasons
