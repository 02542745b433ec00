#include "platform/notifications/events_notification_adapter.h"
#include "tests/support/platform_test.h"

namespace platform {
namespace {

using testing::ElementsAre;
using testing::ElementsAreArray;
using testing::IsEmpty;

class NotificationsTest : public test::PlatformTest {
 protected:
  NotificationsTest() {
    // It is 12:00 local time, which is three hours ahead of UTC.
    _engine.GetRuntime().clock = std::make_unique<base::SimulatedClock>(
        base::DateTime(2026, 1, 31, 9, 0, 0), base::TimeSpan{3 * 3600 * base::TimeSpan::PerSecond});
  }
  void Add(const std::string& id, int secondsAfterNoon, int priority) {
    const base::DateTime noon(2026, 1, 31, 12, 0, 0, base::DateKind::Local);
    _notifications.AddNotification({id, id, "text", noon.AddSeconds(secondsAfterNoon), priority});
  }
  std::vector<std::string> Scheduled() const {
    std::vector<std::string> titles;
    for (const NativeNotification& each : _native.Notifications()) titles.push_back(each.title);
    return titles;
  }
  void TellSession(const std::string& state) {
    SendDeviceMessage("ELSessionStateChanged", core::Json(core::Json::Object{{"state", state}}).ToText());
  }

  VardAppController& _app = Bind(std::make_unique<VardAppController>());
  NotificationsController _notifications{_app, 600};
};

TEST_F(NotificationsTest, KeepTheMoreImportantOfTwoThatComeCloseTogether) {
  _notifications.SetEnabled(true);
  struct Case {
    int seconds, priority;
    std::vector<std::string> left;
  };
  for (const auto& [seconds, priority, left] : {Case{599, 301, {"later", "new"}},
                                                {-599, 301, {"later", "new"}},
                                                {599, 300, {"first", "later"}},
                                                {-599, 299, {"first", "later"}},
                                                {-600, 100, {"first", "later", "new"}},
                                                {1700, 100, {"first", "later", "new"}},
                                                {600, 501, {"first", "new"}}}) {
    TellSession("started");
    Add("first", 0, 300);
    // A new notification is only compared with the first one that is close in time, even if another close one
    // is more important.
    Add("later", 1100, 500);
    Add("new", seconds, priority);
    EXPECT_THAT(Scheduled(), ElementsAreArray(left)) << seconds << " s, priority " << priority;
  }
}

TEST_F(NotificationsTest, DoNothingWithoutPermission) {
  _notifications.SetEnabled(false);
  Add("lost", 0, 100);
  _notifications.CancelNotification("lost");
  _notifications.UpdateLaunchNotification();
  _notifications.ResetLaunchNotificationId();
  EXPECT_THAT(TakeCalls("Notifications."), IsEmpty());

  _notifications.SetEnabled(true);
  EXPECT_THAT(
      TakeCalls("Notifications."),
      ElementsAre(
          "Notifications.RegisterChannel(SudokuNotificationChannel, Sudoku notification channel, decs)",
          "Notifications.CancelAll()", "Notifications.GetOpenedBy()"));
  Add("kept", 0, 100);
  _notifications.SetEnabled(false);
  TellSession("started");
  _notifications.SetEnabled(true);
  EXPECT_THAT(Scheduled(), ElementsAre("kept"));
}

TEST_F(NotificationsTest, AreAskedForOnceWhenASessionStopsAndCancelledWhenOneBegins) {
  int asked = 0;
  const auto asking = _notifications.ScheduleNotifications.Subscribe([&] { Add("last", ++asked, 100); });
  _notifications.ScheduleNewNotifications();
  EXPECT_EQ(asked, 0);
  _notifications.SetEnabled(true);
  for (const char* start : {"started", "merged"}) {
    asked = 0;
    TellSession("may_stop");
    TellSession("stopped");
    _notifications.ScheduleNewNotifications();
    EXPECT_EQ(asked, 1);
    EXPECT_THAT(Scheduled(), ElementsAre("last"));
    TellSession(start);
    EXPECT_THAT(Scheduled(), IsEmpty());
  }
}

TEST_F(NotificationsTest, AreTakenBackByIdOrOnceTheyAreOnDisplay) {
  _notifications.SetEnabled(true);
  Add("displayed", -3600, 100);
  Add("soon", 3600, 100);
  Add("tomorrow", 86400, 100);
  _notifications.CancelNotification("tomorrow");
  EXPECT_THAT(Scheduled(), ElementsAre("displayed", "soon"));
  _notifications.ResetLaunchNotificationId();
  EXPECT_THAT(Scheduled(), ElementsAre("soon"));

  const NotificationProviderAndroid provider;
  EXPECT_EQ(provider.GetLaunchNotificationId(), std::nullopt);
  _native.Script().OpenedByNotification = 4711;
  EXPECT_EQ(provider.GetLaunchNotificationId(), "4711");
}

struct Events final : IEventNotifications {
  std::vector<EventNotificationData> GetNotifications() const override { return pending; }
  std::vector<EventNotificationData> pending;
};

TEST_F(NotificationsTest, OfEventsComeAtTheirTimeOnThePlayersClock) {
  Events events;
  const EventsNotificationAdapter adapter(_notifications, _app, events);
  _notifications.SetEnabled(true);
  _engine.SetFocus(false);
  RunFrames(1);
  events.pending = {{"race", 1769940000, "Team race", "Your team waits", 105, 1}};  // 2026-02-01, 10:00
  _engine.SetFocus(true);
  RunFrames(1);
  EXPECT_THAT(Scheduled(), IsEmpty());
  _engine.SetFocus(false);
  RunFrames(1);
  ASSERT_THAT(Scheduled(), ElementsAre("Team race"));
  const NativeNotification& race = _native.Notifications()[0];
  EXPECT_EQ(race.time, "2026-02-01T10:00:00");
  EXPECT_EQ(race.text, "Your team waits");
  EXPECT_EQ(race.icon, "ic_classic");
  EXPECT_EQ(race.channel, "SudokuNotificationChannel");
}

TEST_F(NotificationsTest, OnesThatAreNoLongerDueKeepNoOtherAway) {
  Events events;
  const EventsNotificationAdapter adapter(_notifications, _app, events);
  _notifications.SetEnabled(true);
  constexpr std::uint32_t Noon = 1769860800, Quest = 106, Race = 105;
  const EventNotificationData quest{"quest", Noon, "quest", "text", Quest, 1};
  const EventNotificationData race{"race", Noon + 60, "race", "text", Race, 2};
  EventNotificationData questLater = quest;
  questLater.TimeUnixSec += 3600;
  const auto loseFocus = [&](std::vector<EventNotificationData> due) {
    _engine.SetFocus(true);
    RunFrames(1);
    EXPECT_THAT(Scheduled(), IsEmpty()) << "the player is back";
    events.pending = std::move(due);
    _engine.SetFocus(false);
    RunFrames(1);
  };
  loseFocus({quest, race});
  EXPECT_THAT(Scheduled(), ElementsAre("quest"));
  loseFocus({race});
  EXPECT_THAT(Scheduled(), ElementsAre("race"));
  loseFocus({quest, race});
  loseFocus({questLater, race});
  EXPECT_THAT(Scheduled(), ElementsAre("quest", "race"));
}

TEST_F(NotificationsTest, OfEventsRankByTheirType) {
  Events events;
  const EventsNotificationAdapter adapter(_notifications, _app, events);
  _notifications.SetEnabled(true);
  for (const auto& [type, priority] :
       {std::pair{105u, 400}, {101u, 401}, {106u, 402}, {103u, 403}, {7u, 400}}) {
    _engine.SetFocus(true);
    events.pending = {{"event", 1769860800, "event", "text", type, 1}};  // noon
    _engine.SetFocus(false);
    RunFrames(1);
    Add("equal", 0, priority);
    EXPECT_THAT(Scheduled(), ElementsAre("event")) << type;
    Add("higher", 0, priority + 1);
    EXPECT_THAT(Scheduled(), ElementsAre("higher")) << type;
  }
}

}  // namespace
}  // namespace platform
