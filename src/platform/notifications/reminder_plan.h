// Chooses the reminders for a feature's events from a table of rules. There is at most one reminder per day.
//
//   constexpr ReminderRule Rules[] = {
//       {"book_start_", "start_title", "start_body", 0, ReminderTime::SoonAfterStart},
//       {"book_3daysleft_", "3l_title", "3l_body", 1, ReminderTime::DaysBeforeFinish, ClockTime(18, 28), 3}};
//   ReminderPlan plan(core::LocalNow());
//   for (const Event& each : running) plan.Add({each.Id, each.Start, each.Finish, each.WasOpened}, Rules);
//   return plan.ToNotifications(BookType, translate);
#pragma once

#include <functional>
#include <optional>
#include <span>

#include "core/schedule/moments.h"
#include "platform/notifications/events_notification_adapter.h"

namespace platform {

constexpr base::TimeSpan ClockTime(int hour, int minute) {
  return base::TimeSpan::FromMinutes(hour * 60 + minute);
}

// Defines when a reminder is shown. Reminders in the past or after the end of the event are left out.
enum class ReminderTime {
  // One hour from now, but not before 08:30. Left out if that is after 20:58, if the event doesn't start
  // today, or if the player has already opened the event.
  SoonAfterStart,
  // At `TimeOfDay`, `Days` days after the event's first day. Left out if the event hasn't started by then.
  DaysAfterStart,
  // At the same time as DaysAfterStart, but the reminder is also shown if the event hasn't started by then.
  DaysAfterStartDate,
  // `Days` days before the time of a LastChance reminder. Left out if the event hasn't started by then.
  DaysBeforeFinish,
  // At the last `TimeOfDay` before the event ends. Left out if the event hasn't started by then. It counts as
  // the reminder for the event's last day, even if it is shown on the day before.
  LastChance,
  // One minute after `WaitsUntil`. If that is before 08:30 or after 20:58, at the next 08:30.
  AfterWait,
};

struct ReminderRule {
  std::string_view Id;
  std::string_view TitleKey;
  std::string_view TextKey;
  // If there are two reminders for the same day, the one with the lower rank is kept. If their ranks are
  // equal, the one that was added first is kept, unless the other one uses AfterWait.
  int Rank = 0;
  ReminderTime Timing = ReminderTime::SoonAfterStart;
  base::TimeSpan TimeOfDay;
  int Days = 0;
  // If true, the reminder isn't shown, but can still displace other reminders on its day.
  bool IsSilent = false;
};

struct RemindedEvent {
  std::uint32_t Id = 0;
  core::LocalTime Start;
  core::LocalTime Finish;
  bool WasOpened = false;
  std::optional<core::LocalTime> WaitsUntil;  // until then, the player can't continue the event
};

struct Reminder {
  ReminderRule Rule;
  std::uint32_t EventId = 0;
  core::LocalTime Time;
  core::LocalTime Day;  // the day that this reminder is for; each day has only one
};

class ReminderPlan {
 public:
  explicit ReminderPlan(core::LocalTime now) : _now(now) {}

  void Add(const RemindedEvent& event, std::span<const ReminderRule> rules);

  std::vector<Reminder> Reminders() const;  // in the order in which they were added
  using Translate = std::function<std::string(std::uint32_t eventId, std::string_view key)>;
  std::vector<EventNotificationData> ToNotifications(std::uint32_t eventType,
                                                     const Translate& translate) const;

 private:
  void AddIfMostImportantOfDay(const Reminder& reminder);

  core::LocalTime _now;
  std::vector<Reminder> _reminders;
};

}  // namespace platform
