// What is kept of the player's way through the events, and the levels that a level pack lists. Times are
// stamps of rules/live_ops_time.h.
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
  std::uint32_t Id = 0;  // of a medal's award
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

  // Custom values: one is set when it is there, whatever its value.
  static constexpr std::string_view Tutorial = "Tutorial";
  static constexpr std::string_view Finished = "Finished";
  static constexpr std::string_view GeScreen = "GeScreen";  // the event's screen was opened
  static constexpr std::string_view HasDoneLevels = "HasDoneLevels";
  static constexpr std::string_view LastLevel = "LastLevel";  // the last chance is over
  static constexpr std::string_view StartEvent = "StartEvent";
  static constexpr std::string_view BannerShown = "BannerShowed";  // "1" once the whole event was ready
  static constexpr std::string_view WasInitialized = "WasInitialized";
  static constexpr std::string_view SegmentChosen = "SegmentChosen";
  static constexpr std::string_view LevelPackValidation = "LP";
  // Not synced: when it was first seen that the event lies ahead; no value once its time has come.
  static constexpr std::string_view AheadSince = "AheadSince";

  std::string EventId;
  LiveOpsEventState State = LiveOpsEventState::Idle;
  LiveopsEventConditionsMeta Current;
  int EventStage = 0;  // that the player is on, from 0
  std::int64_t StartTimeLong = 0;
  std::int64_t FinishTimeLong = 0;
  std::int64_t ActualFinishTimeLong = 0;
  std::vector<LiveOpsProgressKeyValue> CustomValues;
  std::vector<LiveOpsProgressKeyValue> NotSyncableCustomValues;
  std::optional<RewardItems> NotVisitedRewards;  // granted, and not yet shown
  std::vector<std::string> CompletedOnBoardingSteps;
  int Segment = 0;

  static LiveOpsEventProgress GetStartProgress(int eventId);
  bool LiesAhead() const;  // the clock was set back since it began

  // Setting answers whether that changed anything. An empty key throws.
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

// --- levels

struct LiveOpsSequenceLevel {
  int S = 0;  // stage, from 0
  int D = 0;  // difficulty, 1 to 7
  std::string Id;
};
struct LiveOpsSequenceReward {
  static constexpr std::string_view Award = "award";
  std::string type;  // Award, or the name of a LiveOpsRewardType
  int level = 0;     // granted at so many completed levels
  int value = 0;
  friend bool operator==(const LiveOpsSequenceReward&, const LiveOpsSequenceReward&) = default;
};
struct LiveOpsSequence {
  std::vector<LiveOpsSequenceLevel> Levels;
  std::vector<LiveOpsSequenceReward> Rewards;
};

struct LiveOpsLevel {
  int Stage = 0;
  int Difficulty = 0;
  int LevelNum = 0;  // in the whole event, from 1
  LiveOpsLevelState State = LiveOpsLevelState::Unlocked;
  float Progress = 0;
  std::string LevelId;
  std::optional<std::string> ProgressData;

  bool IsComplete() const { return State == LiveOpsLevelState::Complete; }
  friend bool operator==(const LiveOpsLevel&, const LiveOpsLevel&) = default;
};

struct LiveOpsStageBasedProgress {
  std::string Version;  // of the level pack that it was made from
  std::vector<LiveOpsLevel> Levels;
  std::vector<LiveOpsSequenceReward> Rewards;

  int GetStagesCount() const;
  int GetIncompleteCount() const;
  int GetIncompleteCount(int stage) const;
  const LiveOpsLevel* GetLevel(std::string_view levelId) const;
  std::vector<LiveOpsLevel> GetLevels(int stage) const;
  const LiveOpsLevel* GetFirstIncompleteLevel() const;
  const LiveOpsLevel* GetLastCompleteLevel() const;
  std::vector<int> GetLevelsWithAward() const;

  void ResetProgressForIncompleteLevels();
  void UnlockFirstIncompleteLevel();
  bool Merge(const LiveOpsStageBasedProgress& other);
  friend bool operator==(const LiveOpsStageBasedProgress&, const LiveOpsStageBasedProgress&) = default;
};
// They differ only in the name under which they are stored.
struct MapProgress : LiveOpsStageBasedProgress {
  static constexpr std::string_view TypeName = "Vardimont.LiveOps.MapProgress";
};
struct LiveOpsPostcardLevelsProgress : LiveOpsStageBasedProgress {
  static constexpr std::string_view TypeName = "Vardimont.LiveOps.LiveOpsPostcardLevelsProgress";
};

}  // namespace seasons
