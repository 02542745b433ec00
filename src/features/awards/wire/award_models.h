// The player's awards, as they are stored in the file "ModuleData" and transferred to other devices.
#pragma once

#include "features/awards/rules/award_terms.h"
#include "serialization/record.h"

namespace awards {

struct AbstractAwardModel {
  std::uint32_t AwardId = 0;
  int AwardTypeField = 0;
  int AwardStateField = 0;
  std::uint64_t ReceivedTimestamp = 0;
  bool IsWatched = false;
  bool IsSyncRequired = false;  // must still be confirmed by the user-profile server

  AwardType Type() const { return static_cast<AwardType>(AwardTypeField); }
  AwardState State() const { return static_cast<AwardState>(AwardStateField); }
  bool IsAccepted() const { return State() == AwardState::Accepted; }
  bool IsUnwatched() const { return IsAccepted() && !IsWatched; }
  bool operator==(const AbstractAwardModel&) const = default;
};

struct AwardChallengeModel : AbstractAwardModel {
  int RequiredValue = 0;  // number of days in the month; 1 for a cup that was restored from elsewhere
  int CurrentValue = 0;

  bool IsFull() const { return RequiredValue > 0 && RequiredValue == CurrentValue; }
  bool operator==(const AwardChallengeModel&) const = default;
};

struct AwardEventModel : AbstractAwardModel {};

struct AwardsDataModel {
  std::string VersionStr;
  int OptionsField = 0;  // ActiveOptions
  bool IsChallengesMigrated = false;
  bool IsEventsMigrated = false;
  bool IsDataMigratedFromLegacy = false;   // the settings of an older version were copied, if there were any
  bool IsDataMigratedToAwardsApi = false;  // no old award is waiting for its new id
  int TotalUnwatched = 0;
  std::vector<AwardChallengeModel> ChallengeModels;  // both lists are in the order in which awards were added
  std::vector<AwardEventModel> EventModels;

  bool operator==(const AwardsDataModel&) const = default;
};

// Maps the id of each collected award to the time when the player received it.
struct AwardsSyncData {
  std::map<std::uint32_t, std::uint64_t> ChallengeAwardsDict;
  std::map<std::uint32_t, std::uint64_t> EventAwardsDict;

  bool operator==(const AwardsSyncData&) const = default;
};

}  // namespace awards

namespace serialization {

template <>
struct Record<awards::AwardEventModel> {
  using T = awards::AbstractAwardModel;
  static constexpr RecordInfo Info{.name = "AwardEventModel", .classId = 21};
  static constexpr std::tuple Fields{Field{1, &T::AwardId},         Field{2, &T::AwardTypeField},
                                     Field{3, &T::AwardStateField}, Field{4, &T::ReceivedTimestamp},
                                     Field{5, &T::IsWatched},       Field{6, &T::IsSyncRequired}};
};

template <>
struct Record<awards::AwardChallengeModel> {
  using T = awards::AwardChallengeModel;
  static constexpr RecordInfo Info{.name = "AwardChallengeModel", .classId = 20};
  static constexpr auto Fields =
      std::tuple_cat(Record<awards::AwardEventModel>::Fields,
                     std::tuple{Field{7, &T::RequiredValue}, Field{8, &T::CurrentValue}});
};

template <>
struct Record<awards::AwardsDataModel> {
  using T = awards::AwardsDataModel;
  static constexpr RecordInfo Info{.name = "AwardsDataModel", .classId = 1, .payloadType = 10};
  static constexpr std::tuple Fields{Field{1, &T::VersionStr},
                                     Field{2, &T::OptionsField},
                                     Field{3, &T::IsChallengesMigrated},
                                     Field{4, &T::IsEventsMigrated},
                                     Field{5, &T::IsDataMigratedFromLegacy},
                                     Field{6, &T::IsDataMigratedToAwardsApi},
                                     Field{7, &T::TotalUnwatched},
                                     Field{8, &T::ChallengeModels, FieldRule::List},
                                     Field{9, &T::EventModels, FieldRule::List}};
};

template <>
struct Record<awards::AwardsSyncData> {
  using T = awards::AwardsSyncData;
  static constexpr RecordInfo Info{.name = "AwardsSyncData", .classId = 2, .payloadType = 11};
  static constexpr std::tuple Fields{Field{1, &T::ChallengeAwardsDict}, Field{2, &T::EventAwardsDict}};
};

}  // namespace serialization
