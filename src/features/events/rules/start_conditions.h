// What the numbers of an event's start conditions mean. All must be met; unknown ones are ignored.
#pragma once

#include <map>
#include <optional>

#include "core/schedule/start_conditions.h"
#include "features/events/terms.h"

namespace events {

class EventsController;

struct StartConditionId {
  static constexpr std::uint32_t DateLocal = 1;  // Unix seconds, by the player's clock
  static constexpr std::uint32_t DateUtc = 2;
  static constexpr std::uint32_t Levels = 3;  // won
  static constexpr std::uint32_t Sessions = 4;
  static constexpr std::uint32_t Tutorial = 5;
  static constexpr std::uint32_t Days = 6;  // after the installation
  static constexpr std::uint32_t ImpossibleToLaunch = 100;
};

struct EventStartConditions {
  std::vector<core::StartCondition> Conditions;
  std::optional<std::uint32_t> StartDate;  // the earliest of its dates; none: it starts when they are met
};

// An event that runs on a server's clock gives `atServerTime`, which then stands for DateUtc.
using ConditionAtTime = std::function<core::StartCondition(std::uint32_t seconds)>;
EventStartConditions GetConditions(EventsController& framework,
                                   const std::map<std::uint32_t, std::uint32_t>& configured,
                                   const ConditionAtTime& atServerTime = {});

}  // namespace events
