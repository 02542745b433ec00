// Chooses the reminders for the events of one feature by a table of rules. There is at most one reminder per
// day.
//
//   constexpr ReminderRule Rules[] = {
//       {"book_start_", "start_title", "start_body", 0, ReminderTime::SoonAfterStart},
//       {"book_3daysleft_", "3l_title", "3l_body", 1, ReminderTime::DaysBeforeFinish, At(18, 28), 3}};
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

constexpr base::TimeSpan At(int hour, int minute) {
  return base::TimeSpan::FromMinutes(hour * 60 + minute);
}

// When a reminder is shown. Reminders in the past or after the event's finish are left out. "In the daytime"
// means that times before 08:30 or after 20:58 are moved to the next 08:30.
enum class ReminderTime {
  // One hour from now, in the daytime. Only used if the event starts today, if the reminder can still be
  // shown today, and if the player hasn't opened the event yet.
  SoonAfterStart,
  // At `TimeOfDay`, `Days` days after the date of the start. Left out if the event starts later on that day.
  DaysAfterStart,
  // Like DaysAfterStart, but also if the event starts later on that day.
  DaysAfterStartDate,
  // `Days` days before the last `TimeOfDay` that precedes the finish. Left out if this is before the start.
  DaysBeforeFinish,
  // At the last `TimeOfDay` before the finish. It counts as the reminder for the day of the finish, even if
  // it is shown on the day before.
  LastChance,
  // One minute after `WaitsUntil`, in the daytime. It replaces another reminder of the same rank on that day.
  AfterWait,
};

struct ReminderRule {
  std::string_view Id;
  std::string_view TitleKey;
  std::string_view TextKey;
  // If two reminders are on the same day, the one with the lower rank stays. If the ranks are equal, the
  // first one stays, except for AfterWait.
  int Rank = 0;
  ReminderTime When = ReminderTime::SoonAfterStart;
  base::TimeSpan TimeOfDay;
  int Days = 0;
  // The reminder isn't shown, but it still replaces other reminders of its day by the rule for ranks.
  bool IsSilent = false;
};

struct RemindedEvent {
  std::uint32_t Id = 0;
  core::LocalTime Start;
  core::LocalTime Finish;
  bool WasOpened = false;
  std::optional<core::LocalTime> WaitsUntil;  // the player can't continue the event before this time
};

struct Reminder {
  ReminderRule Rule;
  std::uint32_t EventId = 0;
  core::LocalTime Time;
  core::LocalTime Day;  // the day for which this is the only reminder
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
  void Place(const Reminder& reminder);

  core::LocalTime _now;
  std::vector<Reminder> _reminders;
};

}  // namespace platform
