// Types that live events share with the core game. Times are in seconds since 1970 in the device's local
// time, unless an event uses a server's clock.
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "base/enum_names.h"
#include "base/ref.h"
#include "base/terms/game_terms.h"

namespace engine {
class Node;
}

namespace events {

using Action = std::function<void()>;

struct EventCoreType {
  static constexpr std::uint32_t PreparationForHoliday = 101;
  static constexpr std::uint32_t StoryBook = 103;
  static constexpr std::uint32_t TeamRace = 105;
  static constexpr std::uint32_t CrocoQuest = 106;
};

// An event is removed this many seconds after its finish time, even if the player hasn't seen its end.
inline constexpr std::uint32_t TerminationAfter = 48 * 60 * 60;

std::uint32_t LocalUnixTime();  // the device's current local time

// Describes a level that an event asks the game to start. Unless `UseAnyLevel` is set, the game passes this
// description back to the event when the level is started, continued, won or lost.
struct EventPlayRequest {
  std::uint32_t EventType = 0;
  std::uint32_t EventId = 0;
  std::string EventAnalyticsId;
  std::uint32_t Segment = 0;
  bool UseAnyLevel = false;  // play an ordinary level instead of one of the event's own
  std::uint32_t LevelNum = 0;
  std::string LevelId;
  std::uint32_t Difficulty = 0;  // from 0 (easy) to 6 (legend)
  float Progress = 0;
  base::Ref<engine::Node> PlayButton;
};

struct EventPlayInfo {
  std::uint32_t EventTypeId = 0;
  std::uint32_t EventId = 0;
  std::uint32_t FinishDateUnixSec = 0;
  std::uint32_t AvailableLevels = 0;
  bool IsAnyLevels = false;
};

// Describes any level that the player plays, not only event levels.
using AnyLevel = base::LevelSignalData;
using NamedAmounts = std::vector<std::pair<std::string, std::string>>;

enum class EventsRewardType : std::uint8_t { Hints = 1, Coins = 2, Custom = 3 };
constexpr auto NamesOf(EventsRewardType) {
  using enum EventsRewardType;
  return base::EnumNames<EventsRewardType>({{Hints, "Hints"}, {Coins, "Coins"}, {Custom, "Custom"}});
}

struct EventsReward {
  EventsRewardType RewardType = EventsRewardType::Hints;
  std::uint32_t Amount = 0;
  std::string SpecificData;
};

enum class PackageCallbackReason { Success = 0, NoInternet = 1, NoSpace = 2, BadFile = 3, Error = 4 };

enum class EventsAlertPopupType { SomethingWrong = 0, NoInternet = 1, NoDiskSpace = 2 };
EventsAlertPopupType ToAlertType(PackageCallbackReason reason);

}  // namespace events
