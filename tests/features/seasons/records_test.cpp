// Tests the configuration, times, links and stored records of seasonal events without starting the game.
#include <gmock/gmock.h>

#include "core/saves/data_provider.h"
#include "features/seasons/content/url_builder.h"
#include "features/seasons/rules/common_progress.h"
#include "features/seasons/rules/live_ops_deeplink.h"
#include "features/seasons/rules/live_ops_time.h"
#include "features/seasons/rules/progress_collection.h"
#include "tests/support/log_watch.h"

namespace seasons {
namespace {

using base::DateTime;
using core::Json;
using core::LocalTime;
using testing::ElementsAre;

// --- configuration

constexpr std::string_view ValidEvent =
    R"({"id": 15, "updated_at": "2026-01-01T00:00:00Z", "local_prefix": "p",
  "analytics_id": "a", "duration": 3600, "seasonal_type": 1, "custom_awards": {"awards": [{"external_id": 4000000000, "value": 1}]},
  "level_pack": {"id": 1, "updated_at": "2026-01-01T00:00:00Z"}, "resource_pack": {"id": 2, "updated_at": "2026-01-01T00:00:00Z"},
  "localization": {"id": 3, "updated_at": "2026-01-01T00:00:00Z"}, "unknown": []})";

// Creates a valid event and applies `changes` to it, for example {"duration": 1}.
LiveOpsEventConfig MakeEvent(std::string_view changes) {
  auto event = core::FromJson<LiveOpsEventConfig>(ValidEvent).value();
  // Only the keys in changes are written, also inside a pack, so the rest of the event keeps its
  // valid values. A null removes a pack.
  EXPECT_TRUE(core::FromJsonValue(Json::Parse(changes).value(), event));
  return event;
}

TEST(SeasonsConfig, ErrorIsFirstInvalidKeyOfEvent) {
  struct Case {
    const char* changes;
    std::string expectedError;  // empty if the event is valid
  };
  // The checks have a fixed order: id comes before duration, and resource_pack before level_pack.
  // A duration_min of 7200 is an error because it exceeds the duration of 3600. An empty
  // start_date is invalid, while an empty levels_need is accepted, and FALSE is read despite its
  // capital letters.
  const Case cases[]{
      {"{}", ""},
      {R"({"id": 0, "duration": 0})", "id"},
      {R"({"duration_min": 7200})", "duration"},
      {R"({"seasonal_type": 2})", "seasonal_type"},
      {R"({"analytics_id": null})", "analytics_id"},
      {R"({"local_prefix": ""})", "local_prefix"},
      {R"({"resource_pack": null, "level_pack": null})", "resource_pack"},
      {R"({"localization": null})", "localization"},
      {R"({"level_pack": null})", "level_pack"},
      {R"({"custom_awards": null})", "custom_awards"},
      {R"({"banner_pack": {"id": 4, "updated_at": "../../save/profile.dat"}})", "updated_at"},
      {R"({"conditions": {"start_date": ""}})", "start_date"},
      {R"({"conditions": {"start_date": "2026-13-01T00:00:00Z"}})", "start_date"},
      {R"({"conditions": {"levels_need": "ten"}})", "levels_need"},
      {R"({"conditions": {"after_completing_tutorial": "yes"}})", "after_completing_tutorial"},
      {R"({"conditions": {"after_completing_tutorial": "FALSE", "levels_need": "", "days_since_install": 2}})",
       ""}};
  for (const auto& [changes, expectedError] : cases) {
    std::string error;
    const bool isValid = MakeEvent(changes).IsValid(&error);
    EXPECT_EQ(isValid, expectedError.empty()) << changes;
    EXPECT_EQ(error, expectedError) << changes;
  }
}

TEST(SeasonsConfig, UnknownConditionIsLoggedButValid) {
  test::LogWatch log;
  log.Expect("Can't parse condition: Levels_Need");
  // Condition names are case-sensitive. Under the name levels_need, the text ten makes the event
  // invalid, but with an unknown name the value isn't checked.
  EXPECT_TRUE(MakeEvent(R"({"conditions": {"Levels_Need": "ten"}})").IsValid());
}

TEST(SeasonsConfig, StartDateWithoutTimeZoneIsLocal) {
  const auto parseStartDate = [](const char* text) {
    return LiveopsEventConditionsMeta{.start_date = text}.GetStartDate();
  };
  // The form with slashes has the month first, so 03/04 is 4 March. Missing seconds count as 0,
  // and a date alone means midnight.
  for (const char* text : {"2026-03-04T05:06:00", "2026-03-04 05:06", "03/04/2026 05:06:00"})
    EXPECT_EQ(parseStartDate(text), LocalTime(DateTime(2026, 3, 4, 5, 6))) << text;
  EXPECT_EQ(parseStartDate("2026-03-04"), LocalTime(DateTime(2026, 3, 4)));
}

TEST(SeasonsConfig, ConfigurationsAreEqualIfTheirVersionsAre) {
  const LiveOpsEventConfig unchangedEvent = MakeEvent(R"({"id": 16})");
  // Holds events 15 and 16. The other configuration lists them in reverse, so the order of events
  // must not matter.
  const LiveOpsConfig storedConfig{{MakeEvent("{}"), unchangedEvent}};
  struct Case {
    const char* changes;
    bool isEqual;
  };
  // Ids and versions are compared, those of the event as well as those of its packs. A changed
  // duration or condition with the same updated_at goes unnoticed, so the server has to change the
  // version too. A pack that only one side has also makes a difference.
  for (const auto& [changes, isEqual] :
       {Case{R"({"duration": 1, "conditions": {"levels_need": "3"}})", true},
        Case{R"({"updated_at": "2026-01-02T00:00:00Z"})", false},
        Case{R"({"level_pack": {"updated_at": "2026-01-02T00:00:00Z"}})", false},
        Case{R"({"banner_pack": {}})", false}, Case{R"({"id": 17})", false}})
    EXPECT_EQ(LiveOpsConfig::Equals(storedConfig, {{unchangedEvent, MakeEvent(changes)}}), isEqual)
        << changes;
  EXPECT_FALSE(LiveOpsConfig::Equals({}, storedConfig));
}

TEST(SeasonsConfig, UpdateReplacesOnlyPacksWithAnotherVersion) {
  LiveOpsEventConfig event = MakeEvent("{}");
  const LiveOpsEventConfig newLevelsAndSameTexts =
      MakeEvent(R"({"duration": 1, "level_pack": {"id": 8, "updated_at": "2026-01-02T00:00:00Z"},
                    "localization": {"id": 9, "updated_at": "2026-01-01T00:00:00Z"}})");
  // Goes pack by pack. The levels have another version and take the new id 8. The texts have the
  // same version, so they keep the id 3 although 9 is offered. The duration isn't copied and stays
  // 3600.
  event.Update(newLevelsAndSameTexts);
  constexpr int OldDuration = 3600, OldResources = 2, NewLevels = 8, OldTexts = 3;
  EXPECT_EQ(event.duration, OldDuration);
  using enum LiveOpsResourceType;
  EXPECT_THAT(event.GetPackIds(), ElementsAre(PackId{ResourcePack, OldResources},
                                              PackId{LevelsPack, NewLevels}, PackId{Localization, OldTexts}));
}

// --- times and links

TEST(SeasonsTime, IsStoredAsNumberWithItsDigits) {
  const LocalTime lastSecondOfYear(DateTime(2026, 12, 31, 23, 59, 59));
  // Year, month, day, hour, minute and second are written side by side, so the numbers sort like
  // the times they stand for. With 14 digits they need 64 bits.
  EXPECT_EQ(LiveOpsTimeManager::ToLiveOpsLong(lastSecondOfYear), 20261231235959);
  EXPECT_EQ(LiveOpsTimeManager::FromLiveopsLong(20261231235959), lastSecondOfYear);
}

TEST(SeasonsTime, InvalidNumberBecomesCurrentTime) {
  using namespace LiveOpsTimeManager;
  for (const std::int64_t invalidTime : {std::int64_t{0}, std::int64_t{20261301000000}, std::int64_t{-1}}) {
    EXPECT_FALSE(TryFromLiveopsLong(invalidTime));
    // The current time is read again here, hence the margin of five seconds. A caller that has to
    // notice an invalid number needs TryFromLiveopsLong.
    EXPECT_NEAR((FromLiveopsLong(invalidTime) - Now()).TotalSeconds(), 0, 5);
  }
}

TEST(SeasonsTime, VersionsAreComparedByTheirTime) {
  constexpr int NewIsLater = 1, NewIsEarlier = -1, AreEqual = 0;
  const std::string earlier = "2026-01-01T00:00:00Z", later = "2026-01-01T00:00:01Z";
  // The result describes the second argument, the new version: 1 if it is later than the first, -1
  // if it is earlier.
  EXPECT_EQ(TimeVersionCompare(earlier, later), NewIsLater);
  EXPECT_EQ(TimeVersionCompare(later, earlier), NewIsEarlier);
  EXPECT_EQ(TimeVersionCompare(later, later), AreEqual);
  // An empty version is older than any time, and two empty ones are equal.
  EXPECT_EQ(TimeVersionCompare("", earlier), NewIsLater);
  EXPECT_EQ(TimeVersionCompare(earlier, ""), NewIsEarlier);
  EXPECT_EQ(TimeVersionCompare("", ""), AreEqual);
  // A text that is neither empty nor a full time is an error, and the message names the argument
  // that is wrong.
  EXPECT_THAT([&] { TimeVersionCompare(earlier, "2026-01-01"); },
              testing::ThrowsMessage<std::invalid_argument>(testing::StartsWith("versionNew (2026-01-01)")));
}

TEST(SeasonsAnalyticsNames, CombinedPlacementsHaveNone) {
  EXPECT_THROW(GetAnalytics(LiveOpsScreenPlacement::LosePlacements), std::out_of_range);
}

TEST(SeasonsLinks, MatchTypeOrIdOfEvent) {
  const LiveOpsEventConfig themedEvent{.id = 15};
  const LiveOpsEventConfig universalEvent{.id = 15, .is_universal = true};
  const LiveOpsEventConfig startEvent{.id = 15, .start_event = true};
  struct Case {
    const char* link;
    bool matchesThemedEvent;
    bool matchesUniversalEvent;
    bool matchesStartEvent;
  };
  // A type that can be read decides alone: eventtype=2 matches the universal event although the
  // link asks for id 14 and the event has 15. The type 9 matches all but the start event. If the
  // type is missing or unreadable, the id decides, and a link with neither matches all three.
  for (const Case& testCase : {Case{"vardimontsudoku://LiveOps", true, true, true},
                               Case{"x://universal?eventtype=themed", true, false, false},
                               Case{"x://liveops?eventtype=2&eventid=14", false, true, false},
                               Case{"x://liveops?eventtype=9", true, true, false},
                               Case{"x://liveops?eventtype=odd&eventid=15", true, true, true},
                               Case{"x://liveops?eventid=14", false, false, false}}) {
    SCOPED_TRACE(testCase.link);
    const LiveOpsDeeplink link = LiveOpsDeeplink::Parse(testCase.link).value();
    EXPECT_EQ(link.Matches(themedEvent), testCase.matchesThemedEvent);
    EXPECT_EQ(link.Matches(universalEvent), testCase.matchesUniversalEvent);
    EXPECT_EQ(link.Matches(startEvent), testCase.matchesStartEvent);
  }
}

TEST(SeasonsLinks, OtherLinksAreIgnored) {
  // A web address, another host, a malformed scheme and an empty link all give an empty result.
  for (const char* otherLink : {"https://liveops", "x://croco", "a:?b://liveops", ""})
    EXPECT_FALSE(LiveOpsDeeplink::Parse(otherLink)) << otherLink;
}

TEST(SeasonsUrl, SkipsEmptyParametersAndEscapesNothing) {
  EXPECT_EQ(UrlBuilder("u").AddParameter("a", "").Url(), "u");
  // The question mark belongs to the first parameter that is written, here b, since the empty a is
  // left out. The space stays as it is, so a caller has to escape values that need it.
  EXPECT_EQ(UrlBuilder("u").AddParameter("a", "").AddParameter("b", "1 2").AddParameter("c", "3").Url(),
            "u?b=1 2&c=3");
}

// --- records

struct SeasonsRecords : testing::Test {
  // The collection writes to the store and the store to the preferences, so they have to be
  // created in this order.
  core::MemoryPreferences preferences;
  core::KeyValueDataProvider store{preferences};
  SudokuLiveOpsProgressCollection collection{store};
  const LocalTime installTime{DateTime(2026, 3, 1, 15, 30)};
};

TEST_F(SeasonsRecords, EventProgressIsStoredAsJson) {
  LiveOpsEventProgress progress = LiveOpsEventProgress::GetStartProgress(7);
  progress.State = LiveOpsEventState::Started;
  progress.NotVisitedRewards = RewardItems{{.Id = 1005, .Type = LiveOpsRewardType::Medal, .Data = 1}};
  progress.SetCustomValue("GeScreen");
  collection.SetProgress(7, progress);
  // This text is the stored format, so a changed key or type name would no longer fit progress
  // that is already saved. Records are grouped by id and then by the name of their type. The id is
  // a text inside the record, Started is the number 20, Medal is 101, and a custom value without
  // content is null.
  EXPECT_EQ(
      preferences.GetText("sudoku_liveops_progress_collection"),
      R"({"IntKeyValueCollection":{"7":{"Vardimont.LiveOps.LiveOpsEventProgress":{"EventId":"7","State":20,)"
      R"("Current":{"start_date":null,"days_since_install":0,"max_days_after_install":0,"sessions_since_install":0,)"
      R"("max_sessions_after_install":0,"levels_need":0,"after_completing_tutorial":false},"EventStage":0,)"
      R"("StartTimeLong":0,"FinishTimeLong":0,"ActualFinishTimeLong":0,"CustomValues":[{"Key":"GeScreen","Value":null}],)"
      R"("NotSyncableCustomValues":[],"NotVisitedRewards":[{"Id":1005,"Type":101,"Data":1}],)"
      R"("CompletedOnBoardingSteps":[],"Segment":0}}},"StringKeyValueCollection":{}})");
  EXPECT_EQ(collection.GetProgress<LiveOpsEventProgress>(7), progress);
}

TEST_F(SeasonsRecords, LevelProgressIsStoredAsJson) {
  collection.SetLevels(7, LiveOpsEventType::map,
                       {.Version = "v",
                        .Levels = {{.Stage = 0,
                                    .Difficulty = 2,
                                    .LevelNum = 1,
                                    .State = LiveOpsLevelState::Played,
                                    .Progress = 0.5f,
                                    .LevelId = "12"}},
                        .Rewards = {{.type = "award", .level = 1, .value = 3}}});
  // Played is stored as 2, and 0.5 has an exact binary form, so the text doesn't depend on
  // rounding. ProgressData appears as null although it was never set.
  EXPECT_EQ(
      preferences.GetText("sudoku_liveops_progress_collection"),
      R"({"IntKeyValueCollection":{"7":{"Vardimont.LiveOps.MapProgress":{"Version":"v","Levels":[)"
      R"({"Stage":0,"Difficulty":2,"LevelNum":1,"State":2,"Progress":0.5,"LevelId":"12","ProgressData":null}],)"
      R"("Rewards":[{"type":"award","level":1,"value":3}]}}},"StringKeyValueCollection":{}})");
}

TEST_F(SeasonsRecords, CommonProgressIsStoredAsJson) {
  LiveOpsSubControllerCommonProgress commonProgress(store);
  commonProgress.Initialize("6.0.0", installTime, {});
  commonProgress.AddFinishedEvent(7, LiveOpsEventState::Won, 20260315153000);
  commonProgress.CompleteTutorial(LiveOpsEventType::postcard);
  // The finish time appears as its digits, Won as 40, the postcard tutorial as 1 and the absence
  // of a current event as -1.
  EXPECT_EQ(
      preferences.GetText("LiveOps.CommonProgress"),
      R"({"InstallDateLong":20260301153000,"UpdateModuleDateLong":20260301153000,"AppVersion":"6.0.0",)"
      R"("ModuleVersion":"3.0.6","InstallModuleVersion":"3.0.6","CurrentEventId":-1,"FinishedEvents":[)"
      R"({"Id":7,"FinishedTimeLong":20260315153000,"State":40}],"FinishedTutorials":[1],"IsOldUser":false,)"
      R"("StartEventState":0})");
}

TEST_F(SeasonsRecords, CustomValuesNeedKeyAndReportChanges) {
  LiveOpsEventProgress progress;
  // Returns whether anything has changed, so setting the same key again gives false.
  EXPECT_TRUE(progress.SetCustomValue("GeScreen"));
  EXPECT_FALSE(progress.SetCustomValue("GeScreen"));
  EXPECT_THROW(progress.SetCustomValue(""), std::invalid_argument);
}

TEST_F(SeasonsRecords, AreReadAgainIfOtherCodeChangesStore) {
  SudokuLiveOpsProgressCollection otherCollection(store);
  collection.SetProgress(1, MapProgress{{"first"}});
  otherCollection.SetProgress(2, MapProgress{{"second"}});
  // The whole collection is one text in the store. If this object wrote the copy it had before the
  // second write, the record for id 2 would be lost, so it has to read the store again first.
  collection.SetProgress(3, MapProgress{{"third"}});
  EXPECT_THAT(otherCollection.GetAll<MapProgress>(),
              ElementsAre(MapProgress{{"first"}}, MapProgress{{"second"}}, MapProgress{{"third"}}));
  store.DeleteAll();
  EXPECT_TRUE(collection.GetAll<MapProgress>().empty());
}

TEST_F(SeasonsRecords, IdsMayBeNegativeOrContainQuotes) {
  // The id becomes a key in the JSON, so its quotes have to be escaped.
  collection.SetProgress("a \"text\"", MapProgress{{"text"}});
  collection.SetProgress(-7, MapProgress{{"negative"}});
  const SudokuLiveOpsProgressCollection reloadedCollection(store);
  // Numeric ids come before text ids, although the text was stored first.
  EXPECT_THAT(reloadedCollection.GetAll<MapProgress>(),
              ElementsAre(MapProgress{{"negative"}}, MapProgress{{"text"}}));
}

TEST_F(SeasonsRecords, ReadingMissingRecordDoesNotCreateIt) {
  EXPECT_FALSE(collection.GetProgress<MapProgress>(8));
  // An empty record made by the failed read could stay unnoticed in memory. This write stores the
  // whole collection and would bring it to light.
  collection.SetProgress(9, MapProgress{{"other"}});
  EXPECT_THAT(preferences.GetText("sudoku_liveops_progress_collection").value(),
              testing::Not(testing::HasSubstr(R"("8")")));
}

TEST_F(SeasonsRecords, AreSeparatedByIdAndType) {
  // With nothing to delete, the result is false and the store isn't even written to.
  EXPECT_FALSE(collection.DeleteAll<MapProgress>());
  EXPECT_TRUE(preferences.entries.empty());
  // The text 7 and the number 7 are different ids. Under the number, records of two types live
  // side by side.
  collection.SetProgress("7", MapProgress{{"text"}});
  collection.SetProgress(7, MapProgress{{"number"}});
  collection.SetProgress(7, LiveOpsPostcardLevelsProgress{{"cards"}});
  EXPECT_THAT(collection.GetAll<MapProgress>(), ElementsAre(MapProgress{{"number"}}, MapProgress{{"text"}}));
  EXPECT_FALSE(collection.DeleteProgress<LiveOpsPostcardLevelsProgress>("7"));
  EXPECT_TRUE(collection.DeleteProgress<MapProgress>(7));
  EXPECT_EQ(collection.GetProgress<MapProgress>("7")->Version, "text");
  EXPECT_TRUE(collection.DeleteAll<MapProgress>());
  EXPECT_FALSE(collection.GetProgress<MapProgress>("7"));
  EXPECT_EQ(collection.GetLevels(7, LiveOpsEventType::postcard)->Version, "cards");
}

TEST_F(SeasonsRecords, MergingLessProgressReplacesOnlySegment) {
  LiveOpsEventProgress ownProgress{.State = LiveOpsEventState::Started, .EventStage = 1, .Segment = 2};
  const LiveOpsEventProgress lessProgress{.NotVisitedRewards = RewardItems(1), .Segment = 3};
  EXPECT_FALSE(ownProgress.IsNeedToMerge(lessProgress)) << "the event has started in another segment";
  // The segment is taken over even from less progress, and this change alone makes the result
  // true. The unseen rewards of the other side are dropped.
  EXPECT_TRUE(ownProgress.Merge(lessProgress)) << "if it is merged anyway, the segment changes";
  const LiveOpsEventProgress expectedProgress{
      .State = LiveOpsEventState::Started, .EventStage = 1, .Segment = 3};
  EXPECT_EQ(ownProgress, expectedProgress);
}

TEST_F(SeasonsRecords, MergingMoreProgressKeepsOwnValuesAndLaterTimes) {
  LiveOpsEventProgress ownProgress{.State = LiveOpsEventState::Started,
                                   .EventStage = 1,
                                   .FinishTimeLong = 5,
                                   .CustomValues = {{"a", "own"}},
                                   .Segment = 3};
  const LiveOpsEventProgress moreProgress{.State = LiveOpsEventState::Won,
                                          .EventStage = 2,
                                          .StartTimeLong = 1,
                                          .FinishTimeLong = 4,
                                          .ActualFinishTimeLong = 3,
                                          .CustomValues = {{"a", "other"}, {"b"}},
                                          .NotVisitedRewards = RewardItems(2),
                                          .CompletedOnBoardingSteps = {"1"},
                                          .Segment = 3};
  // The other side is further on, with stage 2 against 1, so its state, stage and rewards win.
  // Start and finish take the later time, which is 5 and not 4 for the finish.
  // ActualFinishTimeLong stays 0 although the other side has 3. For a key on both sides, the own
  // custom value stays, and only missing keys are added.
  EXPECT_TRUE(ownProgress.Merge(moreProgress));
  constexpr int NotTransferred = 0;
  const LiveOpsEventProgress expectedProgress{.State = LiveOpsEventState::Won,
                                              .EventStage = 2,
                                              .StartTimeLong = 1,
                                              .FinishTimeLong = 5,
                                              .ActualFinishTimeLong = NotTransferred,
                                              .CustomValues = {{"a", "own"}, {"b"}},
                                              .NotVisitedRewards = RewardItems(2),
                                              .CompletedOnBoardingSteps = {"1"},
                                              .Segment = 3};
  EXPECT_EQ(ownProgress, expectedProgress);
  EXPECT_FALSE(ownProgress.Merge(moreProgress)) << "nothing changes the second time";
}

// Common progress as stored by version 1.0.0. The player has lost event 1 and won event 2.
struct SeasonsOldCommonProgress : SeasonsRecords {
  SeasonsOldCommonProgress() {
    // The record contains no version, and it is then taken for 1.0.0. Its install date, 1 April
    // 2026, is later than installTime, 1 March.
    store.SetValue("LiveOps.CommonProgress", R"({"InstallDateLong": 20260401000000, "StartEventState": 20,
        "FinishedEvents": [{"Id": 1, "State": 30}, {"Id": 2, "State": 40}]})");
  }
  static void IgnoreUpgrade(const std::string&) {}

  // Created before the constructor's body fills the store, so the old record has to be read in
  // Initialize, not here.
  LiveOpsSubControllerCommonProgress commonProgress{store};
};

TEST_F(SeasonsOldCommonProgress, IsUpgradedOnce) {
  std::vector<std::string> upgradedVersions;
  // The first start upgrades the record and saves the new version. The second finds it and must
  // not call back again.
  for (int start = 0; start < 2; ++start)
    commonProgress.Initialize("6.0.0", installTime,
                              [&](const std::string& oldVersion) { upgradedVersions.push_back(oldVersion); });
  EXPECT_THAT(upgradedVersions, ElementsAre("1.0.0"));
  // The earlier of the two dates wins, 1 March of the parameter and not 1 April of the record.
  EXPECT_EQ(commonProgress.InstallDate(), installTime);
}

TEST_F(SeasonsOldCommonProgress, KeepsStateOfEndedStartEvent) {
  commonProgress.Initialize("6.0.0", installTime, IgnoreUpgrade);
  commonProgress.AdvanceStartEventState(LiveOpsEventState::Lost);
  // Won has a higher number than Lost, 40 against 30, so taking the larger state wouldn't be
  // enough. A state that ends the event is final.
  commonProgress.AdvanceStartEventState(LiveOpsEventState::Won);
  EXPECT_EQ(commonProgress.StartEventState(), LiveOpsEventState::Lost);
}

// On this device, event 3 is current. On the other one, it has finished, and event 4 is current.
struct SeasonsProgressOfTwoDevices : SeasonsOldCommonProgress {
  SeasonsProgressOfTwoDevices() { commonProgress.Initialize("6.0.0", installTime, IgnoreUpgrade); }

  static constexpr int CurrentEvent = 3;
  const LiveOpsCommonProgress otherProgress{.InstallDateLong = 20260101000000,
                                            .CurrentEventId = 4,
                                            .FinishedEvents = {{.Id = 1, .State = LiveOpsEventState::Won},
                                                               {.Id = 2, .State = LiveOpsEventState::Lost},
                                                               {.Id = 3, .State = LiveOpsEventState::Missed}},
                                            .FinishedTutorials = {LiveOpsEventType::postcard}};
  core::MemoryPreferences otherPreferences;
  core::KeyValueDataProvider otherStore{otherPreferences};
};

TEST_F(SeasonsProgressOfTwoDevices, IsNotMergedIfOtherStoreIsEmpty) {
  EXPECT_FALSE(commonProgress.MergeProgressFromSync(otherStore, CurrentEvent));
}

TEST_F(SeasonsProgressOfTwoDevices, HasCurrentEventOfOtherDevice) {
  otherStore.SetValue("LiveOps.CommonProgress", otherProgress);
  const auto otherDevice = commonProgress.MergeProgressFromSync(otherStore, CurrentEvent).value();
  EXPECT_EQ(otherDevice.EventId, 4);
  // Event 3 is passed as current and is in the other device's list as Missed, which counts as
  // finished.
  EXPECT_TRUE(otherDevice.IsCurrentEventFinished);
}

TEST_F(SeasonsProgressOfTwoDevices, IsStoredAfterMerge) {
  otherStore.SetValue("LiveOps.CommonProgress", otherProgress);
  commonProgress.MergeProgressFromSync(otherStore, CurrentEvent);
  // A new object sees only what the merge has written to the store.
  LiveOpsSubControllerCommonProgress reloadedProgress{store};
  reloadedProgress.Initialize("6.0.0", installTime, IgnoreUpgrade);
  // For an event that ended on both devices, the better result is kept: 1 is won there and 2 here,
  // so both count as won.
  EXPECT_EQ(reloadedProgress.GetFinishedEvents(LiveOpsEventState::Won).size(), 2U)
      << "each device has won one";
  EXPECT_THAT(reloadedProgress.GetFinishedEventsIds(), ElementsAre(1, 2, 3));
  EXPECT_TRUE(reloadedProgress.IsTutorialCompleted(LiveOpsEventType::postcard));
  // The earlier install date of the two devices is kept.
  EXPECT_EQ(reloadedProgress.InstallDate(), LocalTime(DateTime(2026, 1, 1)));
}

}  // namespace
}  // namespace seasons
