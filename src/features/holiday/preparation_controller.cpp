#include "features/holiday/preparation_controller.h"

#include <algorithm>

namespace holiday {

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
}  // namespace

EventPreparationController::EventPreparationController(events::EventsController& framework,
                                                       PreparationSettings settings)
    : ChainModuleOf(framework, HolidayModule(settings.IsEnabledByDefault), HolidayRules),
      _settings(std::move(settings)),
      _reminders("holiday_notiffication_", "um_holiday_notiffication_{0}day",
                 "um_holiday_notiffication_{0}left", platform::ClockTime(17, 58)) {}

std::shared_ptr<events::ChainEvent> EventPreparationController::CreateEventInstance(
    const events::MasterConfigEvent& config) {
  return std::make_shared<PreparationEvent>(*this, config);
}

// --- levels of the game

std::vector<std::shared_ptr<PreparationEvent>> EventPreparationController::FindEventsThatCount(
    const events::AnyLevel& level) const {
  if (std::ranges::count(_settings.CountedGameModes, level.GameType) == 0) return {};
  auto countingEvents = Events();
  std::erase_if(countingEvents,
                [](const auto& event) { return !event->IsLevelsModeActive(LevelsMode::AnyLevel); });
  return countingEvents;
}

void EventPreparationController::AnyLevelStarted(const events::AnyLevel& level) {
  for (const auto& event : FindEventsThatCount(level)) event->Onboarding().LevelStarted();
}

void EventPreparationController::AnyLevelCompleted(const events::AnyLevel& level) {
  for (const auto& event : FindEventsThatCount(level)) event->LevelCompleted();
}

// --- popups, widgets and reminders

bool EventPreparationController::TryShowPopup(const events::Action& onPopupClosed) {
  if (IsEventScreenOnTop(Framework()) || IsEventPopupOnTop(Framework())) return false;
  for (const auto& event : Events())
    if (event->IsAutoFinishedByTime()) event->FinishEvent();
  for (const auto& event : Events())
    if (event->TryShowWinPopup(onPopupClosed)) return true;
  for (const auto& event : Events())
    if (event->TryShowLosePopup(onPopupClosed)) return true;
  return false;
}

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
    if (widget.IsSet()) widgets.push_back({.Event = event, .WidgetTemplate = widget});
  }
  return widgets;
}

std::vector<platform::EventNotificationData> EventPreparationController::GetNotifications() {
  platform::ReminderPlan plan(core::LocalNow());
  for (const auto& event : Events())
    if (!event->IsFinishedByTime() && !event->IsWin() && event->Packs().GetBannerData())
      _reminders.AddTo(plan, *event);
  return ToNotifications(plan);
}

}  // namespace holiday
