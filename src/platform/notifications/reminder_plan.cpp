#include "platform/notifications/reminder_plan.h"

#include <algorithm>

namespace platform {

using base::TimeSpan;
using core::LocalTime;

namespace {
constexpr TimeSpan ReminderMorning = At(8, 30);
constexpr TimeSpan ReminderNight = At(20, 59);  // the first minute that is too late

// Returns `time` if it is between 08:30 and 20:58, and the next 08:30 otherwise.
LocalTime MoveToDaytime(LocalTime time) {
  if (time.TimeOfDay() >= ReminderNight) return time.Date().AddDays(1) + ReminderMorning;
  return std::max(time, time.Date() + ReminderMorning);
}

std::optional<LocalTime> SoonAfterStart(const RemindedEvent& event, LocalTime now) {
  const LocalTime time =
      MoveToDaytime(now.Date() + At(now.ToDateTime().Hour() + 1, now.ToDateTime().Minute()));
  const bool isDue = !event.WasOpened && event.Start.Date() == now.Date() && time.Date() == now.Date();
  return isDue ? std::optional(time) : std::nullopt;
}

std::optional<LocalTime> AfterWait(const RemindedEvent& event, LocalTime now) {
  if (!event.WaitsUntil) return std::nullopt;
  const LocalTime free = *event.WaitsUntil + TimeSpan::FromMinutes(1);
  return free > now && free < event.Finish ? std::optional(MoveToDaytime(free)) : std::nullopt;
}

LocalTime LastBefore(LocalTime finish, TimeSpan timeOfDay) {
  return finish.Date().AddDays(finish.TimeOfDay() > timeOfDay ? 0 : -1) + timeOfDay;
}

std::optional<LocalTime> ReminderTimeOf(const ReminderRule& rule, const RemindedEvent& event, LocalTime now) {
  const auto onlyIf = [](bool holds, LocalTime time) { return holds ? std::optional(time) : std::nullopt; };
  const LocalTime afterStart = event.Start.Date().AddDays(rule.Days) + rule.TimeOfDay;
  const LocalTime beforeFinish = LastBefore(event.Finish, rule.TimeOfDay).AddDays(-rule.Days);
  switch (rule.When) {
    case ReminderTime::SoonAfterStart:
      return SoonAfterStart(event, now);
    case ReminderTime::DaysAfterStart:
      return onlyIf(afterStart >= event.Start, afterStart);
    case ReminderTime::DaysAfterStartDate:
      return afterStart;
    case ReminderTime::DaysBeforeFinish:
      return onlyIf(beforeFinish >= event.Start, beforeFinish);
    case ReminderTime::LastChance:
      return onlyIf(beforeFinish > std::max(event.Start, now), beforeFinish);
    case ReminderTime::AfterWait:
      return AfterWait(event, now);
  }
  return std::nullopt;
}
}  // namespace

void ReminderPlan::Add(const RemindedEvent& event, std::span<const ReminderRule> rules) {
  for (const ReminderRule& rule : rules) {
    const std::optional<LocalTime> time = ReminderTimeOf(rule, event, _now);
    if (!time || *time < _now || *time > event.Finish) continue;
    Place({rule, event.Id, *time, (rule.When == ReminderTime::LastChance ? event.Finish : *time).Date()});
  }
}

void ReminderPlan::Place(const Reminder& reminder) {
  const auto existing = std::ranges::find(_reminders, reminder.Day, &Reminder::Day);
  if (existing != _reminders.end()) {
    const ReminderRule& rule = reminder.Rule;
    const bool winsTie = rule.When == ReminderTime::AfterWait && rule.Rank == existing->Rule.Rank;
    if (rule.Rank >= existing->Rule.Rank && !winsTie) return;
    _reminders.erase(existing);
  }
  _reminders.push_back(reminder);
}

std::vector<Reminder> ReminderPlan::Reminders() const {
  std::vector<Reminder> visible = _reminders;
  std::erase_if(visible, [](const Reminder& each) { return each.Rule.IsSilent; });
  return visible;
}

std::vector<EventNotificationData> ReminderPlan::ToNotifications(std::uint32_t eventType,
                                                                 const Translate& translate) const {
  std::vector<EventNotificationData> notifications;
  for (const Reminder& each : Reminders())
    notifications.push_back({std::string(each.Rule.Id), static_cast<std::uint32_t>(each.Time.ToUnix()),
                             translate(each.EventId, each.Rule.TitleKey),
                             translate(each.EventId, each.Rule.TextKey), eventType, each.EventId});
  return notifications;
}

}  // namespace platform
