#include "platform/notifications/reminder_plan.h"

#include <algorithm>

namespace platform {

using base::TimeSpan;
using core::LocalTime;

namespace {
constexpr TimeSpan MorningStart = ClockTime(8, 30);
constexpr TimeSpan NightStart = ClockTime(20, 59);  // the first minute that is too late

// Returns `time` if it is between 08:30 and 20:58, and the next 08:30 otherwise.
LocalTime MoveIntoDaytime(LocalTime time) {
  if (time.TimeOfDay() >= NightStart) return time.Date().AddDays(1) + MorningStart;
  return std::max(time, time.Date() + MorningStart);
}

std::optional<LocalTime> GetTimeSoonAfterStart(const RemindedEvent& event, LocalTime now) {
  const LocalTime time =
      MoveIntoDaytime(now.Date() + ClockTime(now.ToDateTime().Hour() + 1, now.ToDateTime().Minute()));
  const bool isDue = !event.WasOpened && event.Start.Date() == now.Date() && time.Date() == now.Date();
  return isDue ? std::optional(time) : std::nullopt;
}

std::optional<LocalTime> GetTimeAfterWait(const RemindedEvent& event, LocalTime now) {
  if (!event.WaitsUntil) return std::nullopt;
  const LocalTime waitEnd = *event.WaitsUntil + TimeSpan::FromMinutes(1);
  return waitEnd > now && waitEnd < event.Finish ? std::optional(MoveIntoDaytime(waitEnd)) : std::nullopt;
}

LocalTime GetLastTimeBefore(LocalTime finish, TimeSpan timeOfDay) {
  return finish.Date().AddDays(finish.TimeOfDay() > timeOfDay ? 0 : -1) + timeOfDay;
}

std::optional<LocalTime> CalculateReminderTime(const ReminderRule& rule, const RemindedEvent& event,
                                               LocalTime now) {
  const LocalTime afterStart = event.Start.Date().AddDays(rule.Days) + rule.TimeOfDay;
  const LocalTime beforeFinish = GetLastTimeBefore(event.Finish, rule.TimeOfDay).AddDays(-rule.Days);
  switch (rule.Timing) {
    case ReminderTime::SoonAfterStart:
      return GetTimeSoonAfterStart(event, now);
    case ReminderTime::DaysAfterStart:
      if (afterStart < event.Start) return std::nullopt;
      return afterStart;
    case ReminderTime::DaysAfterStartDate:
      return afterStart;
    case ReminderTime::DaysBeforeFinish:
      if (beforeFinish < event.Start) return std::nullopt;
      return beforeFinish;
    case ReminderTime::LastChance:
      if (beforeFinish <= std::max(event.Start, now)) return std::nullopt;
      return beforeFinish;
    case ReminderTime::AfterWait:
      return GetTimeAfterWait(event, now);
  }
  return std::nullopt;
}
}  // namespace

void ReminderPlan::Add(const RemindedEvent& event, std::span<const ReminderRule> rules) {
  for (const ReminderRule& rule : rules) {
    const std::optional<LocalTime> time = CalculateReminderTime(rule, event, _now);
    if (!time || *time < _now || *time > event.Finish) continue;
    const LocalTime day = (rule.Timing == ReminderTime::LastChance ? event.Finish : *time).Date();
    AddIfMostImportantOfDay({rule, event.Id, *time, day});
  }
}

void ReminderPlan::AddIfMostImportantOfDay(const Reminder& reminder) {
  const auto reminderOfSameDay = std::ranges::find(_reminders, reminder.Day, &Reminder::Day);
  if (reminderOfSameDay != _reminders.end()) {
    const ReminderRule& rule = reminder.Rule;
    const ReminderRule& existingRule = reminderOfSameDay->Rule;
    const bool isMoreImportant = rule.Rank < existingRule.Rank;
    const bool winsTie = rule.Rank == existingRule.Rank && rule.Timing == ReminderTime::AfterWait;
    if (!isMoreImportant && !winsTie) return;
    _reminders.erase(reminderOfSameDay);
  }
  _reminders.push_back(reminder);
}

std::vector<Reminder> ReminderPlan::Reminders() const {
  std::vector<Reminder> visible = _reminders;
  std::erase_if(visible, [](const Reminder& reminder) { return reminder.Rule.IsSilent; });
  return visible;
}

std::vector<EventNotificationData> ReminderPlan::ToNotifications(std::uint32_t eventType,
                                                                 const Translate& translate) const {
  std::vector<EventNotificationData> notifications;
  for (const Reminder& reminder : Reminders())
    notifications.push_back({.NotificationId = std::string(reminder.Rule.Id),
                             .TimeUnixSec = static_cast<std::uint32_t>(reminder.Time.ToUnix()),
                             .Title = translate(reminder.EventId, reminder.Rule.TitleKey),
                             .Text = translate(reminder.EventId, reminder.Rule.TextKey),
                             .EventType = eventType,
                             .EventId = reminder.EventId});
  return notifications;
}

}  // namespace platform
