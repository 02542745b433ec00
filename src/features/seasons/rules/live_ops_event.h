// One seasonal event, with the player's progress. It starts when its conditions are met and its banner can be
// shown.
//
// Keep a shared_ptr to the event while you call its functions, because subscribers to its signals may replace
// the current event.
#pragma once

#include <memory>

#include "core/schedule/start_conditions.h"
#include "features/seasons/content/packages_validation.h"
#include "features/seasons/rules/event_awards.h"
#include "features/seasons/rules/live_ops_analytics.h"
#include "features/seasons/rules/stage_based_event.h"

namespace seasons {

class ILiveOpsProgressCollection;
struct LiveOpsEventInitializationData;

// Values for the `endsWhenTimeIsUp` argument of UpdateState(). With WaitForCurrentLevel, the player may still
// finish the current level after the event's time is up (see LiveOpsEventProgress::LastLevel).
inline constexpr bool WaitForCurrentLevel = false;
inline constexpr bool EndWhenTimeIsUp = true;

class LiveOpsEvent : public std::enable_shared_from_this<LiveOpsEvent> {
 public:
  // Pass false as `mustCheckConditions` to resume an event that was selected earlier. Its start conditions
  // aren't checked again.
  LiveOpsEvent(LiveOpsEventConfig config, LiveOpsEventProgress progress, bool mustCheckConditions,
               LiveOpsEventInitializationData& services);

  const LiveOpsEventConfig& Config() const { return _config; }
  int Id() const { return _config.id; }
  const std::string& AnalyticsId() const { return _config.analytics_id; }
  EventTag Tag() const { return {AnalyticsId(), Id(), SegmentId()}; }
  bool IsStartEvent() const { return _config.start_event; }
  LiveOpsEventType EventType() const { return _config.seasonal_type; }
  bool IsUniversal() const { return _config.is_universal; }
  bool IsLevelPreview() const { return _config.is_preview; }
  bool IsInternalBanner() const { return _validation.IsInternalBanner(); }

  // Changes to this object are stored the next time the event is saved.
  LiveOpsEventProgress& Progress() { return _progress; }
  const LiveOpsEventProgress& Progress() const { return _progress; }
  LiveOpsEventState State() const { return _progress.State; }
  core::LocalTime StartDate() const;
  core::LocalTime FinishDate() const;
  int SegmentId() const { return _progress.Segment; }
  int CompletePercent() const { return _implementation.CompletePercent(); }

  bool IsEventInitialized() const { return _isEventInitialized; }
  bool CanShowBanner() const { return _canShowBanner; }
  bool CanShowFullUi() const { return _canShowFullUi; }
  bool AreConditionsReached() const { return _areConditionsReached; }

  const LiveOpsStageBasedEvent& Implementation() const { return _implementation; }
  const LiveOpsEventAwardsManager& Awards() const { return _awards; }
  LiveOpsEventPackagesValidationManager& PackagesValidation() { return _validation; }
  const LiveOpsEventPackagesValidationManager& PackagesValidation() const { return _validation; }
  const EventAssets& Assets() const { return _validation.Assets(); }

  // --- start and end
  void InitializeEvent();
  void StartChecking();
  void StopChecking();
  // Ends the event if it is won or its time is up, and returns true if it has done so. If `endsWhenTimeIsUp`
  // is false, the player may get more time to finish a level (see LiveOpsEventProgress::LastLevel).
  bool UpdateState(bool endsWhenTimeIsUp);
  void StopWaitingForCurrentLevel() { SetCustomValue(LiveOpsEventProgress::LastLevel); }
  void UpdateConfig(const LiveOpsEventConfig& newConfig) { _config.Update(newConfig); }

  // --- levels and rewards
  void SetLevelProgress(const std::string& levelId, float progress);
  void SetLevelComplete(const std::string& levelId);
  const std::vector<LiveOpsLevel>* GetAllLevels() const;
  const LiveOpsLevel* GetLevel(std::string_view levelId) const;
  std::optional<std::vector<LiveOpsLevel>> GetStageLevels(std::string_view levelId) const;
  RewardItems GetAvailableRewards() const { return _implementation.GetAvailableRewards(); }
  RewardItems GetAvailableRewards(int levels) const { return _implementation.GetAvailableRewards(levels); }
  // Gives the player the rewards for the current number of completed levels, and saves the event. Returns
  // false if there are none.
  bool ApplyReward();
  bool VisitReward();  // marks the rewards as shown

  // --- stored progress
  bool IsCustomValue(std::string_view key) const { return _progress.IsCustomValue(key); }
  const LiveOpsProgressKeyValue* GetCustomValue(std::string_view key) const;
  // Saves the progress if the value has changed.
  bool SetCustomValue(std::string_view key, std::optional<std::string> value = {});
  void ReportOnBoardingStep(std::string_view step);  // reports each step only once
  void SetSegment(int segment);
  bool IsNeedToMerge(const LiveOpsEventProgress& synced) const { return _progress.IsNeedToMerge(synced); }
  bool Merge(ILiveOpsProgressCollection& syncCollection, const LiveOpsEventProgress& synced,
             bool syncLevelsInProgress);

 private:
  void OnConditionsReached();
  void OnValidated(LiveOpsResourceType type);
  LevelPackCheck ValidateSequence();
  // Checks each version of the level pack only once.
  std::string GetLevelPackError();
  void TryStartAndShow();
  void StartAndAllowBanner();
  void AllowFullUi();
  std::string DescribeReadiness() const;
  void ChooseSegment();
  void SetState(LiveOpsEventState state);
  bool IsLastChance() const;
  void SaveAndNotify();

  LiveOpsEventConfig _config;
  LiveOpsEventProgress _progress;
  LiveOpsEventInitializationData& _services;
  LiveOpsEventAwardsManager _awards;
  LiveOpsStageBasedEvent _implementation;
  LiveOpsEventPackagesValidationManager _validation;
  core::StartConditions _startConditions;
  bool _mustCheckConditions;
  bool _areConditionsReached = false;
  bool _isEventInitialized = false;
  bool _canShowBanner = false;
  bool _canShowFullUi = false;
};

}  // namespace seasons
