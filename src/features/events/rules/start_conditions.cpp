/*
 * Translates the configured condition ids and values into conditions that the scheduler can wait
 * for. GetConditions first tries to read each entry as a date, and then as a game condition such
 * as completed levels or sessions. Dates also determine StartDate, which is the earliest of them
 * and stays unset if there are none.
 */
#include "features/events/rules/start_conditions.h"

#include <algorithm>

#include "features/events/events_controller.h"
#include "platform/services/vard_app_controller.h"

namespace events {

namespace {
// More than any event needs, but small enough that the resulting date is valid.
constexpr std::uint32_t MaxDaysAfterInstall = 100'000;

// The callbacks keep references to the services, so the services must outlive the returned
// conditions.
core::StartCondition MakeGameCondition(EventsController& framework, std::uint32_t conditionId,
                                       std::uint32_t requiredValue) {
  const EventsServices& services = framework.Game();
  switch (conditionId) {
    case StartConditionId::Levels:
      return core::WhenTrue(services.AdapterLevels.CompletedLevelsCountChanged,
                            [&levels = services.AdapterLevels, requiredValue] {
                              // Reaching more than the required number also counts, so a player
                              // who is already past it qualifies.
                              return levels.CompletedLevelsCount() >= requiredValue;
                            });
    case StartConditionId::Sessions:
      return core::WhenTrue(services.App.SessionStateChanged, [&app = services.App, requiredValue] {
        return app.SessionNumber() >= std::int64_t{requiredValue};
      });
    case StartConditionId::Tutorial:
      return core::WhenTrue(
          services.AdapterTutorial.TutorialCompleted,
          [&tutorial = services.AdapterTutorial] { return tutorial.IsTutorialCompleted(); });
    case StartConditionId::Days:
      // A value of 4,000,000,000 is cut to 100,000 days before it is added to the install date.
      return core::AtTime(framework.Timers(),
                          core::DaysAfterInstall(core::LocalTime(services.App.InstallDate()),
                                                 std::min(requiredValue, MaxDaysAfterInstall)));
    case StartConditionId::ImpossibleToLaunch:
      return core::Never();
    default:
      // An empty condition tests as false in GetConditions, so an unknown id is left out of the
      // result.
      return {};
  }
}

struct DateCondition {
  core::StartCondition condition;
  std::int64_t startDate;  // seconds since 1970
};

// Returns std::nullopt if the condition isn't a date.
std::optional<DateCondition> MakeDateCondition(EventsController& framework, std::uint32_t conditionId,
                                               std::uint32_t date, core::ServerTimers* serverClock) {
  const bool isUtcDate = conditionId == StartConditionId::DateUtc;
  const bool isLocalDate = conditionId == StartConditionId::DateLocal;
  if (!isUtcDate && !isLocalDate) return std::nullopt;
  // With a server clock, a UTC date waits on that clock and is returned unconverted.
  if (isUtcDate && serverClock)
    return DateCondition{core::AtTime(*serverClock, core::ServerTime::FromUnix(date)), date};
  // Without a server clock, a UTC date is converted to local time to match the framework's timers.
  // A local date is used as it is. In both cases, the returned start date is in local seconds.
  const core::LocalTime startTime =
      isUtcDate ? core::ToLocal(core::UtcTime::FromUnix(date)) : core::LocalTime::FromUnix(date);
  return DateCondition{core::AtTime(framework.Timers(), startTime), startTime.ToUnix()};
}
}  // namespace

EventStartConditions GetConditions(EventsController& framework,
                                   const std::map<std::uint32_t, std::uint32_t>& configuredConditions,
                                   core::ServerTimers* serverClock) {
  EventStartConditions result;
  for (const auto& [id, value] : configuredConditions) {
    if (const auto date = MakeDateCondition(framework, id, value, serverClock)) {
      result.Conditions.push_back(date->condition);
      // The conversion to local time can leave the 32-bit range. UTC date 0 in a zone five hours
      // behind gives -18000, which becomes 0 instead of wrapping around to a huge date.
      const auto startDate =
          static_cast<std::uint32_t>(std::clamp<std::int64_t>(date->startDate, 0, UINT32_MAX));
      // The first date is compared with itself, and later ones replace it only if they are
      // earlier: 500 followed by 300 gives 300.
      result.StartDate = std::min(result.StartDate.value_or(startDate), startDate);
    } else if (core::StartCondition condition = MakeGameCondition(framework, id, value)) {
      result.Conditions.push_back(std::move(condition));
    }
  }
  return result;
}

}  // namespace events
