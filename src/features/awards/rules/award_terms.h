// The words in which other features speak of awards. The numbers of the enumerations are stored and sent.
#pragma once

#include <cstdint>

#include "base/date_time.h"
#include "base/enum_names.h"

namespace awards {

enum class AwardType { None = 0, Challenge = 1, Event = 2 };  // a month's cup; a medal, trophy or postcard
// A cup is Locked until it is full. The first three come only from old data.
enum class AwardState { None = 0, Hidden = 1, Locked = 2, Wait = 3, Accepted = 4 };
enum class AwardResourceType { Thumbnail = 0, Fullscreen = 1 };
enum class AwardsTabType { None = 0, Challenges = 1, Events = 2 };
enum class ActiveOptions { None = 0, Challenges = 1, Events = 2, All = Challenges | Events };  // the tabs

// What the catalogue calls the kinds of awards.
enum class AwardBackendType { liveops = 0, tournaments = 1, dc = 2 };
constexpr auto NamesOf(AwardBackendType) {
  using enum AwardBackendType;
  return base::EnumNames<AwardBackendType>({{liveops, "liveops"}, {tournaments, "tournaments"}, {dc, "dc"}});
}
constexpr AwardType GetAwardType(std::string_view remoteAwardType) {
  return remoteAwardType == base::NameOf(AwardBackendType::dc) ? AwardType::Challenge : AwardType::Event;
}

// Times of awards are the whole seconds from 1970 to what the device's clock showed, whatever its zone.
std::uint64_t ToUnixTime(base::DateTime time);
base::DateTime ToDateTimeFromUnix(std::uint64_t seconds);  // 1970 for what is too large for a date
std::uint64_t UnixTimeNow();
int GetTime1s(base::DateTime startTime);  // whole seconds since then

struct ClaimAwardModel {
  std::uint32_t AwardId = 0;
  AwardType Type = AwardType::None;
  bool IsSyncRequired = false;  // the user-profile service must hear of it
  std::uint64_t ReceivedTime = UnixTimeNow();
  bool IsWatched = false;
};

struct ChallengeAwardValueModel {
  std::uint32_t AwardId = 0;
  int CurrentValue = 0;
  int RequiredValue = 0;
};

struct AwardsManagerSettings {
  ActiveOptions Options = ActiveOptions::None;  // for a player who has none stored
  bool EnabledSwipes = false;
  bool ShowProgressOnZero = true;
  bool ShowNewAwardsBadges = false;
};

inline constexpr std::string_view ModuleVersion = "2.0.9";  // also that of the stored data

}  // namespace awards
