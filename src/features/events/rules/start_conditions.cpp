#include "features/events/rules/start_conditions.h"

#include <algorithm>

#include "features/events/events_controller.h"
#include "platform/services/vard_app_controller.h"

namespace events {

namespace {
// More than any event needs, but small enough that the resulting date is valid.
constexpr std::uint32_t MaxDaysAfterInstall = 100'000;

core::StartCondition MakeGameCondition(EventsController& framework, std::uint32_t conditionId,
                                       std::uint32_t requiredValue) {
  const EventsController::Services& game = framework.Game();
  switch (conditionId) {
    case StartConditionId::Levels:
      return core::WhenTrue(game.AdapterLevels.CompletedLevelsCountChanged,
                            [&levels = game.AdapterLevels, requiredValue] {
                              return levels.CompletedLevelsCount() >= requiredValue;
                            });
    case StartConditionId::Sessions:
      return core::WhenTrue(game.App.SessionStateChanged, [&app = game.App, requiredValue] {
        return app.SessionNumber() >= std::int64_t{requiredValue};
      });
    case StartConditionId::Tutorial:
      return core::WhenTrue(game.AdapterTutorial.TutorialCompleted,
                            [&tutorial = game.AdapterTutorial] { return tutorial.IsTutorialCompleted(); });
    case StartConditionId::Days:
      return core::AtTime(framework.Timers(),
                          core::DaysAfterInstall(core::LocalTime(game.App.InstallDate()),
                                                 std::min(requiredValue, MaxDaysAfterInstall)));
    case StartConditionId::ImpossibleToLaunch:
      return core::Never();
    default:
      return {};
  }
}
}  // namespace

EventStartConditions GetConditions(EventsController& framework,
                                   const std::map<std::uint32_t, std::uint32_t>& configuredConditions,
                                   const TimeConditionFactory& makeServerTimeCondition) {
  EventStartConditions result;
  const auto addDate = [&result](core::StartCondition condition, std::int64_t seconds) {
    result.Conditions.push_back(std::move(condition));
    const auto startDate = static_cast<std::uint32_t>(std::clamp<std::int64_t>(seconds, 0, UINT32_MAX));
    result.StartDate = std::min(result.StartDate.value_or(startDate), startDate);
  };
  for (const auto& [id, value] : configuredConditions) {
    const bool isUtcDate = id == StartConditionId::DateUtc;
    const bool isLocalDate = id == StartConditionId::DateLocal;
    if (isUtcDate && makeServerTimeCondition) {
      addDate(makeServerTimeCondition(value), value);
    } else if (isUtcDate || isLocalDate) {
      const core::LocalTime startTime =
          isUtcDate ? core::ToLocal(core::UtcTime::FromUnix(value)) : core::LocalTime::FromUnix(value);
      addDate(core::AtTime(framework.Timers(), startTime), startTime.ToUnix());
    } else if (core::StartCondition condition = MakeGameCondition(framework, id, value)) {
      result.Conditions.push_back(std::move(condition));
    }
  }
  return result;
}

}  // namespace events
