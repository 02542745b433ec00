// A reward that the player wins in a live event, in addition to its awards (cups and medals).
#pragma once

#include <cstdint>
#include <string>

#include "base/enum_names.h"

namespace events {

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

}  // namespace events
