// Enums and constants of the seasonal events. Some of the numbers are stored on the device, so they must not
// change.
#pragma once

#include <string_view>

#include "base/enum_names.h"
#include "game/levels/difficulty/event_segments.h"

namespace seasons {

inline constexpr std::string_view ModuleVersion = "3.0.6";
inline constexpr int NoEvent = -1;

using game::LiveOpsEventState;

enum class LiveOpsEventType { map = 0, postcard = 1 };
constexpr auto NamesOf(LiveOpsEventType) {
  using enum LiveOpsEventType;
  return base::EnumNames<LiveOpsEventType>({{map, "map"}, {postcard, "postcard"}});
}

enum class LiveOpsLevelState { Locked = 0, Unlocked = 1, Played = 2, Complete = 3 };

// How the map shows a level.
enum class MapLevelStateType { Hidden = 0, Locked = 1, Current = 2, Done = 3 };
constexpr MapLevelStateType ToMapType(LiveOpsLevelState state) {
  using enum LiveOpsLevelState;
  if (state == Unlocked || state == Played) return MapLevelStateType::Current;
  return state == Complete ? MapLevelStateType::Done : MapLevelStateType::Locked;
}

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

struct PackId {
  LiveOpsResourceType Type = LiveOpsResourceType::ResourcePack;
  int Id = 0;

  std::int64_t Packed() const { return std::int64_t{Id} * (std::int64_t{1} << 32) + static_cast<int>(Type); }
  int Hash() const { return Id ^ (static_cast<int>(Type) * 397); }
  std::string ToString() const { return std::string(base::NameOf(Type)) + "/" + std::to_string(Id); }
  friend auto operator<=>(const PackId&, const PackId&) = default;
};

// Where the event's screen was opened from. The values are bit flags.
enum class LiveOpsScreenPlacement {
  None = 0,
  Tutorial = 1,
  RewardPopup = 2,
  GameScreen = 4,
  WinScreen = 8,
  Banner = 16,
  LoseScreen = 32,
  Deeplink = 64,
  LosePlacements = RewardPopup | GameScreen | WinScreen | LoseScreen
};

// Where a screen or popup was opened from. The names are those that analytics uses.
enum class OpenPlacement {
  none = 0,
  g_startscreen = 1,
  g_event_banner_active = 2,
  g_event_winscreen = 3,
  ge_screen = 4,
  g_event_gamescreen = 5,
  g_event_losescreen = 6,
  g_event_deeplink = 7
};
// Converts a placement to the type that analytics uses. Throws std::out_of_range for None and for combined
// flags.
OpenPlacement GetAnalytics(LiveOpsScreenPlacement placement);

// Parameters for opening the event's screen and its tutorial.
struct EventScreenSettings {
  // Reported to analytics unless it is `none`.
  seasons::OpenPlacement Placement = seasons::OpenPlacement::none;
  LiveOpsScreenPlacement OpenPlacement = LiveOpsScreenPlacement::None;
  int CurrentPage = -1;  // the postcard to show; −1 lets the screen choose
  bool IsOnBoarding = false;
  int TargetTutorialPage = 0;
};

enum class LiveOpsAlertPopupType { NoInternet = 0, NoDiskSpace = 1, SomethingWrong = 2 };

// Names for arguments that would otherwise be a plain true or false.
inline constexpr bool Animated = true;
inline constexpr bool NotAnimated = false;
inline constexpr bool AsPopup = true;
// Values for the `endsWhenTimeIsUp` argument of UpdateState(). With WaitForCurrentLevel, the player may still
// finish the current level after the event's time is up (see LiveOpsEventProgress::LastLevel).
inline constexpr bool WaitForCurrentLevel = false;
inline constexpr bool EndWhenTimeIsUp = true;
inline constexpr bool AndHide = true;

}  // namespace seasons
