/*
 * Checks when notifications reach the simulated device and when they are replaced or cancelled.
 * Tests add them through NotificationsController and read back the list or the native calls that
 * _native recorded. Session states arrive as device messages, while event notifications go from
 * FakeEvents through EventsNotificationAdapter when the game loses focus. The controller starts
 * disabled, so SetEnabled(true) has to come before anything can be scheduled.
 */
#include "platform/notifications/events_notification_adapter.h"
#include "tests/support/platform_test.h"

namespace platform {
namespace {

using testing::ElementsAre;
using testing::ElementsAreArray;
using testing::IsEmpty;

class NotificationsTest : public test::PlatformTest {
 protected:
  // The offset makes a mix-up of UTC and local time visible: it would shift a result by three
  // hours.
  NotificationsTest() {
    // It is 12:00 local time, which is three hours ahead of UTC.
    _engine.GetRuntime().clock = std::make_unique<base::SimulatedClock>(
        base::DateTime(2026, 1, 31, 9, 0, 0), base::TimeSpan{3 * 3600 * base::TimeSpan::PerSecond});
  }
  struct TestNotification {
    std::string id;  // also the title
    int secondsAfterNoon = 0;
    int priority = 100;
  };
  void AddNotification(const TestNotification& notification) {
    const base::DateTime noon(2026, 1, 31, 12, 0, 0, base::DateKind::Local);
    _notifications.AddNotification({.Id = notification.id,
                                    .Title = notification.id,
                                    .Message = "text",
                                    .TargetTime = noon.AddSeconds(notification.secondsAfterNoon),
                                    .Priority = notification.priority});
  }
  // Keeps the order of the device's list. A replacement goes to the end and doesn't take the old
  // place.
  std::vector<std::string> ScheduledTitles() const {
    std::vector<std::string> titles;
    for (const SimulatedNotification& notification : _native.Notifications())
      titles.push_back(notification.title);
    return titles;
  }
  void ChangeSessionState(const std::string& state) {
    SendDeviceMessage("ELSessionStateChanged", core::Json(core::Json::Object{{"state", state}}).ToText());
  }

  VardAppController& _app = Bind(std::make_unique<VardAppController>());
  // Two notifications are close in time if they are less than 600 seconds apart, so 599 is close
  // and 600 is not.
  NotificationsController _notifications{_app, 600};
};

TEST_F(NotificationsTest, KeepTheMoreImportantOfTwoWithinTenMinutes) {
  _notifications.SetEnabled(true);
  struct Case {
    int secondsAfterNoon, priority;
    std::vector<std::string> expectedTitles;
  };
  // At 599 s, "new" is close to both others but is compared with "first": priority 301 beats 300,
  // while a tie keeps the older one. At 1700 s it is exactly 600 s from "later", so all three
  // stay. At 600 s it is no longer close to "first", but 500 s from "later", and 501 beats 500.
  for (const auto& [secondsAfterNoon, priority, expectedTitles] : {Case{599, 301, {"later", "new"}},
                                                                   {-599, 301, {"later", "new"}},
                                                                   {599, 300, {"first", "later"}},
                                                                   {-599, 299, {"first", "later"}},
                                                                   {-600, 100, {"first", "later", "new"}},
                                                                   {1700, 100, {"first", "later", "new"}},
                                                                   {600, 501, {"first", "new"}}}) {
    // Starting a session cancels what the previous case scheduled, so each case begins with an
    // empty list.
    ChangeSessionState("started");
    AddNotification({.id = "first", .priority = 300});
    // A new notification is only compared with the first one that is close in time, even if another close one
    // is more important.
    AddNotification({.id = "later", .secondsAfterNoon = 1100, .priority = 500});
    AddNotification({.id = "new", .secondsAfterNoon = secondsAfterNoon, .priority = priority});
    EXPECT_THAT(ScheduledTitles(), ElementsAreArray(expectedTitles))
        << secondsAfterNoon << " s, priority " << priority;
  }
}

// Calls made while disabled are dropped and not queued: enabling sends three calls for the set-up
// and nothing about "ignored".
TEST_F(NotificationsTest, SendNothingToTheDeviceWhileTheyAreDisabled) {
  _notifications.SetEnabled(false);
  AddNotification({.id = "ignored"});
  _notifications.CancelNotification("ignored");
  _notifications.UpdateLaunchNotification();
  _notifications.ResetLaunchNotificationId();
  EXPECT_THAT(TakeCalls("Notifications."), IsEmpty());

  _notifications.SetEnabled(true);
  EXPECT_THAT(
      TakeCalls("Notifications."),
      ElementsAre(
          "Notifications.RegisterChannel(SudokuNotificationChannel, Sudoku notification channel, decs)",
          "Notifications.CancelAll()", "Notifications.GetOpenedBy()"));
}

// A disabled controller leaves the device's list alone, even at a session start that would
// otherwise cancel it. Enabling it again doesn't clear the list either.
TEST_F(NotificationsTest, StayScheduledIfTheyAreDisabledWhenASessionStarts) {
  _notifications.SetEnabled(true);
  AddNotification({.id = "kept"});
  _notifications.SetEnabled(false);
  ChangeSessionState("started");
  _notifications.SetEnabled(true);
  EXPECT_THAT(ScheduledTitles(), ElementsAre("kept"));
}

TEST_F(NotificationsTest, AreScheduledWhenASessionStopsAndCancelledWhenTheNextOneBegins) {
  int requests = 0;
  const auto subscription = _notifications.ScheduleNotifications.Subscribe([&] {
    ++requests;
    AddNotification({.id = "requested", .secondsAfterNoon = 1});
  });
  _notifications.ScheduleNewNotifications();
  EXPECT_EQ(requests, 0) << "notifications are disabled";
  _notifications.SetEnabled(true);
  // The state "may_stop" already requests notifications, so neither "stopped" nor a direct call
  // may request them again. A new session cancels them and allows the next request, which the
  // second pass relies on.
  for (const char* beginning : {"started", "merged"}) {
    requests = 0;
    ChangeSessionState("may_stop");
    EXPECT_EQ(requests, 1);
    ChangeSessionState("stopped");
    _notifications.ScheduleNewNotifications();
    EXPECT_EQ(requests, 1) << "the notifications are already scheduled";
    EXPECT_THAT(ScheduledTitles(), ElementsAre("requested"));
    ChangeSessionState(beginning);
    EXPECT_THAT(ScheduledTitles(), IsEmpty());
  }
}

TEST_F(NotificationsTest, CanBeCancelledByIdOrAfterTheyWereDisplayed) {
  _notifications.SetEnabled(true);
  const int hour = 3600, day = 86400;
  AddNotification({.id = "displayed an hour ago", .secondsAfterNoon = -hour});
  AddNotification({.id = "soon", .secondsAfterNoon = hour});
  AddNotification({.id = "tomorrow", .secondsAfterNoon = day});
  _notifications.CancelNotification("tomorrow");
  EXPECT_THAT(ScheduledTitles(), ElementsAre("displayed an hour ago", "soon"));
  // Besides resetting the id, this removes notifications whose time has passed: the one at -3600 s
  // goes, the one at 3600 s stays.
  _notifications.ResetLaunchNotificationId();
  EXPECT_THAT(ScheduledTitles(), ElementsAre("soon")) << "displayed notifications are removed";
}

TEST_F(NotificationsTest, TheIdOfTheOneThatOpenedTheGameIsKnown) {
  const NotificationProviderAndroid provider;
  EXPECT_EQ(provider.GetLaunchNotificationId(), std::nullopt);
  _native.Script().OpenedByNotification = 4711;
  EXPECT_EQ(provider.GetLaunchNotificationId(), "4711");
}

// The types of some live events.
constexpr std::uint32_t HolidayType = 101, StoryBookType = 103, RaceType = 105, QuestType = 106;

// The adapter keeps referring to this object, so a test can change the pending list after creating
// the adapter. The adapter gets a copy of the list.
struct FakeEvents final : IEventNotifications {
  std::vector<EventNotificationData> GetNotifications() const override { return pending; }
  std::vector<EventNotificationData> pending;
};

TEST_F(NotificationsTest, OfEventsAreScheduledInLocalTimeWhenTheGameLosesFocus) {
  FakeEvents events;
  const EventsNotificationAdapter adapter(_notifications, _app, events);
  _notifications.SetEnabled(true);
  // Event times are local times written as Unix seconds. Read as UTC, this number is 10:00 on 1
  // February, and the device must get that time unchanged; adding the offset would give 13:00.
  constexpr std::uint32_t FirstOfFebruaryAtTen = 1769940000;
  events.pending = {{"race", FirstOfFebruaryAtTen, "Team race", "Your team waits", RaceType, 1}};
  _engine.SetFocus(false);
  RunFrames(1);
  ASSERT_THAT(ScheduledTitles(), ElementsAre("Team race"));
  const SimulatedNotification& race = _native.Notifications()[0];
  EXPECT_EQ(race.time, "2026-02-01T10:00:00");
  EXPECT_EQ(race.text, "Your team waits");
  EXPECT_EQ(race.icon, "ic_classic");
  EXPECT_EQ(race.channel, "SudokuNotificationChannel");

  _engine.SetFocus(true);
  RunFrames(1);
  EXPECT_THAT(ScheduledTitles(), IsEmpty());
}

TEST_F(NotificationsTest, OfEventsThatAreNoLongerPendingDoNotReplaceOthers) {
  FakeEvents events;
  const EventsNotificationAdapter adapter(_notifications, _app, events);
  _notifications.SetEnabled(true);
  constexpr std::uint32_t Noon = 1769860800, Minute = 60, Hour = 3600;
  // A quest has priority 402 and a race 400. At noon the quest is 60 s from the race and wins; at
  // one o'clock it is 3540 s away and doesn't compete.
  const EventNotificationData questAtNoon{"quest", Noon, "quest", "text", QuestType, 1};
  const EventNotificationData questAtOne{"quest", Noon + Hour, "quest", "text", QuestType, 1};
  const EventNotificationData raceAfterNoon{"race", Noon + Minute, "race", "text", RaceType, 2};
  const auto returnAndLeave = [&](std::vector<EventNotificationData> pending) {
    _engine.SetFocus(true);
    RunFrames(1);
    EXPECT_THAT(ScheduledTitles(), IsEmpty()) << "the player is back";
    events.pending = std::move(pending);
    _engine.SetFocus(false);
    RunFrames(1);
  };
  returnAndLeave({questAtNoon, raceAfterNoon});
  EXPECT_THAT(ScheduledTitles(), ElementsAre("quest")) << "the more important of two at nearly the same time";
  returnAndLeave({raceAfterNoon});
  EXPECT_THAT(ScheduledTitles(), ElementsAre("race")) << "the quest is no longer pending";

  returnAndLeave({questAtNoon, raceAfterNoon});
  // If the quest at noon were remembered from the previous departure, it would still push out the
  // race.
  returnAndLeave({questAtOne, raceAfterNoon});
  EXPECT_THAT(ScheduledTitles(), ElementsAre("quest", "race")) << "the quest is no longer pending at noon";
}

TEST_F(NotificationsTest, OfEventsHaveAPriorityThatDependsOnTheirType) {
  FakeEvents events;
  const EventsNotificationAdapter adapter(_notifications, _app, events);
  _notifications.SetEnabled(true);
  constexpr std::uint32_t Noon = 1769860800, UnknownType = 7;
  // Each priority is found by competition at the same time: an equal priority loses to the event,
  // and one more replaces it. For a quest, 402 loses and 403 wins, so its priority is exactly 402.
  // An unknown type gets 400, like a race.
  for (const auto& [type, priority] : {std::pair{RaceType, 400},
                                       {HolidayType, 401},
                                       {QuestType, 402},
                                       {StoryBookType, 403},
                                       {UnknownType, 400}}) {
    // Clears the previous pass. Otherwise the notification with priority 401 that replaced the
    // race would tie with the holiday event, also 401, and stay.
    _engine.SetFocus(true);
    events.pending = {{.NotificationId = "event",
                       .TimeUnixSec = Noon,
                       .Title = "event",
                       .Text = "text",
                       .EventType = type,
                       .EventId = 1}};
    _engine.SetFocus(false);
    RunFrames(1);
    // Only the most important notification for this time is kept.
    AddNotification({.id = "also at noon, equal priority", .priority = priority});
    EXPECT_THAT(ScheduledTitles(), ElementsAre("event")) << type;
    AddNotification({.id = "also at noon, higher priority", .priority = priority + 1});
    EXPECT_THAT(ScheduledTitles(), ElementsAre("also at noon, higher priority")) << type;
  }
}

}  // namespace
}  // namespace platform
