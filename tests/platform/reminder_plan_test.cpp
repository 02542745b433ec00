#include "platform/notifications/reminder_plan.h"

#include <gtest/gtest.h>

namespace platform {
namespace {

using enum ReminderTime;

core::LocalTime TimeInMay(int day, int hour, int minute = 0, int second = 0) {
  return core::LocalTime(base::DateTime(2024, 5, day, hour, minute, second));
}

// Returns the ids and times of all planned reminders, for example "start7 01 08:30:00;".
std::string DescribePlan(core::LocalTime now, const std::vector<RemindedEvent>& events,
                         const std::vector<ReminderRule>& rules) {
  ReminderPlan plan(now);
  for (const RemindedEvent& event : events) plan.Add(event, rules);
  std::string description;
  for (const Reminder& reminder : plan.Reminders())
    description += std::string(reminder.Rule.Id) + std::to_string(reminder.EventId) +
                   reminder.Time.ToDateTime().ToString(" dd HH:mm:ss;");
  return description;
}

const ReminderRule StartRule{"start", "title", "text", 0, SoonAfterStart};

TEST(ReminderPlan, RemindsAnHourLaterButNotAtNight) {
  const std::pair<core::LocalTime, const char*> cases[] = {{TimeInMay(1, 6, 45), "start7 01 08:30:00;"},
                                                           {TimeInMay(1, 14, 25, 40), "start7 01 15:25:00;"},
                                                           {TimeInMay(1, 19, 58), "start7 01 20:58:00;"},
                                                           {TimeInMay(1, 19, 59), ""},
                                                           {TimeInMay(1, 23, 20), ""},
                                                           {TimeInMay(2, 12), ""}};
  const RemindedEvent event{.Id = 7, .Start = TimeInMay(1, 5), .Finish = TimeInMay(8, 5)};
  for (const auto& [now, plan] : cases) EXPECT_EQ(DescribePlan(now, {event}, {StartRule}), plan);

  RemindedEvent openedEvent = event;
  openedEvent.WasOpened = true;
  EXPECT_EQ(DescribePlan(TimeInMay(1, 12), {openedEvent}, {StartRule}), "");
}

const std::vector<ReminderRule> RulesForSeveralDays{
    StartRule,
    {"last", "", "", 1, DaysBeforeFinish, ClockTime(18, 28), 0},
    {"second", "", "", 2, DaysAfterStart, ClockTime(18, 28), 1},
    {"five", "", "", 4, DaysBeforeFinish, ClockTime(18, 28), 5}};

TEST(ReminderPlan, RemindsSomeDaysAfterTheStartAndBeforeTheFinish) {
  const core::LocalTime evening = TimeInMay(1, 21), noon = TimeInMay(1, 12);
  EXPECT_EQ(DescribePlan(evening, {{1, noon, TimeInMay(8, 18, 28)}}, RulesForSeveralDays),
            "last1 07 18:28:00;second1 02 18:28:00;");
  EXPECT_EQ(DescribePlan(evening, {{1, noon, TimeInMay(8, 20)}}, RulesForSeveralDays),
            "last1 08 18:28:00;second1 02 18:28:00;five1 03 18:28:00;");
  EXPECT_EQ(DescribePlan(noon, {{1, TimeInMay(1, 10), TimeInMay(2, 10)}}, RulesForSeveralDays),
            "start1 01 13:00:00;");
}

TEST(ReminderPlan, KeepsOnlyTheMostImportantReminderOfADay) {
  const core::LocalTime start = TimeInMay(1, 10);
  const RemindedEvent longEvent{.Id = 1, .Start = start, .Finish = TimeInMay(5, 10)};
  const RemindedEvent shortEvent{.Id = 2, .Start = start, .Finish = TimeInMay(3, 10)};
  // On 2 May, the reminder of the short event is kept, because it has the lower `Rank`. On 1 May, both events
  // have the same reminder, so the one that was added first is kept.
  EXPECT_EQ(DescribePlan(TimeInMay(1, 12), {longEvent, shortEvent}, RulesForSeveralDays),
            "start1 01 13:00:00;last1 04 18:28:00;last2 02 18:28:00;");
}

TEST(ReminderPlan, TheLastChanceCountsAsTheReminderOfTheLastDay) {
  const std::vector<ReminderRule> rules{{"last", "", "", 1, LastChance, ClockTime(10, 30)},
                                        {"middle", "", "", 2, DaysAfterStart, ClockTime(17, 28), 1}};
  EXPECT_EQ(DescribePlan(TimeInMay(1, 9), {{1, TimeInMay(1, 9), TimeInMay(3, 9)}}, rules),
            "last1 02 10:30:00;middle1 02 17:28:00;");
  EXPECT_EQ(DescribePlan(TimeInMay(1, 9), {{1, TimeInMay(1, 9), TimeInMay(2, 19)}}, rules),
            "last1 02 10:30:00;");
  EXPECT_EQ(DescribePlan(TimeInMay(1, 9), {{1, TimeInMay(1, 11), TimeInMay(2, 9)}}, rules), "");
}

TEST(ReminderPlan, RemindsOnceThePlayerCanContinueButNotAtNight) {
  const std::vector<ReminderRule> rules{{"again", "", "", 2, AfterWait}};
  const auto createWaitingEvent = [](std::uint32_t id, core::LocalTime waitsUntil) {
    return RemindedEvent{id, TimeInMay(1, 0), TimeInMay(4, 8), true, waitsUntil};
  };
  const std::pair<core::LocalTime, const char*> cases[] = {{TimeInMay(2, 6), "again1 02 08:30:00;"},
                                                           {TimeInMay(2, 20, 57, 30), "again1 02 20:58:30;"},
                                                           {TimeInMay(2, 21, 30), "again1 03 08:30:00;"},
                                                           {TimeInMay(3, 21, 30), ""}};
  const core::LocalTime now = TimeInMay(2, 5);
  for (const auto& [waitsUntil, plan] : cases)
    EXPECT_EQ(DescribePlan(now, {createWaitingEvent(1, waitsUntil)}, rules), plan);
  const std::vector<RemindedEvent> eventsOfOneDay{createWaitingEvent(1, TimeInMay(2, 12)),
                                                  createWaitingEvent(2, TimeInMay(2, 15))};
  EXPECT_EQ(DescribePlan(now, eventsOfOneDay, rules), "again2 02 15:01:00;");
}

TEST(ReminderPlan, ASilentReminderStillReplacesOthersOfItsDay) {
  const RemindedEvent event{.Id = 1, .Start = TimeInMay(1, 20), .Finish = TimeInMay(2, 20)};
  std::vector<ReminderRule> rules{{"start", "", "", 0, DaysAfterStartDate, ClockTime(18, 58), 0},
                                  {"last", "", "", 1, DaysAfterStartDate, ClockTime(18, 58), 0}};
  EXPECT_EQ(DescribePlan(TimeInMay(1, 9), {event}, rules), "start1 01 18:58:00;");
  rules[0].IsSilent = true;
  EXPECT_EQ(DescribePlan(TimeInMay(1, 9), {event}, rules), "");
}

TEST(ReminderPlan, ConvertsRemindersToNotificationsWithLocalUnixTimes) {
  ReminderPlan plan(TimeInMay(1, 12));
  plan.Add({7, TimeInMay(1, 5), TimeInMay(8, 5)}, {&StartRule, 1});
  const std::uint32_t eventType = 105;
  const auto notifications = plan.ToNotifications(eventType, [](std::uint32_t id, std::string_view key) {
    return std::string(key) + std::to_string(id);
  });
  ASSERT_EQ(notifications.size(), 1u);
  const std::uint32_t midnight = 1714521600, anHourLater = midnight + 13 * 3600;
  EXPECT_EQ(notifications[0].TimeUnixSec, anHourLater);
  EXPECT_EQ(notifications[0].Title, "title7");
  EXPECT_EQ(notifications[0].Text, "text7");
}

}  // namespace
}  // namespace platform
