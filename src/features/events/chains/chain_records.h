// The saved data of chain events (see chain_event.h). Each type of event derives its own structs from
// ChainProgress and ChainCommonData.
#pragma once

#include "features/events/wire/master_config.h"

namespace events {

enum class ChainState : std::uint8_t {
  New = 0,
  Wait = 1,  // waiting for its start conditions
  Active = 2,
  Completed = 3,             // the player has won the last level
  Finished = 4,              // the time is up, but the player hasn't been informed yet
  Disappeared = 5,           // ended permanently
  DisappearedFromConfig = 6  // no longer listed by the server; starts from scratch if listed again
};

// Saved in the file "events/<id>".
struct ChainProgress {
  ChainState State = ChainState::New;
  std::uint32_t StartTime = 0;
  std::uint32_t FinishTime = 0;
  float CurrentLevelProgress = 0;
  std::string CurrentLevelId;
  int LastAwardedLevelIndex = -1;
  std::uint32_t ContentSegment = 0;
  std::uint32_t OnboardingValue = 0;
  bool IsBannerShown = false;
  bool IsFinishPopupShown = false;
  bool IsEventScreenShown = false;
  bool IsDisappearedFromConfig = false;  // set only if ChainRules::ContinuesWhenUnlisted is true
};

struct CachedEventPersistantData {
  std::uint32_t EventId = 0;
  ChainState State = ChainState::New;
};

// Saved in the file "common_data".
struct ChainCommonData {
  bool IsTutorialPopUpShown = false;
  std::vector<CachedEventPersistantData> CachedEvents;
  std::string Version;  // version of the module that wrote the file
};

struct PackagesFlags {
  static constexpr std::uint64_t BannerLoaded = 1;
  static constexpr std::uint64_t ResourcesLoaded = 2;
  static constexpr std::uint64_t BalanceSet = 4;
  static constexpr std::uint64_t NeedUpdateBalance = 8;
  static constexpr std::uint64_t NeedCustomActionSheet = 16;
};

// A package record that earlier versions of the game saved. It is only needed to delete the old package.
struct PackagePersistantData {
  EventPackageType PackageType{};
  std::uint32_t PackageId = 0;
  std::uint32_t UpdatedAtUnix = 0;
};

// Saved in the file "events/event_packages/<id>".
struct ChainPackagesData : EventPackages {
  std::vector<PackagePersistantData> Packages;
  std::uint64_t Flags = 0;
};
template <class EventBalance>
struct EventPackagesPersistantData : ChainPackagesData {
  EventBalance Balance;
};

// Saved in the file "events/event_configs/<id>".
struct EventConfigData {
  std::optional<MasterConfigEvent> Config;
};

}  // namespace events

template <>
struct serialization::Record<events::CachedEventPersistantData> {
  using T = events::CachedEventPersistantData;
  static constexpr RecordInfo Info{.name = "CachedEventPersistantData", .classId = 4};
  static constexpr std::tuple Fields{Field{1, &T::EventId}, Field{2, &T::State}};
};

template <>
struct serialization::Record<events::PackagePersistantData> {
  using T = events::PackagePersistantData;
  static constexpr RecordInfo Info{.name = "PackagePersistantData", .classId = 6};
  static constexpr std::tuple Fields{Field{1, &T::PackageType}, Field{2, &T::PackageId},
                                     Field{3, &T::UpdatedAtUnix}};
};

template <class EventBalance>
struct serialization::Record<events::EventPackagesPersistantData<EventBalance>> {
  using T = events::EventPackagesPersistantData<EventBalance>;
  static constexpr RecordInfo Info{.name = "EventPackagesPersistantData", .classId = 5, .payloadType = 5};
  static constexpr std::tuple Fields{Field{1, &T::Packages, FieldRule::List}, Field{2, &T::Balance},
                                     Field{3, &T::Current}, Field{4, &T::Update, FieldRule::List},
                                     Field{5, &T::Flags}};
};

template <>
struct serialization::Record<events::EventConfigData> {
  static constexpr RecordInfo Info{.name = "EventConfigData", .classId = 1, .payloadType = 1};
  static constexpr std::tuple Fields{Field{1, &events::EventConfigData::Config}};
};
