// Tests the levels, stages and rewards of a running seasonal event, and how its progress is transferred to
// another device.
#include "tests/features/seasons/module.h"

namespace seasons {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct SeasonsLevels : test::SeasonsModule {
  void StartWith(LiveOpsEventType type, const std::string& sequence) {
    UploadPack("levels", {{"LiveOpsSequence.json", sequence}});
    LiveOpsEventConfig event = MakeEvent(1);
    event.seasonal_type = type;
    SetServerEvents({event});
    StartAndDownload();
  }
  void ReplaceLevels(const std::string& sequence) {
    UploadPack("levels", {{"LiveOpsSequence.json", sequence}});
    LiveOpsEventConfig event = MakeEvent(1);
    event.level_pack->updated_at = NextVersion;
    SetServerEvents({event});
    StartNewSession();
    Restart();
  }
  void ReportProgress(const std::string& id, float progress) {
    _player.signals.LiveOpsLevelProgressChanged.Invoke({_controller->CurrentEventId(), id, -1, progress});
  }

  core::MemoryPreferences otherPreferences;
  core::KeyValueDataProvider otherStore{otherPreferences};
  SudokuLiveOpsProgressCollection otherCollection{otherStore};
};

TEST(StoredStages, AreCountedWithinBounds) {
  for (const auto& [stage, count] : {std::pair{2, 3}, {-5, 1}, {std::numeric_limits<int>::max(), 1000}})
    EXPECT_EQ((seasons::LiveOpsStageBasedProgress{.Levels = {{.Stage = stage}}}).GetStagesCount(), count);
}

TEST_F(SeasonsLevels, AMapUnlocksLevelsInOrderAndGrantsRewards) {
  StartWith(LiveOpsEventType::map, Sequence({"12", "3"}, R"([{"type": "award", "level": 2, "value": 1},
      {"type": "hInt", "level": 2, "value": 2}, {"type": "award", "level": 3, "value": 9}, {"type": "cake", "level": 3}])"));
  EXPECT_EQ(LevelStates(), "ULL");
  ReportProgress("1", 0.4f);
  ReportProgress("unknown", 1);
  Restart();
  EXPECT_EQ(LevelStates(), "PLL");
  ReportProgress("1", 0.9999995f);
  ReportProgress("1", 0.5f);
  EXPECT_EQ(LevelStates(), "CUL");
  ReportProgress("2", 1.5f);
  EXPECT_THAT(_player.medals, ElementsAre(1005));
  CompleteLevels("2");
  EXPECT_THAT(TakeReported("liveops_get_reward", {"message"}), ElementsAre("Medal:1005,Hint:2"));
  EXPECT_THAT(TakeReported("liveops_stage_finish", {"stage"}), ElementsAre("1"));

  Restart();
  EXPECT_EQ(Event().Progress().EventStage, 1);
  EXPECT_EQ(Event().CompletePercent(), 66);
  EXPECT_THAT(_controller->GetRewardsToShow(Event().Progress().NotVisitedRewards.value()),
              ElementsAre(LiveOpsRewardItem_v3{1005, LiveOpsRewardType::Medal, 1}));
  EXPECT_TRUE(Event().VisitReward());
  EXPECT_FALSE(Event().VisitReward());

  _log.Expect("Wrong reward type. Event: 1 reward: cake");
  ReportProgress("3", 1);
  EXPECT_EQ(Event().State(), LiveOpsEventState::Started);
  CompleteLevels("3");
  EXPECT_EQ(Event().State(), LiveOpsEventState::Won);
  EXPECT_THAT(TakeReported("game_handled_exception", {"object", "message"}),
              ElementsAre("reward reward is missing in the config. event id: 1, award value: 9"));
  EXPECT_THAT(_player.medals, ElementsAre(1005));
}

TEST_F(SeasonsLevels, AllPostcardLevelsAreUnlockedAndReportedWithTheirPosition) {
  StartWith(LiveOpsEventType::postcard, Sequence({"abcdefghi", "jklmno"}));
  EXPECT_EQ(LevelStates(), std::string(15, 'U'));
  _player.signals.LiveOpsLevelStarted.Invoke({1, "f", 0});
  _player.signals.LiveOpsLevelFailed.Invoke({1, "f", 0, 0.5f, 30});
  _player.signals.LiveOpsLevelStarted.Invoke({1, "o", -1});
  _player.signals.LiveOpsLevelComplete.Invoke({1, "o", -1, 1, 61, {{"hint", "2"}, {"undo", "1"}}});
  _player.signals.LiveOpsLevelComplete.Invoke({1, "z", 3, 1});
  _player.signals.LiveOpsLevelComplete.Invoke({2, "a", 0, 1});  // belongs to an event that has ended
  EXPECT_THAT(TakeReported("liveops_level_start", {"level_num", "level_id", "difficulty_level", "loc"}),
              ElementsAre("6 f_0 1 3,2", "15 o 2 2,3"));
  EXPECT_THAT(TakeReported("liveops_level_lose", {"level_num", "level_id", "time_1s"}),
              ElementsAre("6 f_0 30"));
  EXPECT_THAT(TakeReported("liveops_level_finish", {"level_num", "level_id", "time_1s", "loc", "boosters"}),
              ElementsAre("15 o 61 2,3 hint:2,undo:1", "-1 z_3 0 0,0 "));
  EXPECT_THAT(TakeReported("liveops_onboarding", {"step", "total_steps"}), ElementsAre("4 6", "5 6"));
  EXPECT_EQ(LevelStates(), "UUUUUPUUUUUUUUC");
  EXPECT_EQ(_controller->GetLevelsCount(LiveOpsLevelState::Unlocked), 13);
  EXPECT_EQ(_controller->GetCountOfLevelsToPlay(), 14);
  EXPECT_EQ(_controller->GetLevel(10)->LevelId, "j");
  EXPECT_EQ(_controller->GetStageLevels("j")->size(), 6U);
  EXPECT_EQ(Event().Implementation().GetLevelsSum(0), 9);
}

TEST_F(SeasonsLevels, AnInsertedLevelKeepsTheStateOfTheOthers) {
  StartWith(LiveOpsEventType::map, Sequence({"1234"}));
  CompleteLevels("12");
  ReplaceLevels(Sequence({"1x24"}));
  EXPECT_EQ(LevelStates(), "CUCL");
  CompleteLevels("x");
  EXPECT_EQ(LevelStates(), "CCCU");
}

TEST_F(SeasonsLevels, TheSegmentIsChosenOnceAndFallsBackToTheCommonLevels) {
  UploadPack("levels",
             {{"LiveOpsSequence.json", Sequence({"1"})}, {"LiveOpsSequence_12.json", Sequence({"12"})}});
  SetServerEvents({MakeEvent(2), MakeEvent(1)});
  _player.segment = 12;
  StartAndDownload();
  _player.segment = 3;
  Restart();
  EXPECT_EQ(_controller->CurrentSegment(), 12);
  EXPECT_EQ(LevelStates(), "UL");
  _controller->SetEventFinished(1);
  _controller->UpdateState(true);
  EXPECT_EQ(_controller->CurrentSegment(), 0);
  EXPECT_EQ(LevelStates(), "U");
  EXPECT_THAT(TakeReported("liveops_segment_changed", {"url", "segment_id"}), ElementsAre("levels 3"));
}

TEST_F(SeasonsLevels, ProgressIsTransferredToAnotherDevice) {
  StartWith(LiveOpsEventType::map, Sequence({"12", "3"}));
  CompleteLevels("12");
  ReportProgress("3", 0.5f);
  _controller->GetSyncData(otherStore, otherCollection);

  // On the other device, the event may already be running, or the server hasn't responded yet.
  for (const bool isRunning : {true, false}) {
    _controller.reset();
    _store.DeleteAll();
    _player.medals.clear();
    isRunning ? StartAndDownload() : StartController();
    _controller->MergeSyncData(otherStore, otherCollection);
    RunSeconds(3);
    EXPECT_EQ(LevelStates(), "CCP");
    EXPECT_EQ(_controller->GetLevel("3")->Progress, 0) << "unfinished levels stay behind";
    EXPECT_EQ(Event().Progress().EventStage, 1);
    EXPECT_TRUE(_controller->GetCustomValue(1, LiveOpsEventProgress::HasDoneLevels));
  }

  LiveOpsCommonProgress finished{.CurrentEventId = NoEvent,
                                 .FinishedEvents = {{1, 0, LiveOpsEventState::Won}}};
  otherStore.SetValue("LiveOps.CommonProgress", finished);
  _controller->MergeSyncData(otherStore, otherCollection);
  EXPECT_EQ(_controller->CommonProgress().CurrentEventId(), NoEvent);
  EXPECT_EQ(_controller->CurrentEventId(), 1);
}

TEST_F(SeasonsLevels, ProgressOfAnEarlierApplicationIsImportedOnce) {
  LiveOpsCommonProgress previous = LiveOpsCommonProgress::Create("5.0", "3.0.6", core::LocalNow());
  const LiveOpsEventProgress event{
      .State = LiveOpsEventState::Started, .StartTimeLong = 20260309100000, .FinishTimeLong = 20260323100000};
  const MapProgress map{{.Levels = {{.State = LiveOpsLevelState::Complete, .Progress = 1, .LevelId = "1"}}}};
  previous.CurrentEventId = 0;
  LiveOpsController::MigrateToVardLiveOps(otherStore, otherCollection, previous, event, {}, map);
  EXPECT_EQ(otherPreferences.entries.size(), 1U);

  previous.CurrentEventId = 1;
  LiveOpsController::MigrateToVardLiveOps(_store, _collection, previous, event, {}, map);
  LiveOpsController::MigrateToVardLiveOps(_store, _collection, previous, LiveOpsEventProgress{}, {},
                                          MapProgress{});
  SetServerEvents({MakeEvent(1), MakeEvent(2)});
  StartAndDownload();
  EXPECT_EQ(Event().Progress().FinishTimeLong, 20260323100000);
  EXPECT_EQ(LevelStates(), "CUU");
}

TEST_F(SeasonsLevels, BeforeInitialisationTheControllerHasNoEvents) {
  const LiveOpsController idle({});
  EXPECT_THROW(idle.GetStartEventState(), LiveOpsException);
  EXPECT_THROW(idle.GetFinishedEvents(), LiveOpsException);
  StartController();
  EXPECT_EQ(_controller->GetStartEventState(), LiveOpsEventState::Idle);
  EXPECT_EQ(_controller->GetTotalLevelsCount(), -1);
  CompleteLevels("1");
  EXPECT_THAT(TakeReported("liveops_level_finish", {}), IsEmpty());
}

}  // namespace
}  // namespace seasons
