// Converts the start conditions that the server sends for an event. The event starts when all of them are
// met. Conditions with unknown ids are ignored.
#pragma once

#include <map>
#include <optional>

#include "core/schedule/start_conditions.h"

namespace events {

class EventsController;

struct StartConditionId {
  static constexpr std::uint32_t DateLocal = 1;  // seconds since 1970 in local time
  static constexpr std::uint32_t DateUtc = 2;
  static constexpr std::uint32_t Levels = 3;  // number of levels won
  static constexpr std::uint32_t Sessions = 4;
  static constexpr std::uint32_t Tutorial = 5;
  static constexpr std::uint32_t Days = 6;  // since the installation
  static constexpr std::uint32_t ImpossibleToLaunch = 100;
};

struct EventStartConditions {
  std::vector<core::StartCondition> Conditions;
  // The event's official start, which is the earliest date among the conditions. If no condition has a date,
  // this isn't set, and the event starts when all conditions are met.
  std::optional<std::uint32_t> StartDate;
};

// If `serverClock` is set, it decides when a UTC start date is reached. Otherwise, the device clock does.
EventStartConditions GetConditions(EventsController& framework,
                                   const std::map<std::uint32_t, std::uint32_t>& configuredConditions,
                                   core::ServerTimers* serverClock = nullptr);

}  // namespace events
