// Tests the parts of live events that don't need a running game, such as stored records and the selection of
// packages.
#include <gmock/gmock.h>

#include "core/saves/preferences.h"
#include "features/events/content/package_selection.h"
#include "features/events/host/croco_quest_cache.h"
#include "features/events/host/game_adapters.h"
#include "features/events/wire/cdn_response.h"
#include "features/events/wire/package_registry.h"
#include "servers/events/events_service.h"
#include "servers/frame/servers.h"
#include "tests/features/events/sample_events.h"
#include "tests/serialization/stored_form.h"

namespace events {
namespace {

using enum EventPackageType;
using serialization::Hex;
using serialization::ReadSchemaOf;

// Returns the values of the fields. They follow the header, the schema and the class id of the record.
base::Bytes ReadFieldValues(const base::Bytes& container) {
  constexpr std::size_t ClassIdSize = 1;
  const auto values = std::span(container).subspan(serialization::ContainerHeaderSize +
                                                   serialization::ReadSchemaLength(container) + ClassIdSize);
  return {values.begin(), values.end()};
}

TEST(EventRecords, KeepTheirSchemas) {
  EXPECT_EQ(ReadSchemaOf(MasterConfig{}),
            "#1 bool array<#2> array<text>; "
            "#2 #3 array<#4> array<#5> array<byte>; "
            "#3 uint uint uint text uint map<uint,uint>; "
            "#4 uint uint uint uint text; "
            "#5 uint uint");
  EXPECT_EQ(ReadSchemaOf(PackagesCachingControllerData{}), "#1 list<#2> list<#2>; #2 uint uint uint");
}

TEST(EventRecords, CrocoSaveDataKeepsItsStoredFormat) {
  constexpr int PayloadType = 36, SchemaLength = 34;
  serialization::ExpectContainerFormat<CrocoSaveData>(
      PayloadType, SchemaLength,
      "#1 int #2 bool; #2 #3 int; #3 uint uint text uint text int uint float bool");
}

TEST(EventRecords, CdnResponseKeepsItsFormat) {
  const std::string header = "01 02 00 01 00 13 00 00 00 0E 00 21 00 00 00 08 00 00 00 ";
  const std::string schema = "01 03 01 C8 02 02 03 D1 D0 02 01 01 D1 D0 ";
  const std::string classId = "01 ", success = "01 ", oneAddress = "01 00 01 00 61 ", noErrors = "00 00";
  const CdnResponse response{.Success = true, .Content = CdnContent{.Api = {"a"}}};
  EXPECT_EQ(serialization::Serialize(response),
            Hex(header + schema + classId + success + oneAddress + noErrors));
}

TEST(EventRecords, MasterConfigKeepsItsFormat) {
  const MasterConfigEventMeta meta{.EventType = 105,
                                   .EventId = 7,
                                   .UpdatedAtUnix = 1,
                                   .AnalyticsId = "a",
                                   .DurationSec = 60,
                                   .StartConditions = {{StartConditionId::Levels, 2}}};
  const MasterConfigEventPackage package{
      .PackageType = Levels, .PackageId = 9, .UpdatedAtUnix = 1, .SizeBytes = 5, .Url = "u"};
  const MasterConfig config{true, {{meta, {package}}}};
  const base::Bytes container = serialization::Serialize(config).value();

  const std::string success = "01 ", oneEvent = "01 00 ", onePackage = "01 00 ";
  const std::string metaValues =
      "69 00 00 00 07 00 00 00 01 00 00 00 01 00 61 3C 00 00 00 01 00 03 00 00 00 02 00 00 00 ";
  const std::string packageValues = "04 00 00 00 09 00 00 00 01 00 00 00 05 00 00 00 01 00 75 ";
  const std::string noAwards = "00 00 ", noSpecificData = "00 00 ", noErrors = "00 00";
  EXPECT_EQ(ReadFieldValues(container), Hex(success + oneEvent + metaValues + onePackage + packageValues +
                                            noAwards + noSpecificData + noErrors));
  EXPECT_TRUE(IsEquals(serialization::TryDeserialize<MasterConfig>(container).value(), config));
}

TEST(EventRecords, ConfigurationsWithReorderedEventsAreEqual) {
  const MasterConfigEvent duel{MasterConfigEventMeta{105, 1}, {{Banner, 1}, {Levels, 2}}};
  const MasterConfigEvent trail{MasterConfigEventMeta{106, 2}};
  const auto areEqual = [](std::vector<MasterConfigEvent> first, std::vector<MasterConfigEvent> second) {
    return IsEquals(MasterConfig{true, first}, MasterConfig{false, second});
  };
  EXPECT_TRUE(areEqual({duel, trail}, {trail, duel}));
  EXPECT_FALSE(areEqual({duel}, {duel, trail}));

  MasterConfigEvent withOtherUrl = duel;
  withOtherUrl.Packages[0].Url = "elsewhere";
  EXPECT_FALSE(areEqual({duel}, {withOtherUrl}));
}

TEST(EventRecords, InvalidConfigurationsAlwaysCountAsChanged) {
  const auto isUnchanged = [](const MasterConfigEvent& event) {
    const MasterConfig config{.Success = true, .Content = {event}};
    return IsEquals(config, config);
  };
  const MasterConfigEventMeta meta{.EventType = 105, .EventId = 1};
  const MasterConfigEvent withDuplicatePackageIds{.Meta = meta, .Packages = {{Banner, 1}, {Levels, 1}}};
  const MasterConfigEvent withoutMeta;
  EXPECT_FALSE(isUnchanged(withDuplicatePackageIds));
  EXPECT_FALSE(isUnchanged(withoutMeta));
}

TEST(PackageSelection, KeepsUsingDownloadedVersionsUntilTheUpdateIsReady) {
  // Each package is written as a two-digit number: its id, followed by its version. 0 means that there is no
  // package.
  struct Case {
    std::uint32_t current, update, configured, onDevice;
    std::uint32_t newCurrent, newUpdate;
    std::vector<std::uint32_t> removed;
  };
  const Case cases[]{
      {0, 0, 11, 0, 11, 0, {}},       {11, 0, 11, 11, 11, 0, {}},    {11, 12, 11, 11, 11, 0, {12}},
      {11, 12, 11, 12, 12, 11, {}},   {11, 22, 11, 22, 11, 0, {22}}, {11, 0, 12, 11, 11, 12, {}},
      {11, 12, 12, 11, 11, 12, {}},   {11, 12, 12, 12, 12, 0, {11}}, {11, 12, 13, 12, 12, 13, {11}},
      {11, 12, 13, 11, 11, 13, {12}}, {11, 0, 21, 11, 21, 0, {11}},  {11, 0, 12, 0, 12, 0, {11}},
      {11, 11, 11, 11, 11, 0, {}}};
  const auto makePackages = [](std::vector<std::uint32_t> numbers) {
    std::vector<MasterConfigEventPackage> packages;
    for (const std::uint32_t number : numbers)
      if (number != 0)
        packages.push_back({.PackageType = Banner, .PackageId = number / 10, .UpdatedAtUnix = number % 10});
    return packages;
  };
  for (const Case& row : cases) {
    SCOPED_TRACE(&row - cases);
    const EventPackages stored{makePackages({row.current}), makePackages({row.update})};
    const auto isDownloaded = [&](const MasterConfigEventPackage& package) {
      return makePackages({row.onDevice}) == std::vector{package};
    };
    const PackageSelection selection = SelectPackages(stored, makePackages({row.configured}), isDownloaded);
    EXPECT_EQ(selection.Packages.Current, makePackages({row.newCurrent}));
    EXPECT_EQ(selection.Packages.Update, makePackages({row.newUpdate}));
    EXPECT_EQ(selection.ToRemove, makePackages(row.removed));
  }
}

TEST(Onboarding, RecordsEachStepOnceAndInOrder) {
  std::vector<std::uint32_t> storedSteps;
  CommonEventOnboardingController onboarding({}, 0,
                                             [&](std::uint32_t steps) { storedSteps.push_back(steps); });
  onboarding.OpenEventScreen();
  onboarding.BannerClick();
  onboarding.OpenEventScreen();
  onboarding.OpenTutorial();
  for (const int slide : {0, 1, 0}) onboarding.ChangeTutorialSlide(slide);
  onboarding.LevelStarted();
  onboarding.OpenEventScreen();
  onboarding.LevelFinished();
  onboarding.LevelStarted();
  onboarding.OpenEventScreen();
  // The stored number contains the step in its lower half, and the furthest tutorial slide in its upper half.
  constexpr std::uint32_t BannerTapped = 1, ScreenOpened = 2, TutorialOpened = 3, LevelStarted = 4,
                          LevelWon = 5, ReturnedToScreen = 6;
  constexpr std::uint32_t FirstSlide = 0x10000, SecondSlide = 0x20000;
  EXPECT_THAT(storedSteps,
              testing::ElementsAre(BannerTapped, ScreenOpened, TutorialOpened, FirstSlide + TutorialOpened,
                                   SecondSlide + TutorialOpened, SecondSlide + LevelStarted,
                                   SecondSlide + LevelWon, SecondSlide + ReturnedToScreen));
}

TEST(EventsHost, RemappingDifficultiesSkipsFastAndGiant) {
  EXPECT_EQ(RemapEventDifficulty(3), base::LevelDifficulty::Expert);
  EXPECT_EQ(RemapEventDifficulty(4), base::LevelDifficulty::Evil);
  EXPECT_EQ(RemapEventDifficulty(99), base::LevelDifficulty::Legend);
}

class CrocoQuestCache : public testing::Test {
 protected:
  CrocoQuestCacheController Reopen() { return {_folder.path / "croco.dat", _oldPreferences}; }

  core::TemporaryFolder _folder;
  core::MemoryPreferences _preferences;
  core::KeyValueDataProvider _oldPreferences{_preferences};
};

TEST_F(CrocoQuestCache, ImportsOldPreferencesOnce) {
  _oldPreferences.SetValue("croco_quest_onboarding_popup_showed", 1);
  _oldPreferences.SetValue("croco_quest_cached_fail_event",
                           R"({"EventsLevelInfo":{"EventId":7,"LevelId":"3"},"Time1S":41})");
  EXPECT_FALSE(Reopen().NeedToShowOnBoardingPopup());
  const auto lostLevel = Reopen().CachedFail().value();
  EXPECT_EQ(lostLevel.Info.LevelId, "3");
  EXPECT_EQ(lostLevel.SecondsPlayed, 41);
  Reopen().ClearCachedFail();
  EXPECT_FALSE(Reopen().CachedFail());
}

TEST_F(CrocoQuestCache, StoresALostLevel) {
  CrocoQuestCacheController::Fail lostLevel{.SecondsPlayed = 41};
  lostLevel.Info.EventId = 7;
  lostLevel.Info.Limited = true;
  Reopen().CacheFail(lostLevel);

  const auto storedLevel = Reopen().CachedFail().value();
  EXPECT_EQ(storedLevel.SecondsPlayed, 41);
  EXPECT_EQ(storedLevel.Info.EventId, 7u);
  EXPECT_TRUE(storedLevel.Info.Limited);
}

TEST(EventsService, ListsUpcomingRoundsAndPastRoundsThePlayerKnows) {
  const core::TemporaryFolder folder;
  base::WriteFileSafely(folder.path / "banner.pack", "12345");
  const servers::ServedFiles files(folder.path);
  const core::Json serviceSettings = *core::Json::Parse(R"({"events": {"duel": {"wins": 2}}})");
  const auto getContent = [](auto&&...) { return servers::EventContent{{{Banner, "banner.pack"}}}; };
  const servers::EventKind kinds[]{{"duel", 201, {sample::WeeklyRounds, getContent}},
                                   {"other", 202, {sample::WeeklyRounds, getContent}}};
  const auto listEvents = [&](double day, const char* player) {
    return ListEvents({.now = base::DateTime(2026, 3, 9).AddDays(day),
                       .serviceSettings = serviceSettings,
                       .files = files,
                       .stateFolder = folder.path / player},
                      kinds)
        .Content;
  };
  const MasterConfigEvent firstRound = listEvents(1, "old player").at(0);
  constexpr std::uint32_t StartTime = 1'773'014'400;  // Monday, 9 March 2026, 00:00 UTC
  EXPECT_EQ(firstRound.Meta->StartConditions,
            (std::map<std::uint32_t, std::uint32_t>{{StartConditionId::DateUtc, StartTime},
                                                    {StartConditionId::Levels, 2}}));
  EXPECT_EQ(firstRound.Packages.at(0).SizeBytes, 5u);
  EXPECT_TRUE(listEvents(4, "new player").empty()) << "the first round has ended";
  EXPECT_TRUE(IsEquals(listEvents(6, "old player").at(0), firstRound));
  const auto bothRounds = listEvents(6.8, "old player");
  ASSERT_EQ(bothRounds.size(), 2u);
  EXPECT_NE(bothRounds[1].Packages.at(0).PackageId, firstRound.Packages.at(0).PackageId);
  EXPECT_EQ(listEvents(7, "old player").size(), 1u);

  listEvents(12, "old player");
  for (const double wrongDay : {-3000, 300}) listEvents(wrongDay, "old player");
  EXPECT_EQ(listEvents(13, "old player").size(), 1u) << "a wrong clock doesn't remove the known round";
}

TEST(EventsService, RejectsRequestsWithoutAPlayerId) {
  const core::TemporaryFolder folder;
  const servers::Servers servers({"https://a.example", folder.path, folder.path, {}});
  const auto requestFile = [&](const char* path) {
    return servers.Serve({engine::Method::Get, path}, base::DateTime(2026, 3, 9));
  };
  constexpr int BadRequest = 400;
  EXPECT_EQ(requestFile("/events/api/v2/event_core").status, BadRequest);
  const auto cdnResponse =
      serialization::TryDeserialize<CdnResponse>(requestFile("/events/api/v2/coord").body);
  EXPECT_FALSE(cdnResponse->Content->Api.empty()) << "the list of CDNs is the same for all players";
}

}  // namespace
}  // namespace events
