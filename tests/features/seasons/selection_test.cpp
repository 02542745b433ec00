// Tests which seasonal event is chosen, when it starts and how it ends.
#include "features/seasons/rules/notifier.h"
#include "tests/features/seasons/module.h"

namespace seasons {
namespace {

using enum LiveOpsEventState;
using testing::ElementsAre;
using testing::IsEmpty;

// Each test sets what the server lists, starts the controller and then changes the simulated
// player, time or server list to see which event becomes current. The controller, the store and
// the player belong to the fixture. The store carries the progress across a restart, while changes
// to the player last until the test changes them again, even when SelectEvent begins with an empty
// store.
struct SeasonsSelection : test::SeasonsModule {
  using Conditions = std::map<std::string, std::string>;
  static constexpr int OneMinute = 60, OneHour = 3600;

  static LiveOpsEventConfig MakeStartEvent(int id, Conditions conditions = {}) {
    LiveOpsEventConfig event = MakeEvent(id, std::move(conditions));
    event.start_event = true;
    return event;
  }
  // Returns the id of the event that is chosen for a player who hasn't had any event yet.
  int SelectEvent(std::vector<LiveOpsEventConfig> events) {
    // The old controller goes before the store is emptied, so that none is alive without its data.
    // The store has to be empty because a current event would otherwise be kept and no choice
    // would take place. The server list has to be set before the start, which is when it is
    // needed.
    _controller.reset();
    _store.DeleteAll();
    SetServerEvents(std::move(events));
    StartController();
    RunSeconds(0.2);
    return _controller->CurrentEventId();
  }
  // The reports are cleared last, so a test sees only what happens after the banner was seen. The
  // store isn't emptied, so a finished event from an earlier call is still known.
  void StartWithSeenBanner(LiveOpsEventConfig event = MakeEvent(1)) {
    SetServerEvents({std::move(event)});
    StartAndDownload();
    MarkBannerAsSeen();
    ClearReports();
  }
  // Finishing an event leaves no current one. This update makes the controller choose again.
  void SelectNextEvent() { _controller->UpdateState(EndWhenTimeIsUp); }
  // Expects that event 1 starts after `hours` hours and not earlier.
  void ExpectStartAfter(int hours) {
    // For 45 hours the first stay is 162000 - 120 = 161880 seconds. Three more seconds must not
    // start the event, but the last two minutes take the clock just past the full 45 hours.
    StayInBackground(hours * OneHour - 2 * OneMinute);
    RunSeconds(3);
    EXPECT_EQ(_controller->CurrentEventId(), NoEvent);
    StayInBackground(2 * OneMinute);
    EXPECT_EQ(_controller->CurrentEventId(), 1);
  }
  void WinLevelOutsideOfEvent() {
    // The count is raised before the signal, so that whoever handles the signal already finds the
    // new total.
    ++_player.completedLevels;
    _player.signals.NotLiveOpsLevelComplete.Invoke();
  }
  // Returns the time and title of each reminder, for example "10 18:58 start_title".
  std::vector<std::string> ListReminders() const {
    // Only the length of the prefix is used to cut the title, and its text isn't compared. A title
    // shorter than the prefix would make substr throw.
    std::vector<std::string> reminders;
    for (const NotificationData& notification : _controller->GetNotifications())
      reminders.push_back(notification.TimeToShow.ToDateTime().ToString("dd HH:mm ") +
                          notification.Title.substr(std::strlen("liveops_notiffication_")));
    // Each text begins with a two-digit day and the time, so alphabetical order is also the order
    // in time, as long as all reminders fall in one month.
    std::ranges::sort(reminders);
    return reminders;
  }
};

// --- choice of an event

TEST_F(SeasonsSelection, EventWithHighestPriorityIsSelected) {
  // Five days and nine levels satisfy every condition below except the ten levels of `unmet`.
  _player.installTime = core::LocalNow().AddDays(-5);
  _player.completedLevels = 9;
  // A value of zero has to count as no condition. Otherwise `zeroDays` would compete as a
  // condition on days and lose to `levelsAndDate`.
  const Conditions none, days{{"days_since_install", "1"}}, zeroDays{{"days_since_install", "0"}};
  const Conditions earlyDate{{"start_date", "2026-03-08T00:00:00Z"}};
  const Conditions lateDate{{"start_date", "2026-03-09T00:00:00Z"}};
  const Conditions levelsAndDate{{"levels_need", "1"}, {"start_date", "2026-03-08T00:00:00Z"}};
  const Conditions unmet{{"levels_need", "10"}};
  struct Case {
    std::string rule;
    std::vector<Conditions> conditionsOfEvents;  // the first event has the id 1
    int expectedEvent;
  };
  // The pairs in reversed order show that the date decides and not the position. Position matters
  // only between equal events, where the later one wins.
  for (const auto& [rule, conditionsOfEvents, expectedEvent] :
       {Case{"levels have priority over days", {levelsAndDate, days}, 1},
        Case{"events without conditions have the highest priority, and zero is no condition",
             {zeroDays, levelsAndDate, days},
             1},
        Case{"the earlier date has priority", {earlyDate, lateDate}, 1},
        Case{"the earlier date has priority", {lateDate, earlyDate}, 2},
        Case{"the last of several equal events is selected", {days, days}, 2},
        Case{"the last of several equal events is selected", {none, none}, 2},
        Case{"unmet conditions exclude an event", {days, unmet}, 1},
        Case{"unmet conditions exclude an event", {unmet}, NoEvent}}) {
    // The id is taken from the size before the event is added, so it equals the position counted
    // from 1.
    std::vector<LiveOpsEventConfig> events;
    for (const Conditions& conditions : conditionsOfEvents)
      events.push_back(MakeEvent(static_cast<int>(events.size()) + 1, conditions));
    EXPECT_EQ(SelectEvent(events), expectedEvent) << rule;
  }
}

TEST_F(SeasonsSelection, EventStartsWhenAllItsConditionsAreMet) {
  _player.completedLevels = 7;
  EXPECT_EQ(SelectEvent({MakeEvent(1, {{"levels_need", "10"},
                                       {"sessions_since_install", "2"},
                                       {"after_completing_tutorial", "True"}})}),
            NoEvent);
  // The new session and the tutorial meet two of the three conditions, which leaves only the
  // number of levels.
  StartNewSession();
  _player.signals.TutorialComplete.Invoke();
  // The wins raise the count from 7 to 8, 9 and 10. The conditions are checked after each win, and
  // only the tenth level starts the event.
  for (const int expectedEvent : {NoEvent, NoEvent, 1}) {
    WinLevelOutsideOfEvent();
    EXPECT_EQ(_controller->CurrentEventId(), expectedEvent);
  }
  EXPECT_EQ(GetEvent().State(), Started);
  // The progress also records the values at which the conditions were met.
  EXPECT_EQ(_collection.GetProgress<LiveOpsEventProgress>(1)->Current,
            (LiveopsEventConditionsMeta{
                .sessions_since_install = 2, .levels_need = 10, .after_completing_tutorial = true}));
}

// The following two tests begin at 10:00 on 10 March.

TEST_F(SeasonsSelection, EventStartsAtSevenTwoDaysAfterInstallation) {
  SelectEvent({MakeEvent(1, {{"days_since_install", "2"}})});
  // From 10:00 on 10 March it is 21 hours until 7:00 the next day, and 24 more until 7:00 on 12
  // March.
  const int hoursUntilSevenInTwoDays = 45;
  ExpectStartAfter(hoursUntilSevenInTwoDays);
}

TEST_F(SeasonsSelection, EventLastsTwoWeeksFromItsStartDate) {
  SelectEvent({MakeEvent(1, {{"start_date", "2026-03-12T12:00:00Z"}})});
  // From 10:00 on 10 March it is 48 hours until 10:00 on 12 March, and 2 more until 12:00.
  const int hoursUntilStartDate = 50;
  ExpectStartAfter(hoursUntilStartDate);
  // The time is stored as a decimal number made of year, month, day, hour, minute and second. Here
  // it is 12:00 on 26 March, 14 days after the start.
  EXPECT_EQ(GetEvent().Progress().FinishTimeLong, 20260326120000);
}

TEST_F(SeasonsSelection, NewPlayersGetStartEventFirst) {
  EXPECT_EQ(SelectEvent({MakeStartEvent(1), MakeEvent(2)}), 1);
  const LiveOpsEventConfig waitingStartEvent = MakeStartEvent(1, {{"levels_need", "1"}});
  // A start event that still waits for its conditions holds back the ordinary event, although that
  // one could start at once.
  EXPECT_EQ(SelectEvent({waitingStartEvent, MakeEvent(2)}), NoEvent);
  // After 15 days the player no longer counts as new, so the start event is passed over.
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
  // Both limits are inclusive. In session 4 a limit of 4 still admits the event and a limit of 3
  // doesn't, and the same holds for the third day.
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
  CompleteLevels({"1", "2", "3"});
  EXPECT_EQ(_controller->GetStartEventState(), Won);
  // The first event has to be finished here, because a current event would keep its place and the
  // second start event would not be considered.
  _controller->SetEventFinished(1);

  ClearReports();
  constexpr int SecondStartEvent = 3;
  SetServerEvents({MakeStartEvent(SecondStartEvent), MakeEvent(2)});
  StartNewSession();
  EXPECT_EQ(_controller->CurrentEventId(), 2);
  // The fields stand in the order of the list passed to TakeReports. The segment is -1 because
  // this event never became active.
  const std::string secondStartEventWasSkipped = "3 finished -1 skipped";
  EXPECT_THAT(TakeReports("liveops_state", {"uid", "state", "segment_id", "message"}),
              testing::Contains(secondStartEventWasSkipped));
  EXPECT_EQ(_controller->GetFinishedEvents(Missed).at(0).Id, SecondStartEvent);
  EXPECT_EQ(_controller->GetStartEventState(), Won) << "the result of the first start event is kept";
}

TEST_F(SeasonsSelection, NewPlayerGetsNoEventThatIsNearlyOver) {
  // The event lasts 14 days from 26 February, so it ends on 12 March at 10:00, two days from now.
  const LiveOpsEventConfig eventWithTwoDaysLeft = MakeEvent(1, {{"start_date", "2026-02-26T10:00:00Z"}});
  _player.installTime = core::LocalNow().AddDays(-13);
  EXPECT_EQ(SelectEvent({eventWithTwoDaysLeft}), NoEvent);
  // The event isn't just passed over but recorded as missed.
  EXPECT_EQ(_controller->GetFinishedEvents(Missed).size(), 1U);
  // The same event is acceptable for an older player. The limit lies between 13 and 15 days after
  // installation.
  _player.installTime = core::LocalNow().AddDays(-15);
  EXPECT_EQ(SelectEvent({eventWithTwoDaysLeft}), 1);
}

// --- changes of the event list

TEST_F(SeasonsSelection, EventWithoutPacksIsStillCurrentAfterRestart) {
  // The failure is in place before the first download and is removed before the restart. The event
  // therefore starts without its packs, and the restart has to find it in the store.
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
  // Event 2 is listed but not current, so this call must have no effect.
  _controller->SetEventFinished(2);
  EXPECT_THAT(_controller->GetFinishedEvents(), IsEmpty()) << "only the current event can be finished";
  _controller->SetEventFinished(1);
  EXPECT_EQ(_controller->CurrentEventId(), NoEvent);
  SelectNextEvent();
  EXPECT_TRUE(GetEvent().CanShowFullUi());
  EXPECT_EQ(GetEvent().Id(), 2);
}

// After the first event has started, the server lists only the second one.
TEST_F(SeasonsSelection, UnlistedEventContinuesIfLevelWasStarted) {
  // The level always belongs to event 1, even when the server already lists only event 2.
  const auto startLevel = [this] {
    MarkEventScreenAsOpened();
    _player.signals.LiveOpsLevelStarted.Invoke({.EventId = 1, .LevelId = "1"});
  };
  struct Case {
    bool startsLevelBeforeChange = false;
    bool startsLevelAfterChange = false;
    int expectedEvent = 1;
  };
  // Members that a case leaves out keep their defaults, so the first two cases expect event 1. In
  // the last case no level is started and event 2 takes over.
  for (const Case& testCase : {Case{.startsLevelBeforeChange = true}, Case{.startsLevelAfterChange = true},
                               Case{.expectedEvent = 2}}) {
    SelectEvent({MakeEvent(1)});
    RunSeconds(3);
    if (testCase.startsLevelBeforeChange) startLevel();
    SetServerEvents({MakeEvent(2)});
    StartNewSession();
    if (testCase.startsLevelAfterChange) startLevel();
    // The restart makes the controller decide anew from the stored progress, which shows whether
    // the started level was remembered.
    Restart();
    EXPECT_EQ(_controller->CurrentEventId(), testCase.expectedEvent)
        << testCase.startsLevelBeforeChange << testCase.startsLevelAfterChange;
  }
}

// The completed level keeps event 1 playable for the whole run in which the server drops it, and
// its progress still advances. Only the second restart moves on to event 2.
TEST_F(SeasonsSelection, EventThatServerWithdrawsContinuesUntilNextStart) {
  StartWithSeenBanner();
  CompleteLevels({"1"});
  SetServerEvents({MakeEvent(2)});
  Restart();
  EXPECT_THAT(TakeRequests(), testing::Contains(testing::HasSubstr("cached=1")))
      << "the request names the current event, but the server no longer lists it";
  CompleteLevels({"2"});
  EXPECT_THAT(GetLevelStates(), ElementsAre(Complete, Complete, Unlocked));
  Restart();
  EXPECT_EQ(_controller->CurrentEventId(), 2);
}

// --- links

TEST_F(SeasonsSelection, LinkAtStartupStartsWaitingEvent) {
  // Four or fewer levels don't meet the condition, so the event is waiting when the links arrive.
  // The valid link starts it all the same, without the five levels.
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
    std::string rule;
    std::vector<LiveOpsEventConfig> events;
    int expectedEvent;
  };
  // Without the link, the last of two equal events would be chosen, so getting event 1 in the
  // first case proves that the link had an effect.
  for (const auto& [rule, events, expectedEvent] :
       {Case{"the event of the link is selected", {MakeEvent(1), MakeEvent(2)}, 1},
        Case{"the event of the link can't start yet", {waitingEvent, MakeEvent(2)}, 2},
        Case{"the start event always has priority", {MakeEvent(1), MakeEvent(2), MakeStartEvent(3)}, 3}}) {
    // These are the steps of SelectEvent, repeated here because the link has to be passed at the
    // start.
    _controller.reset();
    _store.DeleteAll();
    SetServerEvents(events);
    StartAndDownload("vardimontsudoku://liveops?eventid=1");
    EXPECT_EQ(_controller->CurrentEventId(), expectedEvent) << rule;
  }
}

TEST_F(SeasonsSelection, LinkToCurrentEventOpensItsScreen) {
  SetServerEvents({MakeEvent(1)});
  StartAndDownload();
  // A link that names another event is refused. One without an id means the current event, and
  // upper or lower case in the name doesn't matter.
  EXPECT_FALSE(_controller->OpenLiveOpsScreenFromDeeplink("x://liveops?eventid=2"));
  EXPECT_TRUE(_controller->OpenLiveOpsScreenFromDeeplink("x://LiveOps"));
  EXPECT_EQ(_player.openedScreens.at(0).Placement, OpenPlacement::g_event_deeplink);
  EXPECT_THAT(TakeReports("liveops_deeplink", {"url", "result"}),
              ElementsAre("x://liveops?eventid=2 false", "x://LiveOps true"));
}

// --- end of an event

TEST_F(SeasonsSelection, LevelInProgressMayStillBeCompletedAfterEnd) {
  StartWithSeenBanner();
  CompleteLevels({"1", "2"});
  // The time is up, but the third level is still open, so the event waits for it. Completing it
  // counts as a win with the message "progress" and not "time".
  StayInBackground(EventDuration);
  EXPECT_EQ(GetEvent().State(), Started);
  CompleteLevels({"3"});
  EXPECT_EQ(GetEvent().State(), Won);
  EXPECT_THAT(TakeReports("liveops_finish", {"type", "reason", "stage"}), ElementsAre("map win 2"));
  EXPECT_THAT(TakeReports("liveops_state", {"state", "message"}), ElementsAre("completed progress"));
  constexpr int EventIsOver = -1;
  // The result is a marker and not a count, so callers have to tell it apart from zero.
  EXPECT_EQ(_controller->GetCountOfLevelsToPlay(), EventIsOver);
}

TEST_F(SeasonsSelection, ExpiredEventStaysMissedOrLostUntilItIsFinished) {
  struct Case {
    int eventId;
    LevelIds completedLevels;
    LiveOpsEventState expectedState;
  };
  // Without any completed level the event counts as missed, and with at least one as lost. The
  // rounds share one store, where event 1 is finished after the first, so the second needs another
  // id.
  for (const auto& [eventId, completedLevels, expectedState] : {Case{1, {}, Missed}, Case{2, {"1"}, Lost}}) {
    StartWithSeenBanner(MakeEvent(eventId));
    CompleteLevels(completedLevels);
    // Without this call the event would remain started beyond its end, as in the test above.
    GetEvent().StopWaitingForCurrentLevel();
    // The two stays add up to exactly the duration, so the state has to change within the last
    // minute.
    StayInBackground(EventDuration - OneMinute);
    EXPECT_EQ(GetEvent().State(), Started);
    StayInBackground(OneMinute);
    EXPECT_EQ(GetEvent().State(), expectedState);
    // One day after the end is still inside the two days during which an expired event is kept, so
    // the restart must not finish it.
    Restart(OneDay);
    EXPECT_EQ(GetEvent().State(), expectedState);
    _controller->SetEventFinished(eventId);
    const std::string timeIsUp = "completed time", finishedAfterBannerWasSeen = "finished hidden";
    // Other state reports may also occur, so only these two are required.
    EXPECT_THAT(TakeReports("liveops_state", {"state", "message"}),
                testing::IsSupersetOf({timeIsUp, finishedAfterBannerWasSeen}));
  }
}

TEST_F(SeasonsSelection, EventIsFinishedTwoDaysAfterItsEnd) {
  StartWithSeenBanner();
  // The clock stops one minute before the two days are over, so the event is still current.
  Restart(EventDuration + 2 * OneDay - OneMinute);
  EXPECT_EQ(GetEvent().State(), Started);
  EXPECT_THAT(TakeRequests().back(), testing::HasSubstr("cached=1")) << "the game still needs event 1";
  Restart(OneMinute);
  // The first restart finishes the event. The second one checks that the result is stored and that
  // nothing is reported twice.
  Restart();
  EXPECT_EQ(_controller->CurrentEventId(), NoEvent);
  EXPECT_EQ(_controller->GetFinishedEvents(Lost).size(), 1U);
  EXPECT_THAT(TakeReports("liveops_finish", {"reason"}), ElementsAre("timeout"))
      << "the second start doesn't report it again";
}

TEST_F(SeasonsSelection, SubscriberMayFinishEventWhileItStarts) {
  _player.installTime = core::LocalNow().AddDays(-20);
  // Both events need one level, so a single win makes both of them ready to start.
  SetServerEvents({MakeEvent(1, {{"levels_need", "1"}}), MakeEvent(2, {{"levels_need", "1"}})});
  StartAndDownload();
  base::Scope subscriber;
  // The handler changes the current event while its start is still being announced. It runs again
  // when event 2 starts, and finishing event 1 then has no effect because it is no longer current.
  subscriber.Listen(_controller->EventInitializationStateChanged, [this](LiveOpsEvent&) {
    _controller->SetEventFinished(1);
    SelectNextEvent();
  });
  WinLevelOutsideOfEvent();
  EXPECT_EQ(_controller->CommonProgress().CurrentEventId(), 2);
  EXPECT_TRUE(GetEvent().CanShowFullUi());
  EXPECT_THAT(_controller->GetFinishedEvents(), ElementsAre(1));
}

// --- analytics and reminders

struct SeasonsAnalytics : SeasonsSelection {
  static constexpr bool IsFromCache = true, IsFromServer = false;
  static constexpr int CurrentEvent = 2;

  // The server lists four events. Two of them have become active, but are over now.
  void ReportListedAndActiveEvents() {
    constexpr int SegmentOfActiveEvents = 5;
    LiveOpsAnalytics analytics(_store);
    // The list has to be known first. Then events 1 and 2 become active with segment 5, and the
    // reports of this preparation are dropped.
    analytics.ConfigUpdated(_config, IsFromServer, NoEvent);
    for (const int activeEvent : {1, CurrentEvent})
      analytics.LiveOpsState({.AnalyticsId = "a", .Id = activeEvent, .Segment = SegmentOfActiveEvents},
                             AnalyticsEventState::state_active);
    ClearReports();
  }
  void ReportEmptyList(bool isFromCache) {
    const LiveOpsConfig emptyList;
    // A new object is created on purpose: all it knows about the earlier list has to come from the
    // store.
    LiveOpsAnalytics(_store).ConfigUpdated(emptyList, isFromCache, CurrentEvent);
  }
  std::vector<std::string> TakeIdsStatesSegmentsAndMessages() {
    return TakeReports("liveops_state", {"uid", "state", "segment_id", "message"});
  }
  // An event lasts two weeks, so one from 1 January is long over on 10 March, while one from 9
  // March is still running. Event 4 has no start date.
  const Conditions _expired{{"start_date", "2026-01-01T00:00:00Z"}};
  const Conditions _running{{"start_date", "2026-03-09T00:00:00Z"}};
  // Members are initialized in the order of their declaration, so the two conditions have to stand
  // above this list.
  const LiveOpsConfig _config{
      {MakeEvent(1, _expired), MakeEvent(2, _expired), MakeEvent(3, _running), MakeEvent(4)}};
};

TEST_F(SeasonsAnalytics, ReportNewEventsOnce) {
  LiveOpsAnalytics analytics(_store);
  // The second pass gets the same list and must add no report.
  for (int repetition = 0; repetition < 2; ++repetition)
    analytics.ConfigUpdated(_config, IsFromServer, NoEvent);
  EXPECT_THAT(TakeIdsStatesSegmentsAndMessages(), ElementsAre("1 new 0", "2 new 0", "3 new 0", "4 new 0"));
}

TEST_F(SeasonsAnalytics, ReportEventsThatServerNoLongerLists) {
  ReportListedAndActiveEvents();
  ReportEmptyList(IsFromServer);
  // Event 1 isn't current, so its expiry and end are reported belatedly before its disappearance.
  // Event 2 is current and gets only the last report. Events 3 and 4 were never active, hence
  // segment -1.
  const std::string missedReportOfExpiry = "1 completed 5 time", missedReportOfEnd = "1 finished 5 hidden";
  EXPECT_THAT(
      TakeIdsStatesSegmentsAndMessages(),
      ElementsAre(missedReportOfExpiry, missedReportOfEnd, "1 disappeared 5 completed",
                  "2 disappeared 5 completed", "3 disappeared -1 unpublished", "4 new -1 unpublished"));
  ReportEmptyList(IsFromServer);
  EXPECT_THAT(TakeIdsStatesSegmentsAndMessages(), ElementsAre("4 new -1 unpublished"))
      << "the end of event 4 isn't known, so it is reported again";
}

TEST_F(SeasonsAnalytics, ReportNothingIfEventsAreMissingInStoredList) {
  ReportListedAndActiveEvents();
  // An empty list from the cache doesn't show that the server has withdrawn anything, so it must
  // not cause the reports of the test above.
  ReportEmptyList(IsFromCache);
  EXPECT_THAT(TakeIdsStatesSegmentsAndMessages(), IsEmpty());
}

TEST_F(SeasonsSelection, PlayerIsRemindedInTheEveningFromFirstDayOn) {
  StartWithSeenBanner();
  // The event runs from 10 to 24 March. Five days before the end is the 19th, and three days
  // before is the 21st.
  EXPECT_THAT(ListReminders(), ElementsAre("10 18:58 start_title", "11 18:58 day_2_title",
                                           "19 18:58 5daysleft_title", "21 18:58 3daysleft_title"));
}

TEST_F(SeasonsSelection, PlayerWithCompletedLevelIsRemindedOfLastDayInsteadOfFirst) {
  StartWithSeenBanner();
  MarkEventScreenAsOpened();
  CompleteLevels({"1"});
  // The first day's reminder is gone and one on the 23rd is added, so there are still four. The
  // placeholders stand for the two in between, which the previous test checks.
  EXPECT_THAT(ListReminders(),
              ElementsAre("11 18:58 day_2_title", testing::_, testing::_, "23 18:58 1dayleft_title"));
}

// Events that are marked as `is_universal` have at most two reminders: one on the first day, and one a day
// before the end.
struct SeasonsUniversalEvent : SeasonsSelection {
  // SelectEvent empties the store, so a test may call this repeatedly with different durations.
  void StartAndCompleteLevel(int durationInDays) {
    LiveOpsEventConfig event = MakeEvent(1);
    event.is_universal = true;
    event.duration_min = 0;
    event.duration = durationInDays * OneDay;
    SelectEvent({event});
    RunSeconds(3);
    CompleteLevels({"1"});
  }
};

TEST_F(SeasonsUniversalEvent, HasAtMostOneReminderPerEvening) {
  // With 14 days the reminders fall on the 10th and the 23rd. With one day the event ends on the
  // 11th, so both would fall on the evening of the 10th, and only one may remain.
  StartAndCompleteLevel(14);
  EXPECT_EQ(ListReminders().size(), 2U);
  StartAndCompleteLevel(1);
  EXPECT_EQ(ListReminders().size(), 1U);
}

TEST_F(SeasonsUniversalEvent, HasNoOtherReminderInPlaceOfHiddenOne) {
  StartAndCompleteLevel(1);
  MarkEventScreenAsOpened();  // hides the reminder of the first day
  // The reminder for the day before the end would fall on the same evening, and it must not take
  // the place of the hidden one.
  EXPECT_THAT(ListReminders(), IsEmpty());
}

}  // namespace
}  // namespace seasons
