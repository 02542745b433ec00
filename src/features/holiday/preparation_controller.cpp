/*
 * Links the events framework to the individual holiday events. It creates an event from its
 * configuration, forwards starts and wins of ordinary game levels to the events that accept any
 * level, and asks the events in turn for popups, win screen widgets and reminders. The progress
 * itself stays in PreparationEvent; this class only selects which events a call concerns.
 */
#include "features/holiday/preparation_controller.h"

#include <algorithm>

#include "platform/notifications/reminder_plan.h"

namespace holiday {

using enum platform::ReminderTime;

namespace {
events::ModuleInfo HolidayModule(bool isEnabledByDefault) {
  return {.EventTypeId = events::EventCoreType::PreparationForHoliday,
          .EventTypeName = "holiday",
          .Version = "1.3.6",
          .ModuleDirectory = "com.vardimont.event.preparation",
          .EnableKey = "events_preparation_enabled",
          .IsEnabledByDefault = isEnabledByDefault,
          .Deeplink = "preparation"};
}

constexpr events::ChainRules HolidayRules{.Files = {.RecordsNamespace = "Vardimont.Event.Preparation"},
                                          .BannerSubject = EventPreparationBannerData::RecordName,
                                          .ResourcesSubject = EventPreparationData::RecordName,
                                          .SetsBalanceAtStart = true,
                                          .RemovesInvalidBalance = true};

// Shared by the reminders that are tied to a day. The one that is sent soon after the start has no
// time of day.
constexpr base::TimeSpan ReminderTimeOfDay = platform::ClockTime(17, 58);
constexpr platform::ReminderRule HolidayReminders[]{
    {"holiday_notiffication_start_", "um_holiday_notiffication_1day_title",
     "um_holiday_notiffication_1day_body", 0, SoonAfterStart},
    {"holiday_notiffication_1dayleft_", "um_holiday_notiffication_1left_title",
     "um_holiday_notiffication_1left_body", 1, DaysBeforeFinish, ReminderTimeOfDay, 0},
    {"holiday_notiffication_day_2_", "um_holiday_notiffication_2day_title",
     "um_holiday_notiffication_2day_body", 2, DaysAfterStart, ReminderTimeOfDay, 1},
    {"holiday_notiffication_3daysleft_", "um_holiday_notiffication_3left_title",
     "um_holiday_notiffication_3left_body", 3, DaysBeforeFinish, ReminderTimeOfDay, 3},
    {"holiday_notiffication_5daysleft_", "um_holiday_notiffication_5left_title",
     "um_holiday_notiffication_5left_body", 4, DaysBeforeFinish, ReminderTimeOfDay, 5}};
}  // namespace

// The base class is initialised before the members, so IsEnabledByDefault is read before
// `settings` is moved into _settings.
EventPreparationController::EventPreparationController(events::EventsController& framework,
                                                       PreparationSettings settings)
    : ChainModuleOf(framework, HolidayModule(settings.IsEnabledByDefault), HolidayRules),
      _settings(std::move(settings)) {}

std::shared_ptr<events::ChainEvent> EventPreparationController::CreateEventInstance(
    const events::MasterConfigEvent& config) {
  // The event keeps a reference to this controller, so the controller must outlive its events.
  return std::make_shared<PreparationEvent>(*this, config);
}

// --- levels of the game

std::vector<std::shared_ptr<PreparationEvent>> EventPreparationController::FindEventsThatCount(
    const events::AnyLevel& level) const {
  // A game type that isn't listed counts for no event, whatever state the events are in.
  if (std::ranges::count(_settings.CountedGameModes, level.GameType) == 0) return {};
  // This is a local copy, so erasing from it leaves the framework's events alone. Its shared
  // pointers also keep each event alive while the callers loop over the result.
  auto countingEvents = Events();
  std::erase_if(countingEvents,
                [](const auto& event) { return !event->IsLevelsModeActive(LevelsMode::AnyLevel); });
  return countingEvents;
}

// Reaches only events in the AnyLevel mode. Events with their own level list report the start
// through EventLevelStarted() instead.
void EventPreparationController::AnyLevelStarted(const events::AnyLevel& level) {
  for (const auto& event : FindEventsThatCount(level)) event->Onboarding().LevelStarted();
}

void EventPreparationController::AnyLevelCompleted(const events::AnyLevel& level) {
  for (const auto& event : FindEventsThatCount(level)) event->LevelCompleted();
}

// --- popups, widgets and reminders

bool EventPreparationController::TryShowPopup(const events::Action& onPopupClosed) {
  // While an event screen or popup is on top, the whole call is skipped, so no event is ended
  // behind it either.
  if (IsEventScreenOnTop(Framework()) || IsEventPopupOnTop(Framework())) return false;
  // Events that end by time are ended first, before any popup is considered.
  for (const auto& event : Events())
    if (event->IsAutoFinishedByTime()) event->FinishEvent();
  // Wins have a pass of their own, so a won event shows its popup before a lost one, whatever
  // their order in Events(). The first popup that opens ends the search, so one call opens at most
  // one.
  for (const auto& event : Events())
    if (event->TryShowWinPopup(onPopupClosed)) return true;
  for (const auto& event : Events())
    if (event->TryShowLosePopup(onPopupClosed)) return true;
  return false;
}

// Dereferences the balance, so the caller must know that there is one. GetWidgets() calls
// CanShowWidget() first, which is false without a balance. A mode that is missing from
// GameModesForWidget gets no widget.
bool EventPreparationController::HasWidgetAfterGameType(const PreparationEvent& event,
                                                        base::GameType wonGameType) const {
  const auto gameTypes = _settings.GameModesForWidget.find(event.Balance()->Mode);
  return gameTypes != _settings.GameModesForWidget.end() &&
         std::ranges::count(gameTypes->second, wonGameType) > 0;
}

std::vector<events::WinScreenWidgetPair> EventPreparationController::GetWidgets(base::GameType wonGameType) {
  std::vector<events::WinScreenWidgetPair> widgets;
  for (const auto& event : Events()) {
    if (!event->CanShowWidget() || !HasWidgetAfterGameType(*event, wonGameType)) continue;
    const engine::Template widget = event->Packs().GetWidget();
    // A pack may have no widget; its event is then left out.
    if (widget.IsSet()) widgets.push_back({.Event = event, .WidgetTemplate = widget});
  }
  return widgets;
}

std::vector<platform::EventNotificationData> EventPreparationController::GetNotifications() {
  platform::ReminderPlan plan(core::LocalNow());
  for (const auto& event : Events()) {
    // No reminders for an event that is over or already won, or whose banner data isn't available.
    if (event->IsFinishedByTime() || event->IsWin() || !event->Packs().GetBannerData()) continue;
    plan.Add({event->EventId(), core::LocalTime::FromUnix(event->StartDate()),
              core::LocalTime::FromUnix(event->FinishDate()), event->IsEventScreenShown()},
             HolidayReminders);
  }
  return ToNotifications(plan);
}

}  // namespace holiday
