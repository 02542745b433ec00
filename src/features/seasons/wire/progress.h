// The player's progress in the seasonal events. Times are stored as numbers such as 20260131180500.
#pragma once

#include "features/seasons/wire/config.h"

namespace seasons {

struct LiveOpsFinishedEvent {
  int Id = 0;
  std::int64_t FinishedTimeLong = 0;
  LiveOpsEventState State = LiveOpsEventState::Idle;
  friend bool operator==(const LiveOpsFinishedEvent&, const LiveOpsFinishedEvent&) = default;
};

struct LiveOpsCommonProgress {
  std::int64_t InstallDateLong = 0;
  std::int64_t UpdateModuleDateLong = 0;
  std::string AppVersion;
  std::string ModuleVersion;
  std::string InstallModuleVersion;
  int CurrentEventId = NoEvent;
  std::vector<LiveOpsFinishedEvent> FinishedEvents;
  std::vector<LiveOpsEventType> FinishedTutorials;
  bool IsOldUser = false;
  LiveOpsEventState StartEventState = LiveOpsEventState::Idle;

  static LiveOpsCommonProgress Create(std::string appVersion, std::string moduleVersion,
                                      core::LocalTime installDate);
  const LiveOpsFinishedEvent* FindFinishedEvent(int id) const;
  friend bool operator==(const LiveOpsCommonProgress&, const LiveOpsCommonProgress&) = default;
};

struct LiveOpsRewardItem_v3 {
  std::uint32_t Id = 0;  // award id of a medal, 0 for other rewards
  LiveOpsRewardType Type = LiveOpsRewardType::Hint;
  int Data = 0;
  friend bool operator==(const LiveOpsRewardItem_v3&, const LiveOpsRewardItem_v3&) = default;
};
using RewardItems = std::vector<LiveOpsRewardItem_v3>;

struct LiveOpsProgressKeyValue {
  std::string Key;
  std::optional<std::string> Value;
  friend bool operator==(const LiveOpsProgressKeyValue&, const LiveOpsProgressKeyValue&) = default;
};

struct LiveOpsEventProgress {
  static constexpr std::string_view TypeName = "Vardimont.LiveOps.LiveOpsEventProgress";

  // Keys of CustomValues. Some of them are flags, which are set if the key exists.
  static constexpr std::string_view Tutorial = "Tutorial";
  static constexpr std::string_view Finished = "Finished";
  static constexpr std::string_view GeScreen = "GeScreen";  // the player has opened the event's screen
  static constexpr std::string_view HasDoneLevels = "HasDoneLevels";
  // When time is up, the player can still win the event with the current level. This flag ends that chance.
  // It is set when the player sees the main menu or the event's screen after that time.
  static constexpr std::string_view LastLevel = "LastLevel";
  static constexpr std::string_view StartEvent = "StartEvent";
  // Set when the event's banner was shown. The value is "1" if all packs were valid at that moment.
  static constexpr std::string_view BannerShown = "BannerShowed";
  static constexpr std::string_view WasInitialized = "WasInitialized";
  static constexpr std::string_view SegmentChosen = "SegmentChosen";
  static constexpr std::string_view LevelPackValidation = "LP";
  // Key of NotSyncableCustomValues: when the game noticed that the event's start is in the future.
  static constexpr std::string_view StartInFutureSince = "AheadSince";

  std::string EventId;
  LiveOpsEventState State = LiveOpsEventState::Idle;
  LiveopsEventConditionsMeta Current;
  int EventStage = 0;  // the stage that the player has reached, from 0
  std::int64_t StartTimeLong = 0;
  std::int64_t FinishTimeLong = 0;
  std::int64_t ActualFinishTimeLong = 0;
  std::vector<LiveOpsProgressKeyValue> CustomValues;
  std::vector<LiveOpsProgressKeyValue> NotSyncableCustomValues;
  std::optional<RewardItems> NotVisitedRewards;  // granted, but not shown to the player yet
  std::vector<std::string> CompletedOnBoardingSteps;
  int Segment = 0;

  static LiveOpsEventProgress GetStartProgress(int eventId);
  // Returns true if the event has started, but its start time is more than 26 hours in the future. Time zones
  // can't differ that much, so the device's clock was set back.
  bool HasImpossibleStartTime() const;

  // The setters return true if the value has changed. Both setters and getters throw std::invalid_argument if
  // the key is empty.
  bool SetCustomValue(std::string_view key, std::optional<std::string> value = {});
  bool IsCustomValue(std::string_view key) const;
  const LiveOpsProgressKeyValue* GetCustomValue(std::string_view key) const;
  bool SetNonSyncableCustomValue(std::string_view key, std::optional<std::string> value);
  const LiveOpsProgressKeyValue* GetNonSyncableCustomValue(std::string_view key) const;
  bool HasOnBoardingStep(std::string_view step) const;

  bool IsNeedToMerge(const LiveOpsEventProgress& synced) const;
  bool Merge(const LiveOpsEventProgress& synced);
  friend bool operator==(const LiveOpsEventProgress&, const LiveOpsEventProgress&) = default;
};

}  // namespace seasons
