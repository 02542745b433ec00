/*
 * Connects the races to the events framework. A won level first passes the filter for game modes
 * and then goes to each race, which decides for itself whether to count it. Widgets and reminders
 * are collected in the same way, by asking each race about its own state. The controller adds only
 * its settings to what the framework keeps, so progress and standings have to be read from the
 * races.
 */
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
  constexpr std::uint32_t longRaceSeconds = 6 * 24 * 60 * 60;
  // The middle reminder must fall inside the race, so its day depends on the duration. A race of
  // three days (259200 seconds) is below the limit of 518400 and gets it one day after the start.
  // A race of exactly six days is not below the limit and gets it after four days.
  const int daysToMiddle = durationSeconds < longRaceSeconds ? 1 : 4;
  return {{{.Id = "teamrace_notiffication_start_",
            .TitleKey = "um_tr_notification_start_title",
            .TextKey = "um_tr_notification_start_text",
            .Rank = 0,
            .Timing = SoonAfterStart},
           {.Id = "teamrace_notiffication_1dayleft_",
            .TitleKey = "um_tr_notification_1dayleft_title",
            .TextKey = "um_tr_notification_1dayleft_text",
            .Rank = 1,
            .Timing = LastChance,
            .TimeOfDay = platform::ClockTime(10, 30)},
           {.Id = "teamrace_notiffication_middle_",
            .TitleKey = "um_tr_notification_middle_title",
            .TextKey = "um_tr_notification_middle_text",
            .Rank = 2,
            .Timing = DaysAfterStart,
            .TimeOfDay = platform::ClockTime(17, 28),
            .Days = daysToMiddle}}};
}
}  // namespace

TeamRaceController::TeamRaceController(events::EventsController& framework, TeamRaceSettings settings)
    : ContestModuleOf(framework, RaceModule), _settings(std::move(settings)) {}

std::shared_ptr<events::ContestEvent> TeamRaceController::CreateEventInstance(
    const events::MasterConfigEvent& config, events::ContestData::RecordPointer record) {
  return std::make_shared<TeamRaceEvent>(*this, config, std::move(record));
}

void TeamRaceController::AnyLevelCompleted(const events::AnyLevel& level) {
  // This filter looks only at the game mode. Whether a race still accepts wins is checked in
  // AddWonLevel().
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
  // The dates of a race are in server time, but the plan is made from the device's local time.
  // Without the conversion, the two couldn't be compared.
  const auto toLocalTime = [](std::uint32_t serverSeconds) {
    return core::ToLocal(core::ServerTime::FromUnix(serverSeconds));
  };
  platform::ReminderPlan plan(core::LocalNow());
  for (const auto& race : Events()) {
    if (!race->IsActive() || !race->IsCanShowFullUi()) continue;
    const platform::RemindedEvent remindedRace{.Id = race->EventId(),
                                               .Start = toLocalTime(race->StartDate()),
                                               .Finish = toLocalTime(race->FinishDate()),
                                               .WasOpened = race->HasFlag(events::EventFlags::ScreenShown)};
    // The rules are created separately for each race, because the day of the middle reminder
    // depends on that race's duration.
    plan.Add(remindedRace, CreateReminders(race->MetaData().Duration));
  }
  return ToNotifications(plan);
}

}  // namespace team_race
