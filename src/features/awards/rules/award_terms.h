// The kinds and states of awards. These values may be stored or sent, so they must not change.
#pragma once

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

inline constexpr std::string_view ModuleVersion = "2.0.9";  // also saved with the player's data

}  // namespace awards
