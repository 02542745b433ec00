// Award-related types and constants that other features also use. Enum values may be stored or sent, so they
// must not change.
#pragma once

#include <cstdint>

#include "base/date_time.h"
#include "base/enum_names.h"

namespace awards {

// A Challenge award is the cup for a month of daily challenges. An Event award is a medal, trophy or
// postcard.
enum class AwardType { None = 0, Challenge = 1, Event = 2 };
// A cup is Locked until it is complete. None, Hidden and Wait only occur in old data.
enum class AwardState { None = 0, Hidden = 1, Locked = 2, Wait = 3, Accepted = 4 };
enum class AwardResourceType { Thumbnail = 0, Fullscreen = 1 };
enum class AwardsTabType { None = 0, Challenges = 1, Events = 2 };
// Flags for the tabs of the gallery.
enum class ActiveOptions { None = 0, Challenges = 1, Events = 2, All = Challenges | Events };

// The types of awards in the catalogue.
enum class AwardBackendType { liveops = 0, tournaments = 1, dc = 2 };
constexpr auto NamesOf(AwardBackendType) {
  using enum AwardBackendType;
  return base::EnumNames<AwardBackendType>({{liveops, "liveops"}, {tournaments, "tournaments"}, {dc, "dc"}});
}
constexpr AwardType GetAwardType(std::string_view remoteAwardType) {
  return remoteAwardType == base::NameOf(AwardBackendType::dc) ? AwardType::Challenge : AwardType::Event;
}

// Award times are in seconds since 1970 in local time, not in UTC.
std::uint64_t ToUnixTime(base::DateTime time);
base::DateTime ToDateTimeFromUnix(std::uint64_t seconds);  // returns 1 January 1970 if `seconds` is too large
std::uint64_t UnixTimeNow();
int GetTime1s(base::DateTime startTime);  // whole seconds since `startTime`

struct ClaimAwardModel {
  std::uint32_t AwardId = 0;
  AwardType Type = AwardType::None;
  bool IsSyncRequired = false;  // must be reported to the user-profile server
  std::uint64_t ReceivedTime = UnixTimeNow();
  bool IsWatched = false;
};

struct ChallengeAwardValueModel {
  std::uint32_t AwardId = 0;
  int CurrentValue = 0;
  int RequiredValue = 0;
};

struct AwardsManagerSettings {
  ActiveOptions Options = ActiveOptions::None;  // used if the player has no saved options
  bool EnabledSwipes = false;
  bool ShowProgressOnZero = true;
  bool ShowNewAwardsBadges = false;
};

inline constexpr std::string_view ModuleVersion = "2.0.9";  // also saved with the player's data

}  // namespace awards
