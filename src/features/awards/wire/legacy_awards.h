// The format in which versions before 2.0 stored the player's awards: JSON in the key-value store, with
// strings as ids. The field names must match the stored data.
#pragma once

#include "core/json/json.h"
#include "features/awards/rules/award_terms.h"

namespace awards {

enum class AwardFrameType { None = 0, Bronze = 1, Silver = 2, Gold = 3, Wooden = 4 };
enum class AwardEventState { None = 0, ComingSoon = 1, Now = 2, Collected = 3 };
enum class AwardEventType { None = 0, LiveOps = 1, Tournaments = 2, Stickerbooks = 3 };

struct Award {
  std::string id;  // such as "0321" for the cup of March 2021
  AwardType award_type = AwardType::None;
  AwardState state = AwardState::None;
  std::int64_t received_timestamp = 0;  // digits yyyyMMddHHmmss, or seconds since 1970
  bool is_watched = false;
  std::uint32_t award_id = 0;  // new id; 0 until the awards server has assigned it
  bool is_migrated = false;    // copied to the current data
};

struct AwardChallenge : Award {
  int RequiredValue = 0;
  int CurrentValue = 0;
  int Month = 0;
  int Year = 0;
};

// Tournaments still use this type to describe a trophy.
struct AwardEvent : Award {
  bool IsPostcard = false;
  std::int64_t StartDateLong = 0;
  std::int64_t EndDateLong = 0;
  int EventId = 0;
  AwardFrameType FrameType = AwardFrameType::None;
  AwardEventState EventState = AwardEventState::None;
  AwardEventType EventType = AwardEventType::None;
};

struct AwardsManagerData {
  std::string VersionStr;
  std::vector<AwardChallenge> MedalsChallenges;
  std::vector<AwardEvent> MedalsEvents;
  ActiveOptions Options = ActiveOptions::None;
  bool IsChallengesMigrated = false;
  bool IsEventsMigrated = false;
  int TotalUnwatched = 0;
  bool IsMigratedTo200 = false;
};

}  // namespace awards

namespace core {

template <>
struct JsonRecord<awards::Award> {
  using T = awards::Award;
  static constexpr std::tuple Fields{JsonField{"id", &T::id},
                                     JsonField{"award_type", &T::award_type},
                                     JsonField{"state", &T::state},
                                     JsonField{"received_timestamp", &T::received_timestamp},
                                     JsonField{"is_watched", &T::is_watched},
                                     JsonField{"award_id", &T::award_id},
                                     JsonField{"is_migrated", &T::is_migrated}};
};

template <>
struct JsonRecord<awards::AwardChallenge> {
  using T = awards::AwardChallenge;
  static constexpr auto Fields = std::tuple_cat(
      std::tuple{JsonField{"RequiredValue", &T::RequiredValue}, JsonField{"CurrentValue", &T::CurrentValue},
                 JsonField{"Month", &T::Month}, JsonField{"Year", &T::Year}},
      JsonRecord<awards::Award>::Fields);
};

template <>
struct JsonRecord<awards::AwardEvent> {
  using T = awards::AwardEvent;
  static constexpr auto Fields = std::tuple_cat(
      std::tuple{JsonField{"IsPostcard", &T::IsPostcard}, JsonField{"StartDateLong", &T::StartDateLong},
                 JsonField{"EndDateLong", &T::EndDateLong}, JsonField{"EventId", &T::EventId},
                 JsonField{"FrameType", &T::FrameType}, JsonField{"EventState", &T::EventState},
                 JsonField{"EventType", &T::EventType}},
      JsonRecord<awards::Award>::Fields);
};

template <>
struct JsonRecord<awards::AwardsManagerData> {
  using T = awards::AwardsManagerData;
  static constexpr std::tuple Fields{JsonField{"VersionStr", &T::VersionStr},
                                     JsonField{"MedalsChallenges", &T::MedalsChallenges},
                                     JsonField{"MedalsEvents", &T::MedalsEvents},
                                     JsonField{"Options", &T::Options},
                                     JsonField{"IsChallengesMigrated", &T::IsChallengesMigrated},
                                     JsonField{"IsEventsMigrated", &T::IsEventsMigrated},
                                     JsonField{"TotalUnwatched", &T::TotalUnwatched},
                                     JsonField{"IsMigratedTo200", &T::IsMigratedTo200}};
};

}  // namespace core
