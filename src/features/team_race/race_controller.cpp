#include "features/team_race/race_controller.h"

#include <array>

#include "platform/notifications/reminder_plan.h"

namespace team_race {

namespace {
constexpr events::ModuleInfo RaceModule{.EventTypeId = events::EventCoreType::TeamRace,
                                        .EventTypeName = "team-race",
                                        .AnalyticsName = "team_tournament",
                                        .Version = ModuleVersion,
                                        .ModuleDirectory = "com.vardimont.events.teamrace",
                                        .EnableKey = "team_race_enabled",
                                        .Deeplink = "teamrace"};

std::array<platform::ReminderRule, 3> CreateReminders(std::uint32_t durationSeconds) {
  using enum platform::ReminderTime;
  constexpr std::uint32_t LongRace = 6 * 24 * 60 * 60;
  return {
      {{"teamrace_notiffication_start_", "um_tr_notification_start_title", "um_tr_notification_start_text", 0,
        SoonAfterStart},
       {"teamrace_notiffication_1dayleft_", "um_tr_notification_1dayleft_title",
        "um_tr_notification_1dayleft_text", 1, LastChance, platform::ClockTime(10, 30)},
       {"teamrace_notiffication_middle_", "um_tr_notification_middle_title", "um_tr_notification_middle_text",
        2, DaysAfterStart, platform::ClockTime(17, 28), durationSeconds < LongRace ? 1 : 4}}};
}
}  // namespace

TeamRaceController::TeamRaceController(events::EventsController& framework, TeamRaceSettings settings)
    : ContestModuleOf(framework, RaceModule), _settings(std::move(settings)) {}

std::shared_ptr<events::ContestEvent> TeamRaceController::CreateEventInstance(
    const events::MasterConfigEvent& config, events::ContestData::RecordPointer record) {
  return std::make_shared<TeamRaceEvent>(*this, config, std::move(record));
}

void TeamRaceController::AnyLevelCompleted(const events::AnyLevel& level) {
  if (!events::HasMode(_settings.CountedGameModes, level.GameType)) return;
  for (const auto& race : Events()) race->AddWonLevel(level.Score);
}

std::vector<events::WinScreenWidgetPair> TeamRaceController::GetWidgets(base::GameType wonGameType) {
  std::vector<events::WinScreenWidgetPair> widgets;
  if (!events::HasMode(_settings.WinScreenWidgetModes, wonGameType)) return widgets;
  for (const auto& race : Events())
    if (race->IsCanShowWidget()) widgets.push_back({.Event = race, .WidgetTemplate = race->Packs().Widget});
  return widgets;
}

std::vector<platform::EventNotificationData> TeamRaceController::GetNotifications() {
  const auto toLocalTime = [](std::uint32_t seconds) {
    return core::ToLocal(core::ServerTime::FromUnix(seconds));
  };
  platform::ReminderPlan plan(core::LocalNow());
  for (const auto& race : Events()) {
    if (!race->IsActive() || !race->IsCanShowFullUi()) continue;
    plan.Add({race->EventId(), toLocalTime(race->StartDate()), toLocalTime(race->FinishDate()),
              race->HasFlag(events::EventFlags::ScreenShown)},
             CreateReminders(race->MetaData().Duration));
  }
  return ToNotifications(plan);
}

}  // namespace team_race
