// Which reminders the events of one feature get: at most one a day, from a table of rules.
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

// None is planned in the past or after the finish. "By day" is from 08:30 to 20:58.
enum class ReminderTime {
  // In an hour, by day, on the day of the start only, and only while the player has not opened the event.
  SoonAfterStart,
  // At the rule's time, `Days` after the day of the start; not before the start.
  DaysAfterStart,
  // The same, also before the start on its very day.
  DaysAfterStartDate,
  // At the rule's time, `Days` before the last day on which that time comes before the finish.
  DaysBeforeFinish,
  // The last time that the rule's time comes. It takes the finish's day, even when it falls on the day
  // before.
  LastChance,
  // A minute after the event's `WaitsUntil`, or else the next morning. It replaces one of the same rank.
  AfterWait,
};

struct ReminderRule {
  std::string_view Id;
  std::string_view TitleKey;
  std::string_view TextKey;
  int Rank = 0;  // of two on one day the lower one stays, of equals the first
  ReminderTime When = ReminderTime::SoonAfterStart;
  base::TimeSpan TimeOfDay;
  int Days = 0;
  bool IsSilent = false;  // takes its day from the others, and then is left out itself
};

struct RemindedEvent {
  std::uint32_t Id = 0;
  core::LocalTime Start;
  core::LocalTime Finish;
  bool WasOpened = false;
  std::optional<core::LocalTime> WaitsUntil;  // the player can't go on before
};

struct Reminder {
  ReminderRule Rule;
  std::uint32_t EventId = 0;
  core::LocalTime Time;
  core::LocalTime Day;  // the one that it takes
};

class ReminderPlan {
 public:
  explicit ReminderPlan(core::LocalTime now) : _now(now) {}

  void Add(const RemindedEvent& event, std::span<const ReminderRule> rules);

  std::vector<Reminder> Reminders() const;  // in the order in which they got their days
  using Translate = std::function<std::string(std::uint32_t eventId, std::string_view key)>;
  std::vector<EventNotificationData> ToNotifications(std::uint32_t eventType,
                                                     const Translate& translate) const;

 private:
  void Place(const Reminder& reminder);

  core::LocalTime _now;
  std::vector<Reminder> _reminders;
};

}  // namespace platform
