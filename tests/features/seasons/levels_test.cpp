// Tests the levels, stages and rewards of a running seasonal event, and how its progress is transferred to
// another device.
#include "tests/features/seasons/module.h"

namespace seasons {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// The events made here have the id 1, so a restart or a replaced list of levels continues the same
// stored progress.
struct SeasonsLevels : test::SeasonsModule {
  void StartEvent(LiveOpsEventType type, const std::string& levelList) {
    UploadLevels("levels", levelList);
    LiveOpsEventConfig event = MakeEvent(1);
    event.seasonal_type = type;
    SetServerEvents({event});
    StartAndDownload();
  }
  void ReplaceLevels(const std::string& levelList) {
    UploadLevels("levels", levelList);
    LiveOpsEventConfig event = MakeEvent(1);
    // The address and the id stay the same, so this newer version is what tells the controller to
    // download the levels again.
    event.level_pack->updated_at = NextVersion;
    SetServerEvents({event});
    StartNewSession();
    Restart();
  }
  // Reports a move without the win that CompleteLevels sends after it, so tests can tell apart
  // what each of the two signals does.
  void ReportProgress(const std::string& levelId, float progress) {
    _player.signals.LiveOpsLevelProgressChanged.Invoke(
        {.EventId = _controller->CurrentEventId(), .LevelId = levelId, .Progress = progress});
  }
};

TEST(StoredStages, AreCountedWithinBounds) {
  const auto countStages = [](int stageOfOnlyLevel) {
    return LiveOpsStageBasedProgress{.Levels = {{.Stage = stageOfOnlyLevel}}}.GetStagesCount();
  };
  // A level in stage 2 means stages 0, 1 and 2, even if the others have no levels. The result is
  // kept between 1 and 1000, so -5 gives 1, and the largest int neither overflows nor asks for
  // billions of stages.
  EXPECT_EQ(countStages(2), 3);
  EXPECT_EQ(countStages(-5), 1);
  EXPECT_EQ(countStages(std::numeric_limits<int>::max()), 1000);
}

// --- maps

TEST_F(SeasonsLevels, MapUnlocksLevelsInOrder) {
  StartEvent(LiveOpsEventType::map, MakeLevelList({{"1", "2"}, {"3"}}));
  EXPECT_THAT(GetLevelStates(), ElementsAre(Unlocked, Locked, Locked));
  ReportProgress("1", 0.4f);
  ReportProgress("unknown", 1);
  Restart();
  EXPECT_THAT(GetLevelStates(), ElementsAre(Played, Locked, Locked));
  // It is 0.0000005 short of 1 and still counts as complete, which unlocks level 2.
  const float completeExceptForRoundingError = 0.9999995f;
  ReportProgress("1", completeExceptForRoundingError);
  // A complete level isn't reopened by a later report with less progress.
  ReportProgress("1", 0.5f);
  EXPECT_THAT(GetLevelStates(), ElementsAre(Complete, Unlocked, Locked));
}

// Both rewards for level 3 are invalid: an award that the event doesn't have, and an unknown type of reward.
constexpr std::string_view ValidAndInvalidRewards = R"([
    {"type": "award", "level": 2, "value": 1}, {"type": "hInt", "level": 2, "value": 2},
    {"type": "award", "level": 3, "value": 9}, {"type": "cake", "level": 3}])";

// Rewards count completed levels: level 2 means the second win, not the level with the id 2. The
// value of an award selects a medal of the event, so value 1 gives FirstMedal.
TEST_F(SeasonsLevels, LastMoveInStageGrantsRewardsOnce) {
  StartEvent(LiveOpsEventType::map, MakeLevelList({{"1", "2"}, {"3"}}, ValidAndInvalidRewards));
  ReportProgress("1", 1);
  const float moreThanComplete = 1.5f;
  ReportProgress("2", moreThanComplete);
  // The last move alone has granted the medal, as no win has been reported yet.
  EXPECT_THAT(_player.medals, ElementsAre(FirstMedal));
  // Repeats the last move of level 2 and adds the win. A second grant would show up as another
  // report below.
  CompleteLevels({"2"});
  EXPECT_THAT(TakeReports("liveops_get_reward", {"message"}), ElementsAre("Medal:1005,Hint:2"));
  EXPECT_THAT(TakeReports("liveops_stage_finish", {"stage"}), ElementsAre("1"));
}

// If the level were saved first and the game were then killed, the player would lose the reward.
TEST_F(SeasonsLevels, RewardIsGrantedBeforeTheLevelIsSavedAsComplete) {
  StartEvent(LiveOpsEventType::map, MakeLevelList({{"1"}}, R"([{"type": "award", "level": 1, "value": 1}])"));
  // Stays empty if no reward is granted, so the comparison at the end fails in that case too.
  std::optional<int> incompleteLevelsInSave;
  const base::Subscription onReward = _controller->ApplyReward.Subscribe([&](int eventId, const auto&) {
    // Reads the saved levels while the reward is being applied. One incomplete level in stage 0
    // means that the win hasn't been written yet.
    incompleteLevelsInSave = _collection.GetLevels(eventId, LiveOpsEventType::map)->GetIncompleteCount(0);
  });
  CompleteLevels({"1"});
  EXPECT_EQ(incompleteLevelsInSave, 1);
}

TEST_F(SeasonsLevels, StageAndUnseenRewardsSurviveRestart) {
  StartEvent(LiveOpsEventType::map, MakeLevelList({{"1", "2"}, {"3"}}, ValidAndInvalidRewards));
  CompleteLevels({"1", "2"});
  Restart();
  EXPECT_EQ(GetEvent().Progress().EventStage, 1);
  // Two of three levels are 66.7 percent, and the fraction is cut off, not rounded.
  EXPECT_EQ(GetEvent().CompletePercent(), 66);
  const RewardItems unseenRewards = GetEvent().Progress().NotVisitedRewards.value();
  const LiveOpsRewardItem_v3 medal{.Id = FirstMedal, .Type = LiveOpsRewardType::Medal, .Data = 1};
  // Two hints were granted as well, but SeasonsPlayer::CanShowReward accepts only medals.
  EXPECT_THAT(_controller->GetRewardsToShow(unseenRewards), ElementsAre(medal));
  EXPECT_TRUE(GetEvent().VisitReward());
  EXPECT_FALSE(GetEvent().VisitReward()) << "the player has seen them";
}

TEST_F(SeasonsLevels, EventIsWonDespiteInvalidRewards) {
  _log.Expect("Wrong reward type. Event: 1 reward: cake");
  StartEvent(LiveOpsEventType::map, MakeLevelList({{"1", "2"}, {"3"}}, ValidAndInvalidRewards));
  CompleteLevels({"1", "2"});
  ReportProgress("3", 1);
  // All levels are complete by progress, but the event is won only when the win of the last level
  // is reported.
  EXPECT_EQ(GetEvent().State(), LiveOpsEventState::Started);
  CompleteLevels({"3"});
  EXPECT_EQ(GetEvent().State(), LiveOpsEventState::Won);
  // JoinValues puts a space between the object, reward, and the message, which also begins with
  // reward. No award of the event has the value 9, as MakeEvent defines only 1 and 2.
  EXPECT_THAT(TakeReports("game_handled_exception", {"object", "message"}),
              ElementsAre("reward reward is missing in the config. event id: 1, award value: 9"));
  EXPECT_THAT(_player.medals, ElementsAre(FirstMedal));
}

TEST_F(SeasonsLevels, InsertedLevelKeepsStateOfOtherLevels) {
  StartEvent(LiveOpsEventType::map, MakeLevelList({{"1", "2", "3", "4"}}));
  CompleteLevels({"1", "2"});
  ReplaceLevels(MakeLevelList({{"1", "x", "2", "4"}}));
  // States follow the id and not the position, so 2 stays complete behind x. The first level that
  // isn't complete is the unlocked one.
  EXPECT_THAT(GetLevelStates(), ElementsAre(Complete, Unlocked, Complete, Locked));
  CompleteLevels({"x"});
  EXPECT_THAT(GetLevelStates(), ElementsAre(Complete, Complete, Complete, Unlocked));
}

struct SeasonsSegments : SeasonsLevels {
  static constexpr int CommonSegment = 0, SegmentWithLevels = 12, SegmentWithoutLevels = 3;

  // Starts the first of two events. In both events, players in segment 12 get two levels, and all other
  // players get only one.
  void StartEventInSegment(int segment) {
    UploadPack("levels", {{"LiveOpsSequence.json", MakeLevelList({{"1"}})},
                          {"LiveOpsSequence_12.json", MakeLevelList({{"1", "2"}})}});
    SetServerEvents({MakeEvent(2), MakeEvent(1)});
    _player.segment = segment;
    StartAndDownload();
  }
};

TEST_F(SeasonsSegments, AreChosenOncePerEvent) {
  StartEventInSegment(SegmentWithLevels);
  // The player changes segment while the event runs. The choice made at its start must survive the
  // restart, or the levels would change in the middle of the event.
  _player.segment = SegmentWithoutLevels;
  Restart();
  EXPECT_EQ(_controller->CurrentSegment(), SegmentWithLevels);
  EXPECT_THAT(GetLevelStates(), ElementsAre(Unlocked, Locked));
  _controller->SetEventFinished(1);
  _controller->UpdateState(EndWhenTimeIsUp);  // selects the next event
  // The next event asks for the segment again. It is now 3, which has no levels, so the common
  // ones are used.
  EXPECT_EQ(_controller->CurrentSegment(), CommonSegment);
}

TEST_F(SeasonsSegments, WithoutLevelsFallBackToCommonLevels) {
  StartEventInSegment(SegmentWithoutLevels);
  EXPECT_EQ(_controller->CurrentSegment(), CommonSegment);
  EXPECT_THAT(GetLevelStates(), ElementsAre(Unlocked));
  const std::string packAndPreviousSegment = "levels 3";
  EXPECT_THAT(TakeReports("liveops_segment_changed", {"url", "segment_id"}),
              ElementsAre(packAndPreviousSegment));
}

// --- postcards

struct SeasonsPostcardLevels : SeasonsLevels {
  void StartPostcards() {
    StartEvent(LiveOpsEventType::postcard, MakeLevelList({{"a", "b", "c", "d", "e", "f", "g", "h", "i"},
                                                          {"j", "k", "l", "m", "n", "o"}}));
  }
  // Sends no progress signals, so the states that the tests see come from the start, loss and win
  // alone. Level f is the sixth and o the last.
  void LoseLevelFAndWinLevelO() {
    auto& signals = _player.signals;
    signals.LiveOpsLevelStarted.Invoke({.EventId = 1, .LevelId = "f", .Stage = 0});
    signals.LiveOpsLevelFailed.Invoke(
        {.EventId = 1, .LevelId = "f", .Stage = 0, .Progress = 0.5f, .Time1s = 30});
    signals.LiveOpsLevelStarted.Invoke({.EventId = 1, .LevelId = "o"});
    signals.LiveOpsLevelComplete.Invoke({.EventId = 1,
                                         .LevelId = "o",
                                         .Progress = 1,
                                         .Time1s = 61,
                                         .UsedBoosters = {{"hint", "2"}, {"undo", "1"}}});
  }
};

TEST_F(SeasonsPostcardLevels, AreUnlockedAndNumberedAcrossStages) {
  StartPostcards();
  EXPECT_EQ(GetLevelStates(), std::vector(15, LiveOpsLevelState::Unlocked));
  // Numbers start at 1 and run on through the stages: a to i are 1 to 9, so j is 10.
  EXPECT_EQ(_controller->GetLevel(10)->LevelId, "j");
  EXPECT_EQ(_controller->GetStageLevels("j")->size(), 6U);
  EXPECT_EQ(GetEvent().Implementation().GetLevelsSum(0), 9);
}

TEST_F(SeasonsPostcardLevels, AreReportedWithTheirPosition) {
  StartPostcards();
  LoseLevelFAndWinLevelO();
  // Both are the sixth level of their stage, but loc differs: 3,2 in a stage of nine levels and
  // 2,3 in a stage of six. The level_num counts across stages, 9 + 6 = 15.
  EXPECT_THAT(TakeReports("liveops_level_start", {"level_num", "level_id", "difficulty_level", "loc"}),
              ElementsAre("6 f_0 1 3,2", "15 o 2 2,3"));
  EXPECT_THAT(TakeReports("liveops_level_lose", {"level_num", "level_id", "time_1s"}),
              ElementsAre("6 f_0 30"));
  EXPECT_THAT(TakeReports("liveops_level_finish", {"level_num", "level_id", "time_1s", "loc", "boosters"}),
              ElementsAre("15 o 61 2,3 hint:2,undo:1"));
}

TEST_F(SeasonsPostcardLevels, AreStepsOfOnboarding) {
  StartPostcards();
  LoseLevelFAndWinLevelO();
  EXPECT_THAT(TakeReports("liveops_onboarding", {"step", "total_steps"}), ElementsAre("4 6", "5 6"));
}

TEST_F(SeasonsPostcardLevels, AreReportedWithoutPositionIfUnknown) {
  StartPostcards();
  // No level z exists. The win is still reported, with -1 as the number, 0,0 as the place and the
  // stage taken from the signal.
  _player.signals.LiveOpsLevelComplete.Invoke({.EventId = 1, .LevelId = "z", .Stage = 3, .Progress = 1});
  EXPECT_THAT(TakeReports("liveops_level_finish", {"level_num", "level_id", "loc"}),
              ElementsAre("-1 z_3 0,0"));
}

TEST_F(SeasonsPostcardLevels, OfOtherEventsAreIgnored) {
  StartPostcards();
  const int endedEvent = 2;
  _player.signals.LiveOpsLevelComplete.Invoke({.EventId = endedEvent, .LevelId = "a", .Progress = 1});
  // With no parameters, each report would still add an empty text, so an empty result means that
  // nothing was reported.
  EXPECT_THAT(TakeReports("liveops_level_finish", {}), IsEmpty());
}

TEST_F(SeasonsPostcardLevels, KeepTheirStateAfterLossAndWin) {
  StartPostcards();
  LoseLevelFAndWinLevelO();
  EXPECT_EQ(_controller->GetLevel("f")->State, Played);
  EXPECT_EQ(_controller->GetLevel("o")->State, Complete);
  EXPECT_EQ(_controller->GetLevelsCount(Unlocked), 13);
  // A lost level can be played again, so f is added to the 13 unlocked ones.
  EXPECT_EQ(_controller->GetCountOfLevelsToPlay(), 14);
}

// --- transfer of progress

struct SeasonsProgressTransfer : SeasonsLevels {
  // Stand for the save of the other device. The collection refers to the store and the store to
  // the preferences, so their order matters.
  core::MemoryPreferences _otherPreferences;
  core::KeyValueDataProvider _otherStore{_otherPreferences};
  SudokuLiveOpsProgressCollection _otherCollection{_otherStore};
};

TEST_F(SeasonsProgressTransfer, OtherDeviceReceivesCompletedLevels) {
  StartEvent(LiveOpsEventType::map, MakeLevelList({{"1", "2"}, {"3"}}));
  CompleteLevels({"1", "2"});
  ReportProgress("3", 0.5f);
  _controller->GetSyncData(_otherStore, _otherCollection);

  // On the other device, the event may already be running, or the server hasn't responded yet.
  for (const bool isEventRunning : {true, false}) {
    // Turns this device into an empty one. The controller goes first, so no running event is left
    // to work with the deleted records.
    _controller.reset();
    _store.DeleteAll();
    _player.medals.clear();
    if (isEventRunning)
      StartAndDownload();
    else
      StartController();
    _controller->MergeSyncData(_otherStore, _otherCollection);
    // Without a running event, the server's answer arrives only now, after the merge.
    RunSeconds(3);
    EXPECT_THAT(GetLevelStates(), ElementsAre(Complete, Complete, Played));
    EXPECT_EQ(_controller->GetLevel("3")->Progress, 0) << "the moves in unfinished levels aren't transferred";
    EXPECT_EQ(GetEvent().Progress().EventStage, 1);
    EXPECT_TRUE(_controller->GetCustomValue(1, LiveOpsEventProgress::HasDoneLevels));
  }
}

TEST_F(SeasonsProgressTransfer, EventThatOtherDeviceHasFinishedIsNoLongerStoredAsCurrent) {
  StartEvent(LiveOpsEventType::map, MakeLevelList({{"1", "2"}, {"3"}}));
  const LiveOpsCommonProgress otherProgress{.CurrentEventId = NoEvent,
                                            .FinishedEvents = {{.Id = 1, .State = LiveOpsEventState::Won}}};
  _otherStore.SetValue("LiveOps.CommonProgress", otherProgress);
  _controller->MergeSyncData(_otherStore, _otherCollection);
  const int storedEvent = _controller->CommonProgress().CurrentEventId();
  const int runningEvent = _controller->CurrentEventId();
  EXPECT_EQ(storedEvent, NoEvent);
  EXPECT_EQ(runningEvent, 1) << "it keeps running for now";
}

struct SeasonsProgressImport : SeasonsProgressTransfer {
  LiveOpsCommonProgress _earlierProgress = LiveOpsCommonProgress::Create("5.0", "3.0.6", core::LocalNow());
  const LiveOpsEventProgress _earlierEvent{
      .State = LiveOpsEventState::Started, .StartTimeLong = 20260309100000, .FinishTimeLong = 20260323100000};
  const MapProgress _earlierMap{{.Levels = {{.State = Complete, .Progress = 1, .LevelId = "1"}}}};
};

TEST_F(SeasonsProgressImport, OmitsEventWithInvalidId) {
  _earlierProgress.CurrentEventId = 0;
  LiveOpsController::MigrateToVardLiveOps(_otherStore, _otherCollection, _earlierProgress, _earlierEvent, {},
                                          _earlierMap);
  // The common progress and the collection of event records are stored under a key each. One entry
  // means that no event record was written.
  EXPECT_EQ(_otherPreferences.entries.size(), 1U);
}

TEST_F(SeasonsProgressImport, KeepsProgressOfEarlierApplicationOnce) {
  _earlierProgress.CurrentEventId = 1;
  LiveOpsController::MigrateToVardLiveOps(_store, _collection, _earlierProgress, _earlierEvent, {},
                                          _earlierMap);
  const LiveOpsEventProgress emptyEvent;
  const MapProgress emptyMap;
  // The second import brings empty records. Those of the first must stay, or the player would lose
  // the finish time and level 1.
  LiveOpsController::MigrateToVardLiveOps(_store, _collection, _earlierProgress, emptyEvent, {}, emptyMap);
  SetServerEvents({MakeEvent(1), MakeEvent(2)});
  StartAndDownload();
  EXPECT_EQ(GetEvent().Progress().FinishTimeLong, _earlierEvent.FinishTimeLong);
  EXPECT_THAT(GetLevelStates(), ElementsAre(Complete, Unlocked, Unlocked));

  // An imported win doesn't count as a level done in this event. Winning the level again sets the
  // value.
  EXPECT_FALSE(_controller->GetCustomValue(1, LiveOpsEventProgress::HasDoneLevels));
  CompleteLevels({"1"});
  EXPECT_TRUE(_controller->GetCustomValue(1, LiveOpsEventProgress::HasDoneLevels));
}

// --- no event

TEST(SeasonsController, ThrowsBeforeInitialisation) {
  const LiveOpsController controller({});
  EXPECT_THROW(controller.GetStartEventState(), LiveOpsException);
  EXPECT_THROW(controller.GetFinishedEvents(), LiveOpsException);
}

TEST_F(SeasonsLevels, ControllerWithoutEventIgnoresLevels) {
  StartController();
  EXPECT_EQ(_controller->GetStartEventState(), LiveOpsEventState::Idle);
  // The result -1 means that there is no event, which differs from an event with 0 levels.
  EXPECT_EQ(_controller->GetTotalLevelsCount(), -1);
  CompleteLevels({"1"});
  EXPECT_THAT(TakeReports("liveops_level_finish", {}), IsEmpty());
}

}  // namespace
}  // namespace seasons
