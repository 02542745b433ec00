// The saved records of contest events. Each module derives its own record from ContestRecord, and defines the
// names and ids of the records in its two files. The list of fields in Record<CrocoMeta> must begin with the
// fields of Record<ContestRecord>.
//   struct CrocoMeta : events::ContestRecord {
//     static constexpr RecordInfo CommonInfo{"CrocoQuestCommonData", 1, 1};
//     static constexpr RecordInfo FinishInfo{"CrocoQuestFinishData", 2, 2};
//     events::ContestPackages<11> PackagesData;
//   };
#pragma once

#include "features/events/wire/master_config.h"

namespace events {

enum class GeneralState : std::uint8_t { Idle = 0, Active = 1, Finished = 2 };

enum class FinishReason : std::uint8_t {
  None = 0,
  Timeout = 1,
  // The player has won the last level, or the server has sent the result. An event that ended with Timeout
  // can still change to Complete.
  Complete = 2
};

struct EventFlags {
  static constexpr std::uint64_t ConditionsPassed = 1;
  static constexpr std::uint64_t RemovedFromConfig = 2;
  static constexpr std::uint64_t SegmentSelected = 4;
  // Once this is set, the game ignores changes to the duration in the server's list.
  static constexpr std::uint64_t BalanceApplied = 8;
  static constexpr std::uint64_t Terminated = 16;
  static constexpr std::uint64_t RewardsApplied = 32;
  // Set when the player wins a level after the event has expired. Only one such level counts. Not used by
  // events that have their own levels.
  static constexpr std::uint64_t LastChangeUsed = 64;
  static constexpr std::uint64_t BannerShown = 1024;
  static constexpr std::uint64_t BannerShownWithReadyResources = 2048;
  static constexpr std::uint64_t BannerShownAfterFinish = 4096;
  static constexpr std::uint64_t BannerDisappearShown = 8192;
  static constexpr std::uint64_t ScreenShown = 1048576;
  static constexpr std::uint64_t FinishPopupShown = 2097152;
};

// Flags that apply to all events of one type.
struct CommonFlags {
  static constexpr std::uint64_t TutorialShown = 1;
  static constexpr std::uint64_t TutorialHandDone = 2;
};

struct ContestRecord {
  std::uint32_t EventId = 0;
  std::uint32_t StartDate = 0;
  std::uint32_t Duration = 0;
  events::GeneralState GeneralState = GeneralState::Idle;
  std::uint64_t Flags = 0;
  events::FinishReason FinishReason = FinishReason::None;
  std::uint32_t MarkedFinishedDate = 0;  // when the game noticed that the event was no longer listed, or 0
  std::string AnalyticsId;

  bool HasFlag(std::uint64_t flags) const { return (Flags & flags) == flags; }
};

template <std::uint8_t ClassId>
struct ContestPackages : EventPackages {};

template <class EventRecord>
struct ContestCommonData {
  std::string Version;  // always empty
  std::vector<EventRecord> CachedEvents;
  std::vector<EventRecord> PreRemovedEvents;
  std::uint64_t Flags = 0;
};

template <class EventRecord>
struct ContestFinishData {
  std::vector<EventRecord> FinishedEvents;
};

}  // namespace events

template <>
struct serialization::Record<events::ContestRecord> {
  using T = events::ContestRecord;
  static constexpr std::tuple Fields{Field{1, &T::EventId},
                                     Field{2, &T::StartDate},
                                     Field{3, &T::Duration},
                                     Field{4, &T::GeneralState},
                                     Field{5, &T::Flags},
                                     Field{6, &T::FinishReason},
                                     Field{7, &T::MarkedFinishedDate},
                                     Field{8, &T::AnalyticsId}};
};

template <std::uint8_t ClassId>
struct serialization::Record<events::ContestPackages<ClassId>> {
  using T = events::EventPackages;
  static constexpr RecordInfo Info{.name = "EventPackagesData", .classId = ClassId};
  static constexpr std::tuple Fields{Field{1, &T::Current}, Field{2, &T::Update, FieldRule::List}};
};

template <class EventRecord>
struct serialization::Record<events::ContestCommonData<EventRecord>> {
  using T = events::ContestCommonData<EventRecord>;
  static constexpr RecordInfo Info = EventRecord::CommonInfo;
  static constexpr std::tuple Fields{Field{1, &T::Version}, Field{2, &T::CachedEvents, FieldRule::List},
                                     Field{3, &T::PreRemovedEvents, FieldRule::List}, Field{4, &T::Flags}};
};

template <class EventRecord>
struct serialization::Record<events::ContestFinishData<EventRecord>> {
  static constexpr RecordInfo Info = EventRecord::FinishInfo;
  static constexpr std::tuple Fields{
      Field{1, &events::ContestFinishData<EventRecord>::FinishedEvents, FieldRule::List}};
};
