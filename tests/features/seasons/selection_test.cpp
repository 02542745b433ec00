// Tests which seasonal event is chosen, when it starts and how it ends.
#include "features/seasons/rules/notifier.h"
#include "tests/features/seasons/module.h"

namespace seasons {
namespace {

using enum LiveOpsEventState;
using testing::ElementsAre;
using testing::IsEmpty;

struct SeasonsSelection : test::SeasonsModule {
  using Conditions = std::map<std::string, std::string>;
  static constexpr int OneMinute = 60, OneHour = 3600;
  static constexpr bool AllowsFinish = true;

  static LiveOpsEventConfig MakeStartEvent(int id, Conditions conditions = {}) {
    LiveOpsEventConfig event = MakeEvent(id, std::move(conditions));
    event.start_event = true;
    return event;
  }
  // Returns the id of the event that is chosen for a player who hasn't had any event yet.
  int SelectEvent(std::vector<LiveOpsEventConfig> events) {
    _controller.reset();
    _store.DeleteAll();
    SetServerEvents(std::move(events));
    StartController();
    RunSeconds(0.2);
    return _controller->CurrentEventId();
  }
  void StartWithSeenBanner(LiveOpsEventConfig event = MakeEvent(1)) {
    SetServerEvents({std::move(event)});
    StartAndDownload();
    GetEvent().SetCustomValue(LiveOpsEventProgress::BannerShown);
    ClearReports();
  }
  void WinLevelOutsideOfEvent() {
    ++_player.completedLevels;
    _player.signals.NotLiveOpsLevelComplete.Invoke();
  }
  // Returns the time and title of each reminder, for example "10 18:58 start_title".
  std::vector<std::string> ListReminders() const {
    std::vector<std::string> reminders;
    for (const NotificationData& notification : _controller->GetNotifications())
      reminders.push_back(notification.TimeToShow.ToDateTime().ToString("dd HH:mm ") +
                          notification.Title.substr(std::strlen("liveops_notiffication_")));
    std::ranges::sort(reminders);
    return reminders;
  }
};

// --- choice of an event

TEST_F(SeasonsSelection, EventWithHighestConditionIsSelected) {
  _player.installTime = core::LocalNow().AddDays(-5);
  _player.completedLevels = 9;
  const Conditions none, days{{"days_since_install", "1"}}, ignored{{"days_since_install", "0"}};
  const Conditions earlyDate{{"start_date", "2026-03-08T00:00:00Z"}};
  const Conditions lateDate{{"start_date", "2026-03-09T00:00:00Z"}};
  const Conditions levelsAndDate{{"levels_need", "1"}, {"start_date", "2026-03-08T00:00:00Z"}};
  const Conditions unmet{{"levels_need", "10"}};
  struct Case {
    std::vector<Conditions> conditionsOfEvents;  // the first event has the id 1
    int expectedEvent;
  };
  for (const auto& [conditionsOfEvents, expectedEvent] :
       {Case{{levelsAndDate, days}, 1}, Case{{ignored, levelsAndDate, days}, 1},
        Case{{earlyDate, lateDate}, 1}, Case{{lateDate, earlyDate}, 2}, Case{{days, days}, 2},
        Case{{none, none}, 2}, Case{{days, unmet}, 1}, Case{{unmet}, NoEvent}}) {
    std::vector<LiveOpsEventConfig> events;
    for (const Conditions& conditions : conditionsOfEvents)
      events.push_back(MakeEvent(static_cast<int>(events.size()) + 1, conditions));
    EXPECT_EQ(SelectEvent(events), expectedEvent) << testing::PrintToString(conditionsOfEvents);
  }
}

TEST_F(SeasonsSelection, EventStartsWhenAllItsConditionsAreMet) {
  _player.completedLevels = 7;
  EXPECT_EQ(SelectEvent({MakeEvent(1, {{"levels_need", "10"},
                                       {"sessions_since_install", "2"},
                                       {"after_completing_tutorial", "True"}})}),
            NoEvent);
  StartNewSession();
  _player.signals.TutorialComplete.Invoke();
  for (const int expectedEvent : {NoEvent, NoEvent, 1}) {
    WinLevelOutsideOfEvent();
    EXPECT_EQ(_controller->CurrentEventId(), expectedEvent);
  }
  EXPECT_EQ(GetEvent().State(), Started);
  EXPECT_EQ(_collection.GetProgress<LiveOpsEventProgress>(1)->Current,
            (LiveopsEventConditionsMeta{
                .sessions_since_install = 2, .levels_need = 10, .after_completing_tutorial = true}));
}

TEST_F(SeasonsSelection, EventStartsAtSevenOrAtItsStartDate) {
  // The test begins at 10:00 on 10 March. The first event must start on 12 March at 07:00, the second one at
  // noon on that day.
  struct Case {
    Conditions conditions;
    int hoursUntilStart;
  };
  for (const auto& [conditions, hoursUntilStart] :
       {Case{{{"days_since_install", "2"}}, 45}, Case{{{"start_date", "2026-03-12T12:00:00Z"}}, 5}}) {
    SelectEvent({MakeEvent(1, conditions)});
    StayInBackground(hoursUntilStart * OneHour - 2 * OneMinute);
    RunSeconds(3);
    EXPECT_EQ(_controller->CurrentEventId(), NoEvent);
    StayInBackground(2 * OneMinute);
    EXPECT_EQ(_controller->CurrentEventId(), 1);
  }
  EXPECT_EQ(GetEvent().Progress().FinishTimeLong, 20260326120000);
}

TEST_F(SeasonsSelection, NewPlayersGetStartEventFirst) {
  EXPECT_EQ(SelectEvent({MakeStartEvent(1), MakeEvent(2)}), 1);
  const LiveOpsEventConfig waitingStartEvent = MakeStartEvent(1, {{"levels_need", "1"}});
  EXPECT_EQ(SelectEvent({waitingStartEvent, MakeEvent(2)}), NoEvent);
  _player.installTime = core::LocalNow().AddDays(-15);
  EXPECT_EQ(SelectEvent({MakeStartEvent(1), MakeEvent(2)}), 2);
}

TEST_F(SeasonsSelection, StartEventIsSkippedAfterItsLastSessionOrDay) {
  _player.sessionNumber = 4;
  _player.installTime = core::LocalNow().AddDays(-3);
  struct Case {
    Conditions limit;
    int expectedEvent;
  };
  for (const auto& [limit, expectedEvent] :
       {Case{{{"max_sessions_after_install", "3"}}, 2}, Case{{{"max_sessions_after_install", "4"}}, 1},
        Case{{{"max_days_after_install", "2"}}, 2}, Case{{{"max_days_after_install", "3"}}, 1}})
    EXPECT_EQ(SelectEvent({MakeStartEvent(1, limit), MakeEvent(2)}), expectedEvent)
        << testing::PrintToString(limit);
}

TEST_F(SeasonsSelection, PlayerGetsOnlyOneStartEvent) {
  SetServerEvents({MakeStartEvent(1), MakeEvent(2)});
  StartAndDownload();
  EXPECT_EQ(_controller->GetStartEventState(), Started);
  CompleteLevels("123");
  EXPECT_EQ(_controller->GetStartEventState(), Won);
  _controller->SetEventFinished(1);

  ClearReports();
  SetServerEvents({MakeStartEvent(3), MakeEvent(2)});
  StartNewSession();
  EXPECT_EQ(_controller->CurrentEventId(), 2);
  EXPECT_THAT(TakeReports("liveops_state", {"uid", "state", "segment_id", "message"}),
              testing::Contains("3 finished -1 skipped"));
  EXPECT_EQ(_controller->GetFinishedEvents(Missed).at(0).Id, 3);
  EXPECT_EQ(_controller->GetStartEventState(), Won);
}

TEST_F(SeasonsSelection, NewPlayerGetsNoEventThatIsNearlyOver) {
  const LiveOpsEventConfig eventWithTwoDaysLeft = MakeEvent(1, {{"start_date", "2026-02-26T10:00:00Z"}});
  _player.installTime = core::LocalNow().AddDays(-13);
  EXPECT_EQ(SelectEvent({eventWithTwoDaysLeft}), NoEvent);
  EXPECT_EQ(_controller->GetFinishedEvents(Missed).size(), 1U);
  _player.installTime = core::LocalNow().AddDays(-15);
  EXPECT_EQ(SelectEvent({eventWithTwoDaysLeft}), 1);
}

// --- changes of the event list

TEST_F(SeasonsSelection, EventWithoutPacksIsStillCurrentAfterRestart) {
  _failures["a/"] = 500;
  SetServerEvents({MakeEvent(1)});
  StartAndDownload();
  _failures.clear();
  Restart();
  EXPECT_EQ(GetEvent().State(), Started);
}

TEST_F(SeasonsSelection, NextEventStartsOnlyAfterCurrentOneIsFinished) {
  SetServerEvents({MakeEvent(1)});
  StartAndDownload();
  SetServerEvents({MakeEvent(1), MakeEvent(2)});
  StartNewSession();
  Restart();
  EXPECT_EQ(_controller->CurrentEventId(), 1);
  _controller->SetEventFinished(2);
  EXPECT_THAT(_controller->GetFinishedEvents(), IsEmpty()) << "only the current event can be finished";
  _controller->SetEventFinished(1);
  EXPECT_EQ(_controller->CurrentEventId(), NoEvent);
  _controller->UpdateState(AllowsFinish);
  EXPECT_TRUE(GetEvent().CanShowFullUi());
  EXPECT_EQ(GetEvent().Id(), 2);
}

// After the first event has started, the server lists only the second one.
TEST_F(SeasonsSelection, UnlistedEventContinuesIfLevelWasStarted) {
  const auto startLevel = [this] {
    GetEvent().SetCustomValue(LiveOpsEventProgress::GeScreen);
    _player.signals.LiveOpsLevelStarted.Invoke({.EventId = 1, .LevelId = "1"});
  };
  struct Case {
    bool startsLevelBeforeChange = false;
    bool startsLevelAfterChange = false;
    int expectedEvent = 1;
  };
  for (const Case& testCase : {Case{.startsLevelBeforeChange = true}, Case{.startsLevelAfterChange = true},
                               Case{.expectedEvent = 2}}) {
    SelectEvent({MakeEvent(1)});
    RunSeconds(3);
    if (testCase.startsLevelBeforeChange) startLevel();
    SetServerEvents({MakeEvent(2)});
    StartNewSession();
    if (testCase.startsLevelAfterChange) startLevel();
    Restart();
    EXPECT_EQ(_controller->CurrentEventId(), testCase.expectedEvent)
        << testCase.startsLevelBeforeChange << testCase.startsLevelAfterChange;
  }
}

TEST_F(SeasonsSelection, WithdrawnEventIsRemovedAtNextStart) {
  StartWithSeenBanner();
  CompleteLevels("1");
  SetServerEvents({MakeEvent(2)});
  Restart();
  EXPECT_THAT(TakeRequests(), testing::Contains(testing::HasSubstr("cached=1")));
  CompleteLevels("2");
  EXPECT_THAT(GetLevelStates(), ElementsAre(Complete, Complete, Unlocked));
  Restart();
  EXPECT_EQ(_controller->CurrentEventId(), 2);
}

// --- links

TEST_F(SeasonsSelection, LinkAtStartupStartsWaitingEvent) {
  SelectEvent({MakeEvent(1, {{"levels_need", "5"}})});
  _controller->SetCustomValue(1, "invited", {});  // creates a record of the event
  StartAndDownload("vardimontsudoku:?x://liveops");
  EXPECT_EQ(_controller->CurrentEventId(), NoEvent) << "the link is invalid";
  StartAndDownload("vardimontsudoku://liveops?eventid=1");
  EXPECT_EQ(_controller->CurrentEventId(), 1);
}

TEST_F(SeasonsSelection, LinkAtFirstStartSelectsOnlyEventThatCanStart) {
  const LiveOpsEventConfig waitingEvent = MakeEvent(1, {{"levels_need", "5"}});
  struct Case {
    std::vector<LiveOpsEventConfig> events;
    int expectedEvent;
  };
  for (const auto& [events, expectedEvent] :
       {Case{{MakeEvent(1), MakeEvent(2)}, 1}, Case{{waitingEvent, MakeEvent(2)}, 2},
        Case{{MakeEvent(1), MakeEvent(2), MakeStartEvent(3)}, 3}}) {
    _controller.reset();
    _store.DeleteAll();
    SetServerEvents(events);
    StartAndDownload("vardimontsudoku://liveops?eventid=1");
    EXPECT_EQ(_controller->CurrentEventId(), expectedEvent);
  }
}

TEST_F(SeasonsSelection, LinkToCurrentEventOpensItsScreen) {
  SetServerEvents({MakeEvent(1)});
  StartAndDownload();
  EXPECT_FALSE(_controller->OpenLiveOpsScreenFromDeeplink("x://liveops?eventid=2"));
  EXPECT_TRUE(_controller->OpenLiveOpsScreenFromDeeplink("x://LiveOps"));
  EXPECT_EQ(_player.openedScreens.at(0).Placement, OpenPlacement::g_event_deeplink);
  EXPECT_THAT(TakeReports("liveops_deeplink", {"url", "result"}),
              ElementsAre("x://liveops?eventid=2 false", "x://LiveOps true"));
}

// --- end of an event

TEST_F(SeasonsSelection, LevelInProgressMayStillBeCompletedAfterEnd) {
  StartWithSeenBanner();
  CompleteLevels("12");
  StayInBackground(14 * OneDay);
  EXPECT_EQ(GetEvent().State(), Started);
  CompleteLevels("3");
  EXPECT_EQ(GetEvent().State(), Won);
  EXPECT_THAT(TakeReports("liveops_finish", {"type", "reason", "stage"}), ElementsAre("map win 2"));
  EXPECT_THAT(TakeReports("liveops_state", {"state", "message"}), ElementsAre("completed progress"));
  EXPECT_EQ(_controller->GetCountOfLevelsToPlay(), -1);
}

TEST_F(SeasonsSelection, ExpiredEventIsMissedOrLostUntilItsScreensCloseIt) {
  struct Case {
    int eventId;
    const char* completedLevels;
    LiveOpsEventState expectedState;
  };
  for (const auto& [eventId, completedLevels, expectedState] : {Case{1, "", Missed}, Case{2, "1", Lost}}) {
    StartWithSeenBanner(MakeEvent(eventId));
    CompleteLevels(completedLevels);
    GetEvent().SetCustomValue(LiveOpsEventProgress::LastLevel);
    StayInBackground(14 * OneDay - OneMinute);
    EXPECT_EQ(GetEvent().State(), Started);
    StayInBackground(OneMinute);
    EXPECT_EQ(GetEvent().State(), expectedState);
    Restart(OneDay);
    EXPECT_EQ(GetEvent().State(), expectedState);
    _controller->SetEventFinished(eventId);
    EXPECT_THAT(TakeReports("liveops_state", {"state", "message"}),
                testing::IsSupersetOf({"completed time", "finished hidden"}));
  }
}

TEST_F(SeasonsSelection, EventIsFinishedSilentlyTwoDaysAfterItsEnd) {
  StartWithSeenBanner();
  Restart(16 * OneDay - OneMinute);
  EXPECT_EQ(GetEvent().State(), Started);
  EXPECT_THAT(TakeRequests().back(), testing::HasSubstr("cached=1"));
  Restart(OneMinute);
  Restart();
  EXPECT_EQ(_controller->CurrentEventId(), NoEvent);
  EXPECT_EQ(_controller->GetFinishedEvents(Lost).size(), 1U);
  EXPECT_THAT(TakeReports("liveops_finish", {"reason"}), ElementsAre("timeout"));
}

TEST_F(SeasonsSelection, SubscriberMayFinishEventWhileItStarts) {
  _player.installTime = core::LocalNow().AddDays(-20);
  SetServerEvents({MakeEvent(1, {{"levels_need", "1"}}), MakeEvent(2, {{"levels_need", "1"}})});
  StartAndDownload();
  base::Scope subscriber;
  subscriber.Listen(_controller->EventInitializationStateChanged, [this](LiveOpsEvent&) {
    _controller->SetEventFinished(1);
    _controller->UpdateState(AllowsFinish);
  });
  WinLevelOutsideOfEvent();
  EXPECT_EQ(_controller->CommonProgress().CurrentEventId(), 2);
  EXPECT_TRUE(GetEvent().CanShowFullUi());
  EXPECT_THAT(_controller->GetFinishedEvents(), ElementsAre(1));
}

// --- analytics and reminders

struct SeasonsAnalytics : SeasonsSelection {
  static constexpr bool IsFromCache = true, IsFromServer = false;

  std::vector<std::string> TakeEventStates() {
    return TakeReports("liveops_state", {"uid", "state", "segment_id", "message"});
  }
  const Conditions _expired{{"start_date", "2026-01-01T00:00:00Z"}};
  const Conditions _running{{"start_date", "2026-03-09T00:00:00Z"}};
  const LiveOpsConfig _config{
      {MakeEvent(1, _expired), MakeEvent(2, _expired), MakeEvent(3, _running), MakeEvent(4)}};
};

TEST_F(SeasonsAnalytics, ReportNewEventsOnce) {
  LiveOpsAnalytics analytics(_store);
  for (int repetition = 0; repetition < 2; ++repetition)
    analytics.ConfigUpdated(_config, IsFromServer, NoEvent);
  EXPECT_THAT(TakeEventStates(), ElementsAre("1 new 0", "2 new 0", "3 new 0", "4 new 0"));
}

TEST_F(SeasonsAnalytics, ReportEventsThatServerNoLongerLists) {
  constexpr int CurrentEvent = 2, Segment = 5;
  LiveOpsAnalytics analytics(_store);
  analytics.ConfigUpdated(_config, IsFromServer, NoEvent);
  for (const int activeEvent : {1, CurrentEvent})
    analytics.LiveOpsState({.AnalyticsId = "a", .Id = activeEvent, .Segment = Segment},
                           AnalyticsEventState::state_active);
  ClearReports();

  const LiveOpsConfig emptyConfig;
  analytics.ConfigUpdated(emptyConfig, IsFromCache, CurrentEvent);
  EXPECT_THAT(TakeEventStates(), IsEmpty());
  for (int start = 0; start < 2; ++start)
    LiveOpsAnalytics(_store).ConfigUpdated(emptyConfig, IsFromServer, CurrentEvent);
  EXPECT_THAT(TakeEventStates(),
              ElementsAre("1 completed 5 time", "1 finished 5 hidden", "1 disappeared 5 completed",
                          "2 disappeared 5 completed", "3 disappeared -1 unpublished", "4 new -1 unpublished",
                          "4 new -1 unpublished"));
}

TEST_F(SeasonsSelection, RemindersAreScheduledForEvening) {
  StartWithSeenBanner();
  EXPECT_THAT(ListReminders(), ElementsAre("10 18:58 start_title", "11 18:58 day_2_title",
                                           "19 18:58 5daysleft_title", "21 18:58 3daysleft_title"));
  GetEvent().SetCustomValue(LiveOpsEventProgress::GeScreen);
  CompleteLevels("1");
  EXPECT_THAT(ListReminders(),
              ElementsAre("11 18:58 day_2_title", testing::_, testing::_, "23 18:58 1dayleft_title"));
}

TEST_F(SeasonsSelection, EachEveningHasAtMostOneReminder) {
  LiveOpsEventConfig universalEvent = MakeEvent(1);
  universalEvent.is_universal = true;
  universalEvent.duration_min = 0;
  struct Case {
    int days;
    std::size_t expectedReminders;
  };
  for (const auto& [days, expectedReminders] : {Case{14, 2}, Case{1, 1}}) {
    universalEvent.duration = days * OneDay;
    SelectEvent({universalEvent});
    RunSeconds(3);
    CompleteLevels("1");
    EXPECT_EQ(ListReminders().size(), expectedReminders) << days;
  }
  GetEvent().SetCustomValue(LiveOpsEventProgress::GeScreen);
  EXPECT_THAT(ListReminders(), IsEmpty())
      << "the reminder of the start isn't shown, but no other one takes its evening";
}

}  // namespace
}  // namespace seasons
