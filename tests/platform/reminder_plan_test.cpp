/*
 * Plans reminders for events and compares the plans with short descriptions. DescribePlan creates
 * a ReminderPlan for a given current time, adds the events one after another with the same rules,
 * and turns the result into text. The timing of a rule yields a possible time, and its rank
 * decides between reminders of the same day, where the lower rank wins. The descriptions are not
 * sorted by time.
 */
#include "platform/notifications/reminder_plan.h"

#include <gtest/gtest.h>

namespace platform {
namespace {

using enum ReminderTime;

core::LocalTime TimeInMay(int day, int hour, int minute = 0, int second = 0) {
  return core::LocalTime(base::DateTime(2024, 5, day, hour, minute, second));
}

// Returns the ids and times of all planned reminders, for example "start #7 on 1 May 08:30:00", where 7 is
// the id of the event.
std::string DescribePlan(core::LocalTime now, const std::vector<RemindedEvent>& events,
                         const std::vector<ReminderRule>& rules) {
  ReminderPlan plan(now);
  for (const RemindedEvent& event : events) plan.Add(event, rules);
  std::string description;
  for (const Reminder& reminder : plan.Reminders()) {
    const base::DateTime time = reminder.Time.ToDateTime();
    EXPECT_EQ(time.Month(), 5) << "all events in these tests take place in May";
    if (!description.empty()) description += ", ";
    description += std::string(reminder.Rule.Id) + " #" + std::to_string(reminder.EventId) + " on " +
                   time.ToString("d") + " May " + time.ToString("HH:mm:ss");
  }
  return description;
}

const ReminderRule StartRule{
    .Id = "start", .TitleKey = "title", .TextKey = "text", .Rank = 0, .Timing = SoonAfterStart};

TEST(ReminderPlan, RemindsAnHourFromNowOnTheFirstDayOfAnEventButNotAtNight) {
  // From 06:45, an hour later is still too early, so the reminder moves to 08:30. From 14:25:40,
  // the seconds are dropped. A reminder at 20:58 is still allowed, but one at 20:59 is left out
  // and not moved to the next morning, because this rule is for the first day of the event.
  const std::pair<core::LocalTime, const char*> cases[] = {
      {TimeInMay(1, 6, 45), "start #7 on 1 May 08:30:00"},
      {TimeInMay(1, 14, 25, 40), "start #7 on 1 May 15:25:00"},
      {TimeInMay(1, 19, 58), "start #7 on 1 May 20:58:00"},
      {TimeInMay(1, 19, 59), ""},
      {TimeInMay(1, 23, 20), ""},
      {TimeInMay(2, 12), ""}};
  const RemindedEvent event{.Id = 7, .Start = TimeInMay(1, 5), .Finish = TimeInMay(8, 5)};
  for (const auto& [now, plan] : cases) EXPECT_EQ(DescribePlan(now, {event}, {StartRule}), plan);

  RemindedEvent openedEvent = event;
  openedEvent.WasOpened = true;
  EXPECT_EQ(DescribePlan(TimeInMay(1, 12), {openedEvent}, {StartRule}), "") << "the player knows the event";
}

// Days counts forward from the start or back from the last day. The last day is the one with the
// last 18:28 before the finish.
const std::vector<ReminderRule> RulesForSeveralDays{
    StartRule,
    {.Id = "last day", .Rank = 1, .Timing = DaysBeforeFinish, .TimeOfDay = ClockTime(18, 28), .Days = 0},
    {.Id = "second day", .Rank = 2, .Timing = DaysAfterStart, .TimeOfDay = ClockTime(18, 28), .Days = 1},
    {.Id = "5 days left", .Rank = 4, .Timing = DaysBeforeFinish, .TimeOfDay = ClockTime(18, 28), .Days = 5}};

TEST(ReminderPlan, RemindsSomeDaysAfterTheStartAndBeforeTheFinish) {
  const core::LocalTime start = TimeInMay(1, 10), noon = TimeInMay(1, 12), evening = TimeInMay(1, 21);
  const RemindedEvent longEvent{.Id = 1, .Start = start, .Finish = TimeInMay(8, 20)};
  // At 21:00 it is too late for the start reminder. The event ends after 18:28 on 8 May, so that
  // is its last day, and five days earlier is 3 May.
  EXPECT_EQ(
      DescribePlan(evening, {longEvent}, RulesForSeveralDays),
      "last day #1 on 8 May 18:28:00, second day #1 on 2 May 18:28:00, 5 days left #1 on 3 May 18:28:00");
  // A reminder has to come before the finish, not at the same time. This makes 7 May the last day
  // and moves "5 days left" to 2 May, where its rank 4 loses to rank 2.
  const RemindedEvent endsAtTimeOfReminder{.Id = 1, .Start = start, .Finish = TimeInMay(8, 18, 28)};
  EXPECT_EQ(DescribePlan(evening, {endsAtTimeOfReminder}, RulesForSeveralDays),
            "last day #1 on 7 May 18:28:00, second day #1 on 2 May 18:28:00")
      << "5 days are left on 2 May, which has a more important reminder";
  // On 2 May, 18:28 is after the finish. So "second day" is dropped, and "last day" moves to 1
  // May, where its rank 1 loses to the start reminder with rank 0.
  const RemindedEvent endsNextMorning{.Id = 1, .Start = start, .Finish = TimeInMay(2, 10)};
  EXPECT_EQ(DescribePlan(noon, {endsNextMorning}, RulesForSeveralDays), "start #1 on 1 May 13:00:00");
}

TEST(ReminderPlan, KeepsOnlyTheMostImportantReminderOfADay) {
  const core::LocalTime start = TimeInMay(1, 10);
  const RemindedEvent longEvent{.Id = 1, .Start = start, .Finish = TimeInMay(5, 10)};
  const RemindedEvent shortEvent{.Id = 2, .Start = start, .Finish = TimeInMay(3, 10)};
  EXPECT_EQ(DescribePlan(TimeInMay(1, 12), {longEvent, shortEvent}, RulesForSeveralDays),
            "start #1 on 1 May 13:00:00, last day #1 on 4 May 18:28:00, last day #2 on 2 May 18:28:00")
      << "On 1 May, both events have a start reminder, and the first one is kept. On 2 May, the last day of "
         "the short event is more important than the second day of the long one.";
}

TEST(ReminderPlan, TheLastChanceCountsAsTheReminderOfTheDayOnWhichTheEventEnds) {
  // The last chance is the last 10:30 before the finish. If the event ends on 3 May at 09:00, that
  // is on 2 May; if it ends on 2 May at 19:00, it is on the same day.
  const std::vector<ReminderRule> rules{
      {.Id = "last chance", .Rank = 1, .Timing = LastChance, .TimeOfDay = ClockTime(10, 30)},
      {.Id = "second day", .Rank = 2, .Timing = DaysAfterStart, .TimeOfDay = ClockTime(17, 28), .Days = 1}};
  const core::LocalTime now = TimeInMay(1, 9);
  const RemindedEvent endsOn3May{.Id = 1, .Start = now, .Finish = TimeInMay(3, 9)};
  EXPECT_EQ(DescribePlan(now, {endsOn3May}, rules),
            "last chance #1 on 2 May 10:30:00, second day #1 on 2 May 17:28:00")
      << "the last chance counts as the reminder of 3 May, so 2 May can have another one";
  const RemindedEvent endsOn2May{.Id = 1, .Start = now, .Finish = TimeInMay(2, 19)};
  EXPECT_EQ(DescribePlan(now, {endsOn2May}, rules), "last chance #1 on 2 May 10:30:00")
      << "both are reminders of 2 May, and the last chance is more important";
  // The last 10:30 before this finish is on 1 May, half an hour before the start. The reminder of
  // the second day would come after the finish.
  const RemindedEvent startsAfterLastChance{.Id = 1, .Start = TimeInMay(1, 11), .Finish = TimeInMay(2, 9)};
  EXPECT_EQ(DescribePlan(now, {startsAfterLastChance}, rules), "");
}

// Returns an event that ends on 4 May at 08:00. The player can't continue it before `waitsUntil`.
RemindedEvent CreateWaitingEvent(std::uint32_t id, core::LocalTime waitsUntil) {
  return {.Id = id,
          .Start = TimeInMay(1, 0),
          .Finish = TimeInMay(4, 8),
          .WasOpened = true,
          .WaitsUntil = waitsUntil};
}
// The time follows from WaitsUntil, so no TimeOfDay is set. Unlike the start reminder, this one is
// planned for an event that was already opened.
const ReminderRule WaitRule{.Id = "continue", .Rank = 2, .Timing = AfterWait};

TEST(ReminderPlan, RemindsAMinuteAfterThePlayerCanContinueButNotAtNight) {
  struct Case {
    core::LocalTime waitsUntil;
    const char* plan;
  };
  // The seconds are kept here: 20:57:30 becomes 20:58:30. A time at night moves to the next 08:30,
  // even if that is on the following day.
  const Case cases[] = {{TimeInMay(2, 6), "continue #1 on 2 May 08:30:00"},
                        {TimeInMay(2, 20, 57, 30), "continue #1 on 2 May 20:58:30"},
                        {TimeInMay(2, 21, 30), "continue #1 on 3 May 08:30:00"}};
  const core::LocalTime now = TimeInMay(2, 5);
  for (const auto& [waitsUntil, plan] : cases)
    EXPECT_EQ(DescribePlan(now, {CreateWaitingEvent(1, waitsUntil)}, {WaitRule}), plan);

  const RemindedEvent waitsUntilLastNight = CreateWaitingEvent(1, TimeInMay(3, 21, 30));
  EXPECT_EQ(DescribePlan(now, {waitsUntilLastNight}, {WaitRule}), "")
      << "the event ends before the reminder could be shown in the morning";
}

TEST(ReminderPlan, RemindsOnlyOfTheLastEventIfSeveralCanBeContinuedOnOneDay) {
  // Both reminders have the same rank and day, at 12:01 and 15:01. The later one is kept, whereas
  // of two start reminders the first one is kept.
  const RemindedEvent first = CreateWaitingEvent(1, TimeInMay(2, 12));
  const RemindedEvent last = CreateWaitingEvent(2, TimeInMay(2, 15));
  EXPECT_EQ(DescribePlan(TimeInMay(2, 5), {first, last}, {WaitRule}), "continue #2 on 2 May 15:01:00");
}

TEST(ReminderPlan, ASilentReminderStillReplacesOthersOfItsDay) {
  // DaysAfterStartDate ignores the time of the start: 18:58 is planned although the event starts
  // at 20:00.
  const RemindedEvent event{.Id = 1, .Start = TimeInMay(1, 20), .Finish = TimeInMay(2, 20)};
  std::vector<ReminderRule> rules{{"start", "", "", 0, DaysAfterStartDate, ClockTime(18, 58), 0},
                                  {"last", "", "", 1, DaysAfterStartDate, ClockTime(18, 58), 0}};
  EXPECT_EQ(DescribePlan(TimeInMay(1, 9), {event}, rules), "start #1 on 1 May 18:58:00");
  // The silent rule still wins the day with rank 0 but is left out of the result, so the rule with
  // rank 1 doesn't step in.
  rules[0].IsSilent = true;
  EXPECT_EQ(DescribePlan(TimeInMay(1, 9), {event}, rules), "");
}

TEST(ReminderPlan, ConvertsRemindersToNotificationsWithLocalUnixTimes) {
  const core::LocalTime noon = TimeInMay(1, 12);
  ReminderPlan plan(noon);
  const RemindedEvent event{.Id = 7, .Start = TimeInMay(1, 5), .Finish = TimeInMay(8, 5)};
  const std::vector<ReminderRule> rules{StartRule};
  plan.Add(event, rules);
  const std::uint32_t eventType = 105;
  const auto notifications = plan.ToNotifications(eventType, [](std::uint32_t id, std::string_view key) {
    return std::string(key) + std::to_string(id);
  });
  ASSERT_EQ(notifications.size(), 1u);
  // This is 00:00 on 1 May 2024 if read as UTC. The local time is written as if it were UTC,
  // without an offset.
  const std::uint32_t midnight = 1714521600, anHourAfterNoon = midnight + 13 * 3600;
  EXPECT_EQ(notifications[0].TimeUnixSec, anHourAfterNoon) << "the start rule reminds an hour from now";
  EXPECT_EQ(notifications[0].Title, "title7");
  EXPECT_EQ(notifications[0].Text, "text7");
}

}  // namespace
}  // namespace platform
