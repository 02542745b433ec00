// The ids of all types of live events. The server uses the same ids.
#pragma once

#include <cstdint>

namespace events {

struct EventCoreType {
  static constexpr std::uint32_t PreparationForHoliday = 101;
  static constexpr std::uint32_t StoryBook = 103;
  static constexpr std::uint32_t TeamRace = 105;
  static constexpr std::uint32_t CrocoQuest = 106;
};

}  // namespace events
