#include "platform/notifications/reminder_plan.h"

#include <gtest/gtest.h>

namespace platform {
namespace {

using enum ReminderTime;

core::LocalTime May(int day, int hour, int minute = 0, int second = 0) {
  return core::LocalTime(base::DateTime(2024, 5, day, hour, minute, second));
}

std::string Planned(core::LocalTime now, const std::vector<RemindedEvent>& events,
                    const std::vector<ReminderRule>& rules) {
  ReminderPlan plan(now);
  for (const RemindedEvent& event : events) plan.Add(event, rules);
  std::string text;
  for (const Reminder& each : plan.Reminders())
    text += std::string(each.Rule.Id) + std::to_string(each.EventId) +
            each.Time.ToDateTime().ToString(" dd HH:mm:ss;");
  return text;
}

const ReminderRule StartRule{"start", "title", "text", 0, SoonAfterStart};

TEST(ReminderPlan, TellsOfTheStartInAnHourByDay) {
  const std::pair<core::LocalTime, const char*> cases[] = {{May(1, 6, 45), "start7 01 08:30:00;"},
                                                           {May(1, 14, 25, 40), "start7 01 15:25:00;"},
                                                           {May(1, 19, 58), "start7 01 20:58:00;"},
                                                           {May(1, 19, 59), ""},
                                                           {May(1, 23, 20), ""},
                                                           {May(2, 12), ""}};
  for (const auto& [now, planned] : cases)
    EXPECT_EQ(Planned(now, {{7, May(1, 5), May(8, 5)}}, {StartRule}), planned);
  EXPECT_EQ(Planned(May(1, 12), {{7, May(1, 5), May(8, 5), true}}, {StartRule}), "");
}

TEST(ReminderPlan, CountsDaysFromBothEndsAndKeepsOneADay) {
  const std::vector<ReminderRule> rules{StartRule,
                                        {"last", "", "", 1, DaysBeforeFinish, ClockTime(18, 28), 0},
                                        {"second", "", "", 2, DaysAfterStart, ClockTime(18, 28), 1},
                                        {"five", "", "", 4, DaysBeforeFinish, ClockTime(18, 28), 5}};
  EXPECT_EQ(Planned(May(1, 21), {{1, May(1, 12), May(8, 18, 28)}}, rules),
            "last1 07 18:28:00;second1 02 18:28:00;");
  EXPECT_EQ(Planned(May(1, 21), {{1, May(1, 12), May(8, 20)}}, rules),
            "last1 08 18:28:00;second1 02 18:28:00;five1 03 18:28:00;");
  EXPECT_EQ(Planned(May(1, 12), {{1, May(1, 10), May(2, 10)}}, rules), "start1 01 13:00:00;");
  // Only one reminder is kept per day: the one with the lower rank number, or the first one if the ranks are
  // equal. So the second event's reminder is kept on 2 May, and the first event's on 1 May.
  EXPECT_EQ(Planned(May(1, 12), {{1, May(1, 10), May(5, 10)}, {2, May(1, 10), May(3, 10)}}, rules),
            "start1 01 13:00:00;last1 04 18:28:00;last2 02 18:28:00;");
}

TEST(ReminderPlan, TheLastChanceTakesTheDayOfTheFinish) {
  const std::vector<ReminderRule> rules{{"last", "", "", 1, LastChance, ClockTime(10, 30)},
                                        {"middle", "", "", 2, DaysAfterStart, ClockTime(17, 28), 1}};
  EXPECT_EQ(Planned(May(1, 9), {{1, May(1, 9), May(3, 9)}}, rules), "last1 02 10:30:00;middle1 02 17:28:00;");
  EXPECT_EQ(Planned(May(1, 9), {{1, May(1, 9), May(2, 19)}}, rules), "last1 02 10:30:00;");
  EXPECT_EQ(Planned(May(1, 9), {{1, May(1, 11), May(2, 9)}}, rules), "");
}

TEST(ReminderPlan, TellsWhenTheWaitIsOver) {
  const std::vector<ReminderRule> rules{{"again", "", "", 2, AfterWait}};
  const auto waiting = [](std::uint32_t id, core::LocalTime until) {
    return RemindedEvent{id, May(1, 0), May(4, 8), true, until};
  };
  const std::pair<core::LocalTime, const char*> cases[] = {{May(2, 6), "again1 02 08:30:00;"},
                                                           {May(2, 20, 57, 30), "again1 02 20:58:30;"},
                                                           {May(2, 21, 30), "again1 03 08:30:00;"},
                                                           {May(3, 21, 30), ""}};
  for (const auto& [until, planned] : cases)
    EXPECT_EQ(Planned(May(2, 5), {waiting(1, until)}, rules), planned);
  EXPECT_EQ(Planned(May(2, 5), {waiting(1, May(2, 12)), waiting(2, May(2, 15))}, rules),
            "again2 02 15:01:00;");
}

TEST(ReminderPlan, ASilentOneStillTakesItsDay) {
  std::vector<ReminderRule> rules{{"start", "", "", 0, DaysAfterStartDate, ClockTime(18, 58), 0},
                                  {"last", "", "", 1, DaysAfterStartDate, ClockTime(18, 58), 0}};
  EXPECT_EQ(Planned(May(1, 9), {{1, May(1, 20), May(2, 20)}}, rules), "start1 01 18:58:00;");
  rules[0].IsSilent = true;
  EXPECT_EQ(Planned(May(1, 9), {{1, May(1, 20), May(2, 20)}}, rules), "");
}

TEST(ReminderPlan, HandsOverTheLocalClockAsSeconds) {
  ReminderPlan plan(May(1, 12));
  plan.Add({7, May(1, 5), May(8, 5)}, {&StartRule, 1});
  const auto notifications = plan.ToNotifications(
      105, [](std::uint32_t id, std::string_view key) { return std::string(key) + std::to_string(id); });
  ASSERT_EQ(notifications.size(), 1u);
  EXPECT_EQ(notifications[0].TimeUnixSec, 1714521600u + 13 * 3600);
  EXPECT_EQ(notifications[0].Title + notifications[0].Text, "title7text7");
}

}  // namespace
}  // namespace platform
