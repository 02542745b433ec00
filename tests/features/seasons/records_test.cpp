// Tests the configuration, times, links and stored records of seasonal events on plain data.
#include <gmock/gmock.h>

#include "core/saves/data_provider.h"
#include "features/seasons/content/backend_api.h"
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

constexpr std::string_view ValidEvent =
    R"({"id": 15, "updated_at": "2026-01-01T00:00:00Z", "local_prefix": "p",
  "analytics_id": "a", "duration": 3600, "seasonal_type": 1, "custom_awards": {"awards": [{"external_id": 4000000000, "value": 1}]},
  "level_pack": {"id": 1, "updated_at": "2026-01-01T00:00:00Z"}, "resource_pack": {"id": 2, "updated_at": "2026-01-01T00:00:00Z"},
  "localization": {"id": 3, "updated_at": "2026-01-01T00:00:00Z"}, "unknown": []})";

LiveOpsEventConfig MakeEvent(std::string_view changes) {
  auto event = core::FromJson<LiveOpsEventConfig>(ValidEvent).value();
  EXPECT_TRUE(core::FromJsonValue(Json::Parse(changes).value(), event));
  return event;
}

TEST(SeasonsConfig, AnInvalidEventNamesItsFirstInvalidKey) {
  const std::pair<const char*, const char*> cases[]{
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
  for (const auto& [changes, key] : cases) {
    std::string error;
    EXPECT_EQ(MakeEvent(changes).IsValid(&error), *key == 0) << changes;
    EXPECT_EQ(error, key) << changes;
  }
  test::LogWatch log;
  log.Expect("Can't parse condition: Levels_Need");
  EXPECT_TRUE(MakeEvent(R"({"conditions": {"Levels_Need": "ten"}})").IsValid());
}

TEST(SeasonsConfig, AStartDateWithoutAZoneIsLocal) {
  for (const char* text : {"2026-03-04T05:06:00", "2026-03-04 05:06", "03/04/2026 05:06:00"})
    EXPECT_EQ(LiveopsEventConditionsMeta{text}.GetStartDate(), LocalTime(DateTime(2026, 3, 4, 5, 6))) << text;
  EXPECT_EQ(LiveopsEventConditionsMeta{"2026-03-04"}.GetStartDate(), LocalTime(DateTime(2026, 3, 4)));
}

TEST(SeasonsConfig, ConfigurationsAreEqualIfTheirVersionsAre) {
  const LiveOpsConfig stored{{MakeEvent("{}"), MakeEvent(R"({"id": 16})")}};
  const std::pair<const char*, bool> cases[]{
      {R"({"duration": 1, "conditions": {"levels_need": "3"}})", true},
      {R"({"updated_at": "2026-01-02T00:00:00Z"})", false},
      {R"({"level_pack": {"updated_at": "2026-01-02T00:00:00Z"}})", false},
      {R"({"banner_pack": {}})", false},
      {R"({"id": 17})", false}};
  for (const auto& [changes, isEqual] : cases)
    EXPECT_EQ(LiveOpsConfig::Equals(stored, {{stored.content[1], MakeEvent(changes)}}), isEqual) << changes;
  EXPECT_FALSE(LiveOpsConfig::Equals({}, stored));

  LiveOpsEventConfig current = stored.content[0];
  current.Update(MakeEvent(R"({"duration": 1, "level_pack": {"id": 8, "updated_at": "2026-01-02T00:00:00Z"},
                               "localization": {"id": 9, "updated_at": "2026-01-01T00:00:00Z"}})"));
  EXPECT_EQ(current.duration, 3600);
  using enum LiveOpsResourceType;
  EXPECT_THAT(current.GetPackIds(),
              ElementsAre(PackId{ResourcePack, 2}, PackId{LevelsPack, 8}, PackId{Localization, 3}));
}

TEST(SeasonsTime, ConvertsStoredTimesAndComparesVersions) {
  using namespace LiveOpsTimeManager;
  const LocalTime lastSecond(DateTime(2026, 12, 31, 23, 59, 59));
  EXPECT_EQ(ToLiveOpsLong(lastSecond), 20261231235959);
  EXPECT_EQ(FromLiveopsLong(20261231235959), lastSecond);
  for (const std::int64_t stamp : {std::int64_t{0}, std::int64_t{20261301000000}, std::int64_t{-1}}) {
    EXPECT_FALSE(TryFromLiveopsLong(stamp));
    EXPECT_NEAR((FromLiveopsLong(stamp) - Now()).TotalSeconds(), 0, 5);
  }
  const std::string early = "2026-01-01T00:00:00Z", late = "2026-01-01T00:00:01Z";
  for (const auto& [before, after, order] : {std::tuple{early, late, 1},
                                             {late, early, -1},
                                             {late, late, 0},
                                             {"", early, 1},
                                             {early, "", -1},
                                             {"", "", 0}})
    EXPECT_EQ(TimeVersionCompare(before, after), order) << before << " " << after;
  EXPECT_THAT([&] { TimeVersionCompare(early, "2026-01-01"); },
              testing::ThrowsMessage<std::invalid_argument>(testing::StartsWith("versionNew (2026-01-01)")));
  EXPECT_THROW(GetAnalytics(LiveOpsScreenPlacement::LosePlacements), std::out_of_range);
}

TEST(SeasonsLinks, MatchTheTypeOrIdOfTheEvent) {
  const LiveOpsEventConfig themed{.id = 15}, universal{.id = 15, .is_universal = true},
      start{.id = 15, .start_event = true};
  const std::pair<const char*, std::string> cases[]{{"vardimontsudoku://LiveOps", "tus"},
                                                    {"x://universal?eventtype=themed", "t--"},
                                                    {"x://liveops?eventtype=2&eventid=14", "-u-"},
                                                    {"x://liveops?eventtype=9", "tu-"},
                                                    {"x://liveops?eventtype=odd&eventid=15", "tus"},
                                                    {"x://liveops?eventid=14", "---"}};
  for (const auto& [text, matching] : cases) {
    const LiveOpsDeeplink link = LiveOpsDeeplink::Parse(text).value();
    EXPECT_EQ((std::string{link.Matches(themed) ? 't' : '-', link.Matches(universal) ? 'u' : '-',
                           link.Matches(start) ? 's' : '-'}),
              matching)
        << text;
  }
  for (const char* text : {"https://liveops", "x://croco", "a:?b://liveops", ""})
    EXPECT_FALSE(LiveOpsDeeplink::Parse(text)) << text;
}

TEST(SeasonsUrl, SkipsEmptyParametersAndEscapesNothing) {
  EXPECT_EQ(UrlBuilder("u").AddParameter("a", "").Url(), "u");
  EXPECT_EQ(UrlBuilder("u").AddParameter("a", "").AddParameter("b", "1 2").AddParameter("c", "3").Url(),
            "u?b=1 2&c=3");
}

// --- records

struct SeasonsRecords : testing::Test {
  core::MemoryPreferences preferences;
  core::KeyValueDataProvider store{preferences};
  SudokuLiveOpsProgressCollection collection{store};
  const LocalTime installed{DateTime(2026, 3, 1, 15, 30)};
};

TEST_F(SeasonsRecords, AreStoredAsJson) {
  LiveOpsEventProgress progress = LiveOpsEventProgress::GetStartProgress(7);
  progress.State = LiveOpsEventState::Started;
  progress.NotVisitedRewards = RewardItems{{1005, LiveOpsRewardType::Medal, 1}};
  EXPECT_TRUE(progress.SetCustomValue("GeScreen"));
  EXPECT_FALSE(progress.SetCustomValue("GeScreen"));
  EXPECT_THROW(progress.SetCustomValue(""), std::invalid_argument);
  collection.SetProgress(7, progress);
  collection.SetLevels(7, LiveOpsEventType::map,
                       {"v", {{0, 2, 1, LiveOpsLevelState::Played, 0.5f, "12"}}, {{"award", 1, 3}}});
  EXPECT_EQ(
      preferences.GetText("sudoku_liveops_progress_collection"),
      R"({"IntKeyValueCollection":{"7":{"Vardimont.LiveOps.LiveOpsEventProgress":{"EventId":"7","State":20,)"
      R"("Current":{"start_date":null,"days_since_install":0,"max_days_after_install":0,"sessions_since_install":0,)"
      R"("max_sessions_after_install":0,"levels_need":0,"after_completing_tutorial":false},"EventStage":0,)"
      R"("StartTimeLong":0,"FinishTimeLong":0,"ActualFinishTimeLong":0,"CustomValues":[{"Key":"GeScreen","Value":null}],)"
      R"("NotSyncableCustomValues":[],"NotVisitedRewards":[{"Id":1005,"Type":101,"Data":1}],)"
      R"("CompletedOnBoardingSteps":[],"Segment":0},"Vardimont.LiveOps.MapProgress":{"Version":"v","Levels":[)"
      R"({"Stage":0,"Difficulty":2,"LevelNum":1,"State":2,"Progress":0.5,"LevelId":"12","ProgressData":null}],)"
      R"("Rewards":[{"type":"award","level":1,"value":3}]}}},"StringKeyValueCollection":{}})");
  EXPECT_EQ(collection.GetProgress<LiveOpsEventProgress>(7), progress);

  LiveOpsSubControllerCommonProgress common(store);
  common.Initialize("6.0.0", installed, {});
  common.AddFinishedEvent(7, LiveOpsEventState::Won, 20260315153000);
  common.CompleteTutorial(LiveOpsEventType::postcard);
  EXPECT_EQ(
      preferences.GetText("LiveOps.CommonProgress"),
      R"({"InstallDateLong":20260301153000,"UpdateModuleDateLong":20260301153000,"AppVersion":"6.0.0",)"
      R"("ModuleVersion":"3.0.6","InstallModuleVersion":"3.0.6","CurrentEventId":-1,"FinishedEvents":[)"
      R"({"Id":7,"FinishedTimeLong":20260315153000,"State":40}],"FinishedTutorials":[1],"IsOldUser":false,)"
      R"("StartEventState":0})");
}

TEST_F(SeasonsRecords, AreReadAgainIfOtherCodeChangesTheStore) {
  SudokuLiveOpsProgressCollection otherCollection(store);
  collection.SetProgress(-7, MapProgress{{"first"}});
  EXPECT_FALSE(collection.GetProgress<MapProgress>(8));
  otherCollection.SetProgress("a \"text\"", MapProgress{{"second"}});
  collection.SetProgress(9, MapProgress{{"third"}});
  EXPECT_THAT(otherCollection.GetAll<MapProgress>(),
              ElementsAre(MapProgress{{"first"}}, MapProgress{{"third"}}, MapProgress{{"second"}}));
  EXPECT_THAT(preferences.GetText("sudoku_liveops_progress_collection").value(),
              testing::Not(testing::HasSubstr(R"("8")")));
  store.DeleteAll();
  EXPECT_TRUE(collection.GetAll<MapProgress>().empty());
}

TEST_F(SeasonsRecords, AreSeparatedByIdAndType) {
  EXPECT_FALSE(collection.DeleteAll<MapProgress>());
  EXPECT_TRUE(preferences.entries.empty());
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

TEST_F(SeasonsRecords, MergingKeepsTheFurthestProgress) {
  LiveOpsEventProgress ours{.State = LiveOpsEventState::Started,
                            .EventStage = 1,
                            .FinishTimeLong = 5,
                            .CustomValues = {{"a", "ours"}},
                            .Segment = 2};
  const LiveOpsEventProgress behind{.NotVisitedRewards = RewardItems(1), .Segment = 3};
  EXPECT_FALSE(ours.IsNeedToMerge(behind));
  EXPECT_TRUE(ours.Merge(behind)) << "the segment, at least";
  EXPECT_FALSE(ours.NotVisitedRewards);
  const LiveOpsEventProgress ahead{.State = LiveOpsEventState::Won,
                                   .EventStage = 2,
                                   .StartTimeLong = 1,
                                   .FinishTimeLong = 4,
                                   .ActualFinishTimeLong = 3,
                                   .CustomValues = {{"a", "theirs"}, {"b"}},
                                   .NotVisitedRewards = RewardItems(2),
                                   .CompletedOnBoardingSteps = {"1"},
                                   .Segment = 3};
  EXPECT_TRUE(ours.Merge(ahead));
  LiveOpsEventProgress expected = ahead;
  expected.FinishTimeLong = 5;
  expected.ActualFinishTimeLong = 0;
  expected.CustomValues[0].Value = "ours";
  EXPECT_EQ(ours, expected);
  EXPECT_FALSE(ours.Merge(ahead));
}

TEST_F(SeasonsRecords, CommonProgressIsUpgradedAndMerged) {
  store.SetValue("LiveOps.CommonProgress", R"({"InstallDateLong": 20260401000000, "StartEventState": 20,
      "FinishedEvents": [{"Id": 1, "State": 30}, {"Id": 2, "State": 40}]})");
  LiveOpsSubControllerCommonProgress common(store);
  std::vector<std::string> upgrades;
  for (int start = 0; start < 2; ++start)
    common.Initialize("6.0.0", installed, [&](const std::string& from) { upgrades.push_back(from); });
  EXPECT_THAT(upgrades, ElementsAre("1.0.0"));
  EXPECT_EQ(common.InstallDate(), installed);
  for (const auto state : {LiveOpsEventState::Lost, LiveOpsEventState::Won})
    common.AdvanceStartEventState(state);
  EXPECT_EQ(common.StartEventState(), LiveOpsEventState::Lost);

  core::MemoryPreferences otherPreferences;
  core::KeyValueDataProvider otherStore(otherPreferences);
  EXPECT_FALSE(common.MergeProgressFromSync(otherStore, 3));
  otherStore.SetValue("LiveOps.CommonProgress",
                      R"({"InstallDateLong": 20260101000000, "CurrentEventId": 4, "FinishedTutorials": [1],
      "FinishedEvents": [{"Id": 1, "State": 40}, {"Id": 2, "State": 30}, {"Id": 3, "State": 50}]})");
  const auto merged = common.MergeProgressFromSync(otherStore, 3).value();
  EXPECT_EQ(merged.EventIdFromSync, 4);
  EXPECT_TRUE(merged.MustFinishCurrent);
  common.Initialize("6.0.0", installed, {});
  EXPECT_EQ(common.GetFinishedEvents(LiveOpsEventState::Won).size(), 2U);
  EXPECT_THAT(common.GetFinishedEventsIds(), ElementsAre(1, 2, 3));
  EXPECT_TRUE(common.IsTutorialCompleted(LiveOpsEventType::postcard));
  EXPECT_EQ(common.InstallDate(), LocalTime(DateTime(2026, 1, 1)));
}

}  // namespace
}  // namespace seasons
