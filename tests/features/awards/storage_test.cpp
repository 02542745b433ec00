// Tests that awards survive killed games, lost files, failing servers and updates from older versions.
#include "base/runtime.h"
#include "core/saves/db_provider.h"
#include "core/services/project_context.h"
#include "engine/draw/bitmap.h"
#include "engine/engine.h"
#include "features/awards/awards_analytics.h"
#include "features/awards/old_data/awards_migrator.h"
#include "features/awards/old_data/sudoku_fix_medals_controller.h"
#include "features/awards/rules/awards_data_manager.h"
#include "features/awards/screens/picture_decoding.h"
#include "features/awards/sync/awards_backend_controller.h"
#include "features/awards/sync/awards_meta_manager.h"
#include "tests/features/awards/collector.h"
#include "tests/support/scenario.h"
#include "ui/texts/localization_controller.h"

namespace awards {
namespace {

using base::DateTime;
using core::ProjectContext;
using test::Awards;
using test::GetMedalId;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;
using testing::SizeIs;

constexpr std::string_view CataloguePath = "/awards/api/v1/awards";
constexpr std::string_view ProfilePath = "/profile/api/v1/awards";

class AwardStorage : public test::ScenarioTest {
 protected:
  AwardStorage() { setup.features = {{"awards"}}; }

  static AwardsDataModel& Data() { return Awards().DataManager().Data; }
  static core::IDataProvider& Store() { return ProjectContext::Get<core::IDataProvider>(); }
  static base::Path GetFilePath(const char* name) { return Awards().DataManager().CachePath() / name; }

  // Asks the server for the player's awards. Returns their ids and when they were obtained.
  std::multimap<std::uint32_t, std::uint64_t> GetServerAwards() {
    std::optional<UserAwardsResponseModel> response;
    Awards().AwardsBackend().Profile.Fetch<UserAwardsResponseModel>(
        0, [&](const auto& serverAwards) { response = serverAwards; }, {}, {});
    WaitUntil("the profile answers", [&] { return response.has_value(); });
    std::multimap<std::uint32_t, std::uint64_t> serverAwards;
    for (const auto& award : response->Awards) serverAwards.emplace(award.Id, award.ObtainedAt);
    return serverAwards;
  }
  std::vector<engine::SentRequest> TakeRequests(std::string_view path) {
    auto requests = Engine().GetWeb().TakeSentRequests();
    std::erase_if(requests, [&](const auto& request) { return !request.address.ends_with(path); });
    return requests;
  }
  std::vector<std::string> TakeErrorReports() {
    std::vector<std::string> reports;
    for (const core::Json& event : TakeEvents("game_handled_exception"))
      if (event.Find("module")->AsText() == "awards") {
        const core::Json* message = event.Find("message");
        reports.push_back(*event.Find("source")->AsText() + " " +
                          *(message ? message : event.Find("reason"))->AsText());
      }
    return reports;
  }
  // Makes the next start look like an update from an older version of the game, whose data `storeOldData`
  // writes.
  void PrepareOldVersion(const std::function<void()>& storeOldData) {
    Start();
    base::DeleteFile(GetFilePath("ModuleData"));
    storeOldData();
    Quit();
  }
};

TEST_F(AwardStorage, AwardsEarnedOfflineAreUploadedOnceWithTheirDate) {
  setup.options = "--offline --zone +05:30";
  Start();
  const std::uint64_t earnedTime = UnixTimeNow();
  Awards().ClaimAward({GetMedalId(0), AwardType::Event, true});
  test::SetCupProgress(2026, 2, 28);
  test::SetCupProgress(2026, 3, 4);
  Kill();
  Later(3 * test::Day);
  setup.options = "";
  Start();
  EXPECT_THAT(TakeRequests(ProfilePath), SizeIs(2));
  KillAndStart();
  EXPECT_THAT(TakeRequests(ProfilePath), SizeIs(1)) << "nothing is posted again";
  EXPECT_THAT(GetServerAwards(), ElementsAre(Pair(202602, earnedTime), Pair(GetMedalId(0), earnedTime)));
}

TEST_F(AwardStorage, LostAwardsAreRestoredFromTheServerWithTheirDates) {
  Start();
  test::GrantMedal(0, DateTime(2025, 5, 1));
  test::SetCupProgress(2026, 2, 28);
  Wait(1);
  const auto previousAwards = GetServerAwards();
  KillAndStart(test::Day);
  KillAndStart(test::Day);
  ASSERT_EQ(TakeRequests(ProfilePath).at(0).status, 304);
  const base::Path folder = Awards().DataManager().CachePath();
  Quit();
  std::filesystem::remove_all(folder);

  Start();
  EXPECT_EQ(Awards().GetEventsAwards().at(0).ReceivedTimestamp, ToUnixTime(DateTime(2025, 5, 1)));
  EXPECT_TRUE(Awards().GetChallengesAwards().at(0).IsFull());
  EXPECT_EQ(Awards().GetTotalUnwatched(), 0);
  EXPECT_TRUE(Data().ChallengeModels[0].IsSyncRequired);
  KillAndStart();
  EXPECT_FALSE(Data().ChallengeModels[0].IsSyncRequired) << "the cup was posted back";
  EXPECT_EQ(GetServerAwards(), previousAwards);
}

TEST_F(AwardStorage, ServerErrorsNeitherLoseNorDuplicateAwards) {
  int number = 0;
  for (const std::string failure : {"500", "hang", "cut", "garbage", "slow"}) {
    SCOPED_TRACE(failure);
    // Each unreadable response logs an error: the catalogue, the profile and the two posted medals.
    for (int response = 0; failure == "garbage" && response < 4; ++response) ExpectError("VardSerializer");
    Launch();
    Do("fail all " + failure);
    WaitForScreen("start");
    test::GrantMedal(number++, Now());
    test::GrantMedal(number++, Now());
    Wait(2);
    KillAndStart();
    EXPECT_THAT(GetServerAwards(), SizeIs(number));
    EXPECT_THAT(Awards().GetEventsAwards(), SizeIs(number));
    Kill();
  }
}

TEST_F(AwardStorage, AwardsAreUploadedOneByOneAndAFailureDoesNotBlockOthers) {
  Start();
  TakeRequests("");
  Do("fail profile hang");
  for (int number = 0; number < 3; ++number) test::GrantMedal(number, Now());
  Wait(1);
  EXPECT_THAT(TakeRequests(ProfilePath), SizeIs(1));
  Do("fail profile 400");
  WaitUntil("the second is sent", [&] {
    return std::ranges::any_of(TakeRequests(ProfilePath), [](const auto& post) {
      return serialization::TryDeserialize<UserClaimedAwardsModel>(post.body)->Awards.at(0).Id ==
             GetMedalId(1);
    });
  });
  Do("fail profile none");
  Wait(1);
  EXPECT_TRUE(Data().EventModels[0].IsSyncRequired);
  EXPECT_FALSE(Data().EventModels[2].IsSyncRequired);
}

TEST_F(AwardStorage, ADamagedFileIsRenamedAndItsAwardsAreRequestedAgain) {
  Start();
  test::GrantMedal(0, Now());
  Wait(1);
  const base::Path file = GetFilePath("ModuleData");
  Quit();
  base::WriteFileSafely(file, "not a record");
  ExpectError("ModuleData");
  ExpectError("VardSerializer");
  Launch();
  Do("fail profile slow");
  WaitForScreen("start");
  EXPECT_EQ(base::ReadText(file.string() + ".broken"), "not a record");
  EXPECT_THAT(TakeErrorReports(), ElementsAre("ModuleData parse_error"));

  base::DeleteFile(file);
  base::MakeFolder(file / "in the way");
  WaitUntil("the medal is back", [] { return !Data().EventModels.empty(); });
  EXPECT_THAT(TakeErrorReports(), ElementsAre("ModuleData write_exception"));
  EXPECT_EQ(Awards().DataManager().GetUserAwardsRequestTimestamp(), 0);
}

TEST_F(AwardStorage, TheCatalogueIsRequestedWithItsEtagAndForEachLanguage) {
  Start();
  EXPECT_FALSE(TakeRequests(CataloguePath).at(0).headers.contains("If-None-Match"));
  Quit();
  Start();
  EXPECT_EQ(TakeRequests(CataloguePath).at(0).status, 304);

  std::vector<bool> results;
  const auto updateSubscription =
      Awards().OnCatalogUpdated.Subscribe([&](bool isSuccess) { results.push_back(isSuccess); });
  auto& localization = ProjectContext::Get<ui::LocalizationController>();
  localization.SetLanguage("fr");
  localization.SetLanguage("de");
  Awards().MetaManager().UpdateAwardsCatalog();
  Wait(1);
  EXPECT_THAT(results, ElementsAre(false, true, true));
  EXPECT_EQ(Awards().MetaManager().ProvideMeta(202602)->Localization.at("title"), "Zwei Schwäne");

  Do("fail awards 503");
  Awards().MetaManager().UpdateAwardsCatalog();
  Wait(2);
  Do("fail awards none");
  TakeRequests("");
  Awards().MetaManager().UpdateAwardsCatalog();
  EXPECT_THAT(TakeRequests(CataloguePath), IsEmpty());
  EXPECT_EQ(Awards().AwardsBackend().AwardsService.ErrorCode, 503);
  EXPECT_TRUE(Awards().IsCatalogDownloaded());
}

TEST_F(AwardStorage, TheEtagIsOnlyStoredTogetherWithItsFile) {
  Start();
  const base::Path file = GetFilePath("Catalog");
  Quit();
  base::DeleteFile(file);
  base::MakeFolder(file / "in the way");
  Start();
  EXPECT_TRUE(Awards().IsCatalogDownloaded());
  EXPECT_EQ(Awards().DataManager().GetCatalogEtag(), "");
}

TEST_F(AwardStorage, MissingCatalogueEntriesAreRequested) {
  Start();
  Later(400 * test::Day);
  std::vector<std::uint32_t> ids;
  int failures = 0;
  const auto requestMetas = [&] {
    return Awards().MetaManager().ProvideMetas(
        {202704, 9, 201501},
        [&](const auto& entries) {
          for (const auto& entry : entries) ids.push_back(entry.Meta.AwardId);
        },
        [&] { ++failures; });
  };
  const auto firstRequest = requestMetas();
  Wait(1);
  EXPECT_THAT(ids, ElementsAre(202704, 201501));
  Do("network off");
  const auto secondRequest = requestMetas();
  EXPECT_EQ(failures, 1);

  std::set<std::uint32_t> allIds;
  for (const auto& entry : Awards().MetaManager().AwardsCatalog()->Content)
    EXPECT_TRUE(allIds.insert(entry.Meta.AwardId).second) << entry.Meta.AwardId << " is listed twice";
}

TEST_F(AwardStorage, PicturesAreCachedAndShared) {
  Start();
  Awards().CacheSprite(202603, AwardResourceType::Fullscreen);
  Wait(1);
  Do("network off");
  std::vector<engine::SharedPicture> pictures;
  int failures = 0;
  for (const auto& [id, type] : {std::pair{202603u, 1}, {202503u, 1}, {202603u, 0}, {9u, 0}, {202603u, 2}})
    const auto request = Awards().ProvideSprite(
        id, static_cast<AwardResourceType>(type), [&](auto picture) { pictures.push_back(picture); },
        [&] { ++failures; });
  ASSERT_THAT(pictures, SizeIs(2));
  EXPECT_EQ(pictures[0], pictures[1]);
  EXPECT_EQ(failures, 2);

  const base::Bytes png = engine::EncodePng({2, 1, base::Bytes(8, 255)});
  EXPECT_EQ(ToSprite(Engine().GetRenderer(), png, false, 50)->NativeSize(), (base::Vec2{4, 2}));
  EXPECT_FALSE(ToSprite(Engine().GetRenderer(), png, true, 50));
}

TEST_F(AwardStorage, SeveralAwardsAreClaimedAndTransferredTogether) {
  Start();
  Awards().ClaimAward({GetMedalId(0), AwardType::Event, false, 5, true});
  EXPECT_TRUE(Awards().ClaimAwards({{GetMedalId(1), AwardType::Event, false, 6, true}}, true));
  EXPECT_FALSE(Awards().ClaimAwards({{GetMedalId(1), AwardType::Event}}, true));
  EXPECT_EQ(Awards().GetTotalUnwatched(), 1);
  test::SetCupProgress(2026, 3, 4);
  const base::Bytes syncData = Awards().GetSyncData().value();
  EXPECT_EQ(serialization::TryDeserialize<AwardsSyncData>(syncData),
            (AwardsSyncData{{}, {{GetMedalId(0), 5}, {GetMedalId(1), 6}}}));
  Awards().Clear();
  KillAndStart();
  EXPECT_THAT(Data().EventModels, IsEmpty());

  EXPECT_TRUE(Awards().SetSyncData(syncData));
  EXPECT_TRUE(Awards().SetSyncData(*serialization::Serialize(AwardsSyncData{{{202601, 7}}, {}})));
  Wait(1);
  EXPECT_THAT(GetServerAwards(),
              ElementsAre(Pair(202601, testing::_), Pair(GetMedalId(0), 5), Pair(GetMedalId(1), 6)));
  ExpectError("VardSerializer");
  EXPECT_FALSE(Awards().SetSyncData(base::AsBytes("no record")));
  EXPECT_THAT(TakeErrorReports(), ElementsAre("SetSyncData parse_error"));
}

TEST_F(AwardStorage, AwardsOfAnOlderVersionAreMigratedOnceTheirIdsAreKnown) {
  PrepareOldVersion([] {
    Store().SetValue("AwardsManager.Data", R"({"VersionStr":"1.5","Options":1,"MedalsChallenges":[
      {"RequiredValue":31,"CurrentValue":31,"Month":3,"Year":2021,"id":"x","award_type":1,"state":4,
       "received_timestamp":20230115093000,"is_watched":true},
      {"RequiredValue":30,"CurrentValue":30,"Month":4,"Year":2021,"award_type":1,"state":4,"received_timestamp":1600000000},
      {"RequiredValue":31,"CurrentValue":2,"Month":5,"Year":2021,"award_type":1,"state":2}],
      "MedalsEvents":[{"id":"rio","award_type":2,"state":4}]})");
  });
  setup.options = "--offline";
  Start();
  EXPECT_FALSE(Awards().DataActualized());
  EXPECT_FALSE(Awards().SetSyncData(*Awards().GetSyncData()));
  Quit();
  setup.options = "";
  ExpectError("Can't create DateTime");
  Start();
  Wait(1);
  const auto requestedIds =
      serialization::TryDeserialize<AwardsMigrationRequestModel>(TakeRequests("/migrate").at(0).body);
  EXPECT_THAT(requestedIds->LegacyAwardIds, ElementsAre("0321", "0421", "rio"));
  EXPECT_THAT(TakeErrorReports(), ElementsAre("Awards.MigrateTo200 missing_awards"));
  EXPECT_TRUE(Awards().DataActualized());
  EXPECT_EQ(Awards().GetOptions(), ActiveOptions::Challenges);
  EXPECT_THAT(GetServerAwards(), ElementsAre(Pair(202103, ToUnixTime(DateTime(2023, 1, 15, 9, 30, 0))),
                                             Pair(202104, testing::Gt(UnixTimeNow() - 60))));

  Awards().Migrator().MigrateSyncEventAwardsData({{"0520", 20200601000000}, {"rio", 1}, {"", 1}});
  Wait(1);
  EXPECT_EQ(Data().EventModels.at(0).ReceivedTimestamp, ToUnixTime(DateTime(2020, 6, 1)));
  EXPECT_THAT(*GetLegacyAwards(Store()), SizeIs(2));
  SetLegacyAwards(Store(), {});
  EXPECT_THAT(*GetLegacyAwards(Store()), IsEmpty());

  EXPECT_TRUE(Awards().Migrator().ChallengeAwardProgressChangedForCustomChallengeAwards(2021, 2, 31));
  EXPECT_FALSE(Awards().Migrator().ChallengeAwardProgressChangedForCustomChallengeAwards(2021, 2, 28));
  const AwardChallenge& february = Awards().DataManager().LegacyData().MedalsChallenges.back();
  EXPECT_EQ(std::tuple(february.id, february.CurrentValue, february.state),
            std::tuple("0221", 28, AwardState::Accepted));
}

TEST_F(AwardStorage, OldSeasonMedalsAreConvertedOnce) {
  const auto addMedal = [](int season, const char* medal) {
    ProjectContext::Get<core::DbProvider>().DoCommand([&](core::DbCommand& command) {
      command.Execute(
          "INSERT INTO season_medal (receipt_time_unix, seasonId, medal) VALUES (1600000000, @s, @m)",
          {{"@s", season}, {"@m", medal}});
    });
  };
  PrepareOldVersion([&] {
    Store().Delete("SudokuFixMedalsController.State");
    addMedal(40, "GOLD");
    addMedal(41, "RIO_GOLD");
    addMedal(42, "KILLER_BRONZE");
    base::WriteFileSafely(GetFilePath("no folder"), "");
    core::DbProvider unopened(GetFilePath("no folder") / "db.sqlite", "");
    // This controller can't read the medals, so the next start must migrate them.
    SudokuFixMedalsController({Store(), unopened, {}}).ReMigrationMedals(Awards());
  });
  setup.options = "--zone +02:00";
  Start();
  addMedal(43, "SILVER");
  Quit();
  Start();
  EXPECT_THAT(GetServerAwards(),
              ElementsAre(Pair(GetMedalId(2), 1'600'007'200), Pair(GetMedalId(3), 1'600'007'200)));
  EXPECT_THAT(Awards().GetEventsAwards(), SizeIs(2));
  EXPECT_EQ(Awards().MetaManager().ProvideResponseAwardModel(GetMedalId(2))->Res, "awards/imported/gold");
  EXPECT_EQ(Awards().GetTotalUnwatched(), 0);
}

TEST_F(AwardStorage, DownloadsCanBeReported) {
  Start();
  TakeEvents();
  Analytics::DownloadSuccess(7, 2, 5'000'000);
  Analytics::DownloadError(7, AwardsLoadFailReason::disk_space, "full", 2);
  const auto events = TakeEvents();
  EXPECT_EQ(events.at(0).parameters.ToText(), R"({"disk_space":4,"module_ver":"2.0.9","time_1s":2,"uid":7})");
  EXPECT_EQ(events.at(1).parameters.ToText(),
            R"({"message":"full","module_ver":"2.0.9","reason":"disk_space","time_1s":2,"uid":7})");
}

}  // namespace
}  // namespace awards
