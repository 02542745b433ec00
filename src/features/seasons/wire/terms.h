// Enums and constants whose values are stored on the device or sent to servers. Don't change the numbers of
// an enum.
#pragma once

#include <string_view>

#include "base/enum_names.h"
#include "game/levels/difficulty/event_segments.h"

namespace seasons {

inline constexpr std::string_view ModuleVersion = "3.0.6";
// This is the initial CurrentEventId in LiveOpsCommonProgress. It is negative, so it can't be
// confused with an event whose id is 0.
inline constexpr int NoEvent = -1;

using game::LiveOpsEventState;

enum class LiveOpsEventType { map = 0, postcard = 1 };
constexpr auto NamesOf(LiveOpsEventType) {
  using enum LiveOpsEventType;
  return base::EnumNames<LiveOpsEventType>({{map, "map"}, {postcard, "postcard"}});
}

// The order carries meaning: merging keeps the larger state, so a level never falls back from
// Complete to Played.
enum class LiveOpsLevelState { Locked = 0, Unlocked = 1, Played = 2, Complete = 3 };

enum class LiveOpsRewardType {
  Hint = 0,
  Postcard = 100,
  Medal = 101,
  Custom = 200,
  Custom1 = 201,
  Custom2 = 202,
  Custom3 = 203,
  Custom4 = 204
};
// A new reward type needs an entry here as well as in the enum, since level packs refer to these
// types by name.
constexpr auto NamesOf(LiveOpsRewardType) {
  using enum LiveOpsRewardType;
  return base::EnumNames<LiveOpsRewardType>({{Hint, "Hint"},
                                             {Postcard, "Postcard"},
                                             {Medal, "Medal"},
                                             {Custom, "Custom"},
                                             {Custom1, "Custom1"},
                                             {Custom2, "Custom2"},
                                             {Custom3, "Custom3"},
                                             {Custom4, "Custom4"}});
}

enum class LiveOpsResourceType { ResourcePack = 0, LevelsPack = 1, Localization = 2, Banner = 3 };
constexpr auto NamesOf(LiveOpsResourceType) {
  using enum LiveOpsResourceType;
  return base::EnumNames<LiveOpsResourceType>({{ResourcePack, "ResourcePack"},
                                               {LevelsPack, "LevelsPack"},
                                               {Localization, "Localization"},
                                               {Banner, "Banner"}});
}

// The defaulted comparison orders packs by Type first and then by Id.
struct PackId {
  LiveOpsResourceType Type = LiveOpsResourceType::ResourcePack;
  int Id = 0;

  // Puts Id in the upper 32 bits and Type in the lower ones, so different packs get different
  // numbers. Id 5 with type Localization gives 5 * 4294967296 + 2 = 21474836482. The widening
  // comes before the multiplication, which would overflow an int.
  std::int64_t Packed() const { return std::int64_t{Id} * (std::int64_t{1} << 32) + static_cast<int>(Type); }
  // Different packs may share a hash, so equality must still be checked. Id 5 with type
  // Localization gives 5 ^ 794 = 799.
  int Hash() const { return Id ^ (static_cast<int>(Type) * 397); }
  std::string ToString() const { return std::string(base::NameOf(Type)) + "/" + std::to_string(Id); }
  friend auto operator<=>(const PackId&, const PackId&) = default;
};

}  // namespace seasons
