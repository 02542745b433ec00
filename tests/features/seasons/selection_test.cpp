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
  std::vector<std::string> Reminders() const {
    std::vector<std::string> lines;
    for (const NotificationData& each : _controller->GetNotifications())
      lines.push_back(each.TimeToShow.ToDateTime().ToString("dd HH:mm ") +
                      each.Title.substr(std::strlen("liveops_notiffication_")));
    std::ranges::sort(lines);
    return lines;
  }
};

TEST_F(SeasonsSelection, TheEventWithTheHighestConditionIsSelected) {
  _player.installTime = core::LocalNow().AddDays(-5);
  _player.completedLevels = 9;
  const Conditions days{{"days_since_install", "1"}}, early{{"start_date", "2026-03-08T00:00:00Z"}},
      late{{"start_date", "2026-03-09T00:00:00Z"}},
      levelsAndDate{{"levels_need", "1"}, {"start_date", "2026-03-08T00:00:00Z"}},
      ignoredCondition{{"days_since_install", "0"}}, unmetCondition{{"levels_need", "10"}};
  const std::pair<std::vector<Conditions>, int> cases[]{
      {{levelsAndDate, days}, 1},  {{ignoredCondition, levelsAndDate, days}, 1},
      {{early, late}, 1},          {{late, early}, 2},
      {{days, days}, 2},           {{{}, {}}, 2},
      {{days, unmetCondition}, 1}, {{unmetCondition}, NoEvent}};
  for (const auto& [conditions, winner] : cases) {
    std::vector<LiveOpsEventConfig> events;
    for (const Conditions& each : conditions)
      events.push_back(MakeEvent(static_cast<int>(events.size()) + 1, each));
    EXPECT_EQ(SelectEvent(events), winner) << testing::PrintToString(conditions);
  }
}

TEST_F(SeasonsSelection, AnEventStartsWhenAllItsConditionsAreMet) {
  _player.completedLevels = 7;
  EXPECT_EQ(SelectEvent({MakeEvent(1, {{"levels_need", "10"},
                                       {"sessions_since_install", "2"},
                                       {"after_completing_tutorial", "True"}})}),
            NoEvent);
  StartNewSession();
  _player.signals.TutorialComplete.Invoke();
  for (const int current : {NoEvent, NoEvent, 1}) {
    ++_player.completedLevels;
    _player.signals.NotLiveOpsLevelComplete.Invoke();
    EXPECT_EQ(_controller->CurrentEventId(), current);
  }
  EXPECT_EQ(GetEvent().State(), Started);
  EXPECT_EQ(_collection.GetProgress<LiveOpsEventProgress>(1)->Current,
            (LiveopsEventConditionsMeta{
                .sessions_since_install = 2, .levels_need = 10, .after_completing_tutorial = true}));

  // The test begins at 10:00 on 10 March. The first event must start on 12 March at 07:00, the second one at
  // noon on that day.
  for (const auto& [conditions, hours] : {std::pair{Conditions{{"days_since_install", "2"}}, 45},
                                          {{{"start_date", "2026-03-12T12:00:00Z"}}, 5}}) {
    SelectEvent({MakeEvent(1, conditions)});
    GoAway(hours * 3600 - 120);
    RunSeconds(3);
    EXPECT_EQ(_controller->CurrentEventId(), NoEvent);
    GoAway(120);
    EXPECT_EQ(_controller->CurrentEventId(), 1);
  }
  EXPECT_EQ(GetEvent().Progress().FinishTimeLong, 20260326120000);
}

TEST_F(SeasonsSelection, NewPlayersGetTheStartEventFirst) {
  EXPECT_EQ(SelectEvent({MakeStartEvent(1), MakeEvent(2)}), 1);
  EXPECT_EQ(SelectEvent({MakeStartEvent(1, {{"levels_need", "1"}}), MakeEvent(2)}), NoEvent)
      << "it blocks while it waits";
  _player.installTime = core::LocalNow().AddDays(-15);
  EXPECT_EQ(SelectEvent({MakeStartEvent(1), MakeEvent(2)}), 2);
  _player.sessionNumber = 4;
  _player.installTime = core::LocalNow().AddDays(-3);
  for (const auto& [limit, chosen] : {std::pair{Conditions{{"max_sessions_after_install", "3"}}, 2},
                                      {{{"max_sessions_after_install", "4"}}, 1},
                                      {{{"max_days_after_install", "2"}}, 2},
                                      {{{"max_days_after_install", "3"}}, 1}})
    EXPECT_EQ(SelectEvent({MakeStartEvent(1, limit), MakeEvent(2)}), chosen) << testing::PrintToString(limit);
  RunSeconds(3);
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

TEST_F(SeasonsSelection, ANewPlayerGetsNoEventThatIsNearlyOver) {
  const LiveOpsEventConfig twoDaysLeft = MakeEvent(1, {{"start_date", "2026-02-26T10:00:00Z"}});
  _player.installTime = core::LocalNow().AddDays(-13);
  EXPECT_EQ(SelectEvent({twoDaysLeft}), NoEvent);
  EXPECT_EQ(_controller->GetFinishedEvents(Missed).size(), 1U);
  _player.installTime = core::LocalNow().AddDays(-15);
  EXPECT_EQ(SelectEvent({twoDaysLeft}), 1);
}

TEST_F(SeasonsSelection, OnlyOneEventRunsEvenAfterRestarts) {
  _failures["a/"] = 500;
  SetServerEvents({MakeEvent(1)});
  StartAndDownload();
  _failures.clear();
  Restart();
  EXPECT_EQ(GetEvent().State(), Started) << "it was chosen before it had a record";
  SetServerEvents({MakeEvent(1), MakeEvent(2)});
  StartNewSession();
  Restart();
  EXPECT_EQ(_controller->CurrentEventId(), 1);
  _controller->SetEventFinished(2);
  EXPECT_THAT(_controller->GetFinishedEvents(), IsEmpty());
  _controller->SetEventFinished(1);
  EXPECT_EQ(_controller->CurrentEventId(), NoEvent);
  _controller->UpdateState(true);
  EXPECT_TRUE(GetEvent().CanShowFullUi());
  EXPECT_EQ(GetEvent().Id(), 2);
}

// After the first event has started, the server lists only the second one.
TEST_F(SeasonsSelection, AnUnlistedEventContinuesIfALevelWasStarted) {
  const auto startLevel = [this] {
    GetEvent().SetCustomValue(LiveOpsEventProgress::GeScreen);
    _player.signals.LiveOpsLevelStarted.Invoke({1, "1"});
  };
  for (const auto& [before, after] : {std::pair{true, false}, {false, true}, {false, false}}) {
    SelectEvent({MakeEvent(1)});
    RunSeconds(3);
    if (before) startLevel();
    SetServerEvents({MakeEvent(2)});
    StartNewSession();
    if (after) startLevel();
    Restart();
    EXPECT_EQ(_controller->CurrentEventId(), before || after ? 1 : 2) << before << "|" << after;
  }
}

TEST_F(SeasonsSelection, AWithdrawnEventIsRemovedAtTheNextStart) {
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

TEST_F(SeasonsSelection, ALinkAtStartupSelectsTheEvent) {
  SelectEvent({MakeEvent(1, {{"levels_need", "5"}})});
  _controller->SetCustomValue(1, "invited", {});
  StartAndDownload("vardimontsudoku:?x://liveops");
  EXPECT_EQ(_controller->CurrentEventId(), NoEvent);
  StartAndDownload("vardimontsudoku://liveops?eventid=1");
  EXPECT_EQ(_controller->CurrentEventId(), 1);

  for (const auto& [events, chosen] : {std::pair{std::vector{MakeEvent(1), MakeEvent(2)}, 1},
                                       {{MakeEvent(1, {{"levels_need", "5"}}), MakeEvent(2)}, 2},
                                       {{MakeEvent(1), MakeEvent(2), MakeStartEvent(3)}, 3}}) {
    _controller.reset();
    _store.DeleteAll();
    SetServerEvents(events);
    StartAndDownload("vardimontsudoku://liveops?eventid=1");
    EXPECT_EQ(_controller->CurrentEventId(), chosen) << "without a record";
  }
  SelectEvent({MakeEvent(1)});
  RunSeconds(3);
  EXPECT_FALSE(_controller->OpenLiveOpsScreenFromDeeplink("x://liveops?eventid=2"));
  EXPECT_TRUE(_controller->OpenLiveOpsScreenFromDeeplink("x://LiveOps"));
  EXPECT_EQ(_player.openedScreens.at(0).Placement, OpenPlacement::g_event_deeplink);
  EXPECT_THAT(TakeReports("liveops_deeplink", {"url", "result"}),
              ElementsAre("x://liveops?eventid=2 false", "x://LiveOps true"));
}

// --- end of an event

TEST_F(SeasonsSelection, ALevelInProgressMayStillBeCompletedAfterTheEnd) {
  StartWithSeenBanner();
  CompleteLevels("12");
  GoAway(14 * OneDay);
  EXPECT_EQ(GetEvent().State(), Started);
  CompleteLevels("3");
  EXPECT_EQ(GetEvent().State(), Won);
  EXPECT_THAT(TakeReports("liveops_finish", {"type", "reason", "stage"}), ElementsAre("map win 2"));
  EXPECT_THAT(TakeReports("liveops_state", {"state", "message"}), ElementsAre("completed progress"));
  EXPECT_EQ(_controller->GetCountOfLevelsToPlay(), -1);
}

TEST_F(SeasonsSelection, AnExpiredEventIsLostOrMissed) {
  for (const auto& [id, levels, state] : {std::tuple{1, "", Missed}, {2, "1", Lost}}) {
    StartWithSeenBanner(MakeEvent(id));
    CompleteLevels(levels);
    GetEvent().SetCustomValue(LiveOpsEventProgress::LastLevel);
    GoAway(14 * OneDay - 60);
    EXPECT_EQ(GetEvent().State(), Started);
    GoAway(60);
    EXPECT_EQ(GetEvent().State(), state);
    Restart(OneDay);
    EXPECT_EQ(GetEvent().State(), state) << "it stays until its screens close it";
    _controller->SetEventFinished(id);
    EXPECT_THAT(TakeReports("liveops_state", {"state", "message"}),
                testing::IsSupersetOf({"completed time", "finished hidden"}));
  }
}

TEST_F(SeasonsSelection, AnEventIsFinishedSilentlyTwoDaysAfterItsEnd) {
  StartWithSeenBanner();
  Restart(16 * OneDay - 60);
  EXPECT_EQ(GetEvent().State(), Started);
  EXPECT_THAT(TakeRequests().back(), testing::HasSubstr("cached=1"));
  Restart(60);
  Restart();
  EXPECT_EQ(_controller->CurrentEventId(), NoEvent);
  EXPECT_EQ(_controller->GetFinishedEvents(Lost).size(), 1U);
  EXPECT_THAT(TakeReports("liveops_finish", {"reason"}), ElementsAre("timeout"));
}

TEST_F(SeasonsSelection, ASubscriberMayFinishTheEventWhileItStarts) {
  _player.installTime = core::LocalNow().AddDays(-20);
  SetServerEvents({MakeEvent(1, {{"levels_need", "1"}}), MakeEvent(2, {{"levels_need", "1"}})});
  StartAndDownload();
  base::Scope banner;
  banner.Listen(_controller->EventInitializationStateChanged, [this](LiveOpsEvent&) {
    _controller->SetEventFinished(1);
    _controller->UpdateState(true);
  });
  ++_player.completedLevels;
  _player.signals.NotLiveOpsLevelComplete.Invoke();
  EXPECT_EQ(_controller->CommonProgress().CurrentEventId(), 2);
  EXPECT_TRUE(GetEvent().CanShowFullUi());
  EXPECT_THAT(_controller->GetFinishedEvents(), ElementsAre(1));
}

TEST_F(SeasonsSelection, AnalyticsReportEventsThatAreNoLongerListed) {
  LiveOpsAnalytics analytics(_store);
  const Conditions over{{"start_date", "2026-01-01T00:00:00Z"}},
      running{{"start_date", "2026-03-09T00:00:00Z"}};
  const LiveOpsConfig config{{MakeEvent(1, over), MakeEvent(2, over), MakeEvent(3, running), MakeEvent(4)}};
  const auto states = [this] {
    return TakeReports("liveops_state", {"uid", "state", "segment_id", "message"});
  };
  for (int twice = 0; twice < 2; ++twice) analytics.ConfigUpdated(config, false, NoEvent);
  EXPECT_THAT(states(), ElementsAre("1 new 0", "2 new 0", "3 new 0", "4 new 0"));
  for (const int id : {1, 2}) analytics.LiveOpsState({"a", id, 5}, AnalyticsEventState::state_active);
  ClearReports();
  analytics.ConfigUpdated({}, /*isFromCache*/ true, 2);
  EXPECT_THAT(states(), IsEmpty());
  for (int twice = 0; twice < 2; ++twice) LiveOpsAnalytics(_store).ConfigUpdated({}, false, 2);
  EXPECT_THAT(states(), ElementsAre("1 completed 5 time", "1 finished 5 hidden", "1 disappeared 5 completed",
                                    "2 disappeared 5 completed", "3 disappeared -1 unpublished",
                                    "4 new -1 unpublished", "4 new -1 unpublished"));
}

TEST_F(SeasonsSelection, RemindersAreScheduledForTheEvening) {
  StartWithSeenBanner();
  EXPECT_THAT(Reminders(), ElementsAre("10 18:58 start_title", "11 18:58 day_2_title",
                                       "19 18:58 5daysleft_title", "21 18:58 3daysleft_title"));
  GetEvent().SetCustomValue(LiveOpsEventProgress::GeScreen);
  CompleteLevels("1");
  EXPECT_THAT(Reminders(),
              ElementsAre("11 18:58 day_2_title", testing::_, testing::_, "23 18:58 1dayleft_title"));

  LiveOpsEventConfig other = MakeEvent(1);
  other.is_universal = true;
  for (const int days : {14, 1}) {
    other.duration = days * OneDay;
    other.duration_min = 0;
    SelectEvent({other});
    RunSeconds(3);
    CompleteLevels("1");
    EXPECT_EQ(Reminders().size(), days == 14 ? 2U : 1U);
  }
  GetEvent().SetCustomValue(LiveOpsEventProgress::GeScreen);
  EXPECT_THAT(Reminders(), IsEmpty()) << "the start's takes the only evening, and is not due";
}

}  // namespace
}  // namespace seasons
