// Tests that awards survive killed games, lost files, failing servers and updates from older versions.
#include "base/runtime.h"
#include "core/saves/db_provider.h"
#include "core/services/project_context.h"
#include "engine/draw/bitmap.h"
#include "engine/draw/picture.h"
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

// Both paths end in "/api/v1/awards", and TakeRequests compares the end of the address. The first
// folder must stay in each constant, or catalogue and profile requests would be mixed up.
constexpr std::string_view CataloguePath = "/awards/api/v1/awards";
constexpr std::string_view ProfilePath = "/profile/api/v1/awards";
constexpr int NotModified = 304;

// Replaces a file with a folder, so that writing the file fails.
void BlockWriting(const base::Path& file) {
  base::DeleteFile(file);
  // The folder inside makes the blocking folder non-empty, so it can't simply be removed or
  // replaced by renaming a file over it.
  base::MakeFolder(file / "in the way");
}

// Tests in this fixture start, quit and kill the game several times, while the stored files and
// the test server's awards carry over from one start to the next within a test.
class AwardStorage : public test::ScenarioTest {
 protected:
  AwardStorage() { setup.features = {{"awards"}}; }

  // These helpers look up the running game's objects on each call. Don't keep their references
  // across a restart.
  static AwardsDataModel& Data() { return Awards().DataManager().Data; }
  static core::IDataProvider& Store() { return ProjectContext::Get<core::IDataProvider>(); }
  static base::Path GetFilePath(const char* name) { return Awards().DataManager().CachePath() / name; }

  // Asks the server for the player's awards. Returns their ids and when they were obtained.
  std::multimap<std::uint32_t, std::uint64_t> RequestServerAwards() {
    // The callback writes to this local variable, so the function must not return before the
    // response has arrived. WaitUntil below takes care of that.
    std::optional<UserAwardsResponseModel> response;
    const std::int64_t sinceTheBeginning = 0;
    Awards().AwardsBackend().Profile.Fetch<UserAwardsResponseModel>(
        sinceTheBeginning, [&](const auto& receivedResponse) { response = receivedResponse; }, {}, {});
    WaitUntil("the profile server responds", [&] { return response.has_value(); });
    // A multimap keeps two entries with the same id, so an award that was uploaded twice shows up
    // in the tests. It also sorts by id, which is why the expected lists name cups before medals.
    std::multimap<std::uint32_t, std::uint64_t> obtainedTimes;
    for (const auto& award : response->Awards) obtainedTimes.emplace(award.Id, award.ObtainedAt);
    return obtainedTimes;
  }
  // Returns all requests to `path` since the last call. All other requests are discarded.
  std::vector<engine::SentRequest> TakeRequests(std::string_view path) {
    auto requests = Engine().GetWeb().TakeSentRequests();
    std::erase_if(requests, [&](const auto& request) { return !request.address.ends_with(path); });
    return requests;
  }
  void DiscardRequests() { Engine().GetWeb().TakeSentRequests(); }
  // Returns the source of each error with its message, or with its reason if there is no message.
  std::vector<std::string> TakeErrorReports() {
    std::vector<std::string> reports;
    for (const core::Json& event : TakeEvents("game_handled_exception")) {
      // Errors from other modules are skipped, so they don't disturb the exact lists that the
      // tests expect.
      if (event.Get("module").AsText() != "awards") continue;
      const bool hasMessage = event.Find("message") != nullptr;
      // The result is one line per error, such as "ModuleData parse_error": the source, a space
      // and the description.
      const core::Json& description = event.Get(hasMessage ? "message" : "reason");
      reports.push_back(event.Get("source").AsText().value() + " " + description.AsText().value());
    }
    return reports;
  }
  static void ClaimNewMedal(int number) {
    // No time is passed, so the game has to fill in the current one itself. IsSyncRequired marks
    // the medal for upload.
    Awards().ClaimAward({.AwardId = GetMedalId(number), .Type = AwardType::Event, .IsSyncRequired = true});
  }
  void DeleteLocalAwardsAndRestart() {
    // The path comes from the data manager, so it is read while the game is still running. The
    // folder is deleted after quitting, so that the game can't write its files back. The stored
    // catalogue goes with it, because it lies in the same folder.
    const base::Path folder = Awards().DataManager().CachePath();
    Quit();
    std::filesystem::remove_all(folder);
    Start();
  }
  // Makes the next start look like an update from an older version of the game. `storeOldData` must write
  // that version's data.
  void PrepareUpdateFromOldVersion(const std::function<void()>& storeOldData) {
    // The first start creates the stores that `storeOldData` writes to, and they are only
    // reachable while the game runs. ModuleData is deleted before that. `storeOldData` must not
    // make the game save its awards, because a new ModuleData would make the next start look like
    // an ordinary one.
    Start();
    base::DeleteFile(GetFilePath("ModuleData"));
    storeOldData();
    Quit();
  }
};

// The awards are earned offline in one time zone and uploaded three days later in another setup.
// The server must still get the time at which they were earned, not the time of the upload.
TEST_F(AwardStorage, AwardsEarnedOfflineAreUploadedOnceWithTheirDate) {
  setup.options = "--offline --zone +05:30";
  Start();
  // The server's times are compared with this value exactly, so nothing that takes time may be put
  // between this line and the claims.
  const std::uint64_t earnedTime = UnixTimeNow();
  ClaimNewMedal(0);
  // February 2026 has 28 days, so this cup is complete. The March cup has 4 of 31 days and must
  // not reach the server, which is why the last check lists two awards and not three.
  test::SetCupProgress(2026, 2, 28);
  test::SetCupProgress(2026, 3, 4);
  // Killing the game gives it no chance to save on exit, so each award must have been stored when
  // it was earned.
  Kill();
  StayAwayFor(3 * test::Day);
  setup.options = "";
  Start();
  constexpr std::size_t OneFetch = 1, OneUpload = 1;
  // The medal and the cup share a single upload. The second start then sends just its fetch, which
  // shows that the upload was remembered.
  EXPECT_THAT(TakeRequests(ProfilePath), SizeIs(OneFetch + OneUpload));
  KillAndStart();
  EXPECT_THAT(TakeRequests(ProfilePath), SizeIs(OneFetch));
  EXPECT_THAT(RequestServerAwards(), ElementsAre(Pair(202602, earnedTime), Pair(GetMedalId(0), earnedTime)));
}

TEST_F(AwardStorage, LostAwardsAreRestoredFromTheServerWithTheirDates) {
  Start();
  test::GrantMedal(0, DateTime(2025, 5, 1));
  test::SetCupProgress(2026, 2, 28);
  Wait(1);
  // The client must first reach the point where the server answers 304. Otherwise the test
  // wouldn't show that a client which has lost its files asks for everything again, and not just
  // for changes since its last fetch.
  constexpr int StartsUntilTheServerSendsNothingNew = 2;
  for (int i = 0; i < StartsUntilTheServerSendsNothingNew; ++i) KillAndStart(test::Day);
  ASSERT_EQ(TakeRequests(ProfilePath).at(0).status, NotModified);

  DeleteLocalAwardsAndRestart();
  EXPECT_EQ(Awards().GetEventsAwards().at(0).ReceivedTimestamp, ToUnixTime(DateTime(2025, 5, 1)));
  // All 28 days of February are back, although the server's list holds just an id and a time for
  // each award.
  EXPECT_TRUE(Awards().GetChallengesAwards().at(0).IsFull());
  EXPECT_EQ(Awards().GetTotalUnwatched(), 0) << "restored awards aren't new";
}

TEST_F(AwardStorage, ARestoredCupIsUploadedAgainWithoutADuplicate) {
  Start();
  test::SetCupProgress(2026, 2, 28);
  Wait(1);
  // This is the state to compare with at the end. Comparing the whole multimap finds a second
  // entry for the cup as well as a changed time.
  const auto awardsOnServer = RequestServerAwards();
  DeleteLocalAwardsAndRestart();
  // A restored cup is marked for upload, the next start sends it, and the mark is then removed.
  // The server must treat this repeated upload as the award it already has.
  EXPECT_TRUE(Data().ChallengeModels.at(0).IsSyncRequired);
  KillAndStart();
  EXPECT_FALSE(Data().ChallengeModels.at(0).IsSyncRequired);
  EXPECT_EQ(RequestServerAwards(), awardsOnServer);
}

TEST_F(AwardStorage, ServerErrorsNeitherLoseNorDuplicateAwards) {
  // The count goes on through all failures, because files and server awards are kept between the
  // rounds. Each round adds two new medal numbers: 0 and 1 for "500", 2 and 3 for "hang", up to 10
  // medals after "slow".
  int medalCount = 0;
  for (const std::string failure : {"500", "hang", "cut", "garbage", "slow"}) {
    SCOPED_TRACE(failure);
    // Each unreadable response logs an error.
    if (failure == "garbage") {
      constexpr int Catalogues = 1, Profiles = 1, UploadedMedals = 2;
      constexpr int UnreadableResponses = Catalogues + Profiles + UploadedMedals;
      // The errors must be announced before the game is launched, because the first unreadable
      // responses arrive during the start. There are 1 + 1 + 2 = 4 of them.
      for (int i = 0; i < UnreadableResponses; ++i) ExpectError("VardSerializer");
    }
    // Launching and waiting for the screen are separate steps here, so that the failure is already
    // active when the game requests its catalogue and profile.
    Launch();
    Do("fail all " + failure);
    WaitForScreen("start");
    test::GrantMedal(medalCount++, Now());
    test::GrantMedal(medalCount++, Now());
    Wait(2);
    // The failure isn't switched off explicitly. It has to end with the killed game, or the
    // request below would get no usable answer.
    KillAndStart();
    // Fewer awards than medalCount would mean a loss and more would mean a duplicate. Both the
    // server and the local data are checked.
    EXPECT_THAT(RequestServerAwards(), SizeIs(medalCount));
    EXPECT_THAT(Awards().GetEventsAwards(), SizeIs(medalCount));
    Kill();
  }
}

TEST_F(AwardStorage, AwardsAreUploadedOneByOneAndAFailureDoesNotBlockOthers) {
  const auto containsSecondMedal = [](const engine::SentRequest& upload) {
    const auto claimedAwards = serialization::TryDeserialize<UserClaimedAwardsModel>(upload.body);
    // Looking at the first award is enough, because each upload in this test carries one medal.
    // The body must be readable as an upload, so the requests from the start are discarded before
    // this is used.
    return claimedAwards->Awards.at(0).Id == GetMedalId(1);
  };
  Start();
  DiscardRequests();
  Do("fail profile hang");
  // Three medals are waiting, but the hanging upload of the first one holds back the others, so a
  // single request is expected after a second.
  for (int number = 0; number < 3; ++number) test::GrantMedal(number, Now());
  Wait(1);
  EXPECT_THAT(TakeRequests(ProfilePath), SizeIs(1));
  Do("fail profile 400");
  // Each check takes the requests out of the list, so every request is examined once. The second
  // medal can only be sent after the hanging upload has been given up.
  WaitUntil("the second medal is sent",
            [&] { return std::ranges::any_of(TakeRequests(ProfilePath), containsSecondMedal); });
  Do("fail profile none");
  Wait(1);
  // The first medal stays marked for a later attempt, while the third was uploaded once the server
  // worked again.
  EXPECT_TRUE(Data().EventModels[0].IsSyncRequired);
  EXPECT_FALSE(Data().EventModels[2].IsSyncRequired);
}

TEST_F(AwardStorage, ADamagedFileIsRenamedAndItsAwardsAreRequestedAgain) {
  Start();
  test::GrantMedal(0, Now());
  Wait(1);
  const base::Path file = GetFilePath("ModuleData");
  Quit();
  // The file is damaged after quitting, so that the game can't overwrite it with good data. The
  // medal is on the server by then, because the test waited for its upload.
  base::WriteFileSafely(file, "not a record");
  ExpectError("ModuleData");
  // Two errors are logged for the damaged file, but only one is reported to analytics, as the
  // check below shows.
  ExpectError("VardSerializer");
  Start();
  EXPECT_EQ(base::ReadText(file.string() + ".broken"), "not a record");
  EXPECT_THAT(TakeErrorReports(), ElementsAre("ModuleData parse_error"));
  WaitUntil("the medal is restored", [] { return !Data().EventModels.empty(); });
}

TEST_F(AwardStorage, RestoredAwardsAreRequestedAgainIfTheyCannotBeSaved) {
  Start();
  test::GrantMedal(0, Now());
  Wait(1);
  const base::Path file = GetFilePath("ModuleData");
  Quit();
  // The order matters. The file must be missing at the start, so that the medal is requested from
  // the server, and writing must be blocked before the delayed answer arrives. Blocking it earlier
  // would put a folder where the game looks for its file while loading.
  base::DeleteFile(file);
  Launch();
  const std::string delayAwardsFromServer = "fail profile slow";
  Do(delayAwardsFromServer);
  WaitForScreen("start");
  BlockWriting(file);
  WaitUntil("the medal is restored", [] { return !Data().EventModels.empty(); });
  EXPECT_THAT(TakeErrorReports(), ElementsAre("ModuleData write_exception"));
  const std::int64_t sinceTheBeginning = 0;
  // The time of the last request stays at 0 because saving failed. With a newer time, the next
  // fetch would skip the medal, which was never stored.
  EXPECT_EQ(Awards().DataManager().GetUserAwardsRequestTimestamp(), sinceTheBeginning);
}

TEST_F(AwardStorage, TheCatalogueIsOnlyDownloadedAgainIfItHasChanged) {
  Start();
  // The first request has no etag to send. The second start sends the stored one and gets a 304
  // without a new catalogue.
  EXPECT_FALSE(TakeRequests(CataloguePath).at(0).headers.contains("If-None-Match"));
  Quit();
  Start();
  EXPECT_EQ(TakeRequests(CataloguePath).at(0).status, NotModified);
}

TEST_F(AwardStorage, TheCatalogueIsRequestedForEachLanguage) {
  Start();
  std::vector<bool> results;
  const auto subscription =
      Awards().OnCatalogUpdated.Subscribe([&](bool isSuccess) { results.push_back(isSuccess); });
  auto& localization = ProjectContext::Get<ui::LocalizationController>();
  localization.SetLanguage("fr");
  // The language changes again without a wait in between. Both updates must still report success,
  // unlike two direct calls of UpdateAwardsCatalog, and the catalogue must end up in the last
  // language.
  localization.SetLanguage("de");
  Wait(1);
  EXPECT_THAT(results, ElementsAre(true, true));
  const AwardsCatalogAwardMetaModel* cupOfFebruary = Awards().MetaManager().ProvideMeta(202602);
  EXPECT_EQ(cupOfFebruary->Localization.at("title"), "Zwei Schwäne");
}

TEST_F(AwardStorage, AnUpdateOfTheCatalogueFailsWhileAnotherOneIsRunning) {
  Start();
  std::vector<bool> results;
  const auto subscription =
      Awards().OnCatalogUpdated.Subscribe([&](bool isSuccess) { results.push_back(isSuccess); });
  Awards().MetaManager().UpdateAwardsCatalog();
  Awards().MetaManager().UpdateAwardsCatalog();
  // The second call reports its failure at once, before the first one has finished. The first one
  // isn't disturbed and reports success later.
  EXPECT_THAT(results, ElementsAre(false));
  Wait(1);
  EXPECT_THAT(results, ElementsAre(false, true));
}

TEST_F(AwardStorage, AServerErrorStopsRequestsForTheCatalogue) {
  Start();
  Do("fail awards 503");
  Awards().MetaManager().UpdateAwardsCatalog();
  Wait(2);
  // The server works again from here on. The missing request therefore comes from the client,
  // which remembers the 503 and stops asking.
  Do("fail awards none");
  DiscardRequests();
  Awards().MetaManager().UpdateAwardsCatalog();
  EXPECT_THAT(TakeRequests(CataloguePath), IsEmpty());
  EXPECT_EQ(Awards().AwardsBackend().AwardsService.ErrorCode(), 503);
  EXPECT_TRUE(Awards().IsCatalogDownloaded()) << "it was downloaded before the server failed";
}

TEST_F(AwardStorage, TheEtagIsOnlyStoredTogetherWithItsFile) {
  Start();
  const base::Path file = GetFilePath("Catalog");
  Quit();
  BlockWriting(file);
  Start();
  EXPECT_TRUE(Awards().IsCatalogDownloaded());
  // An etag without its file would make the server answer 304 on the next start, and the game
  // would have no catalogue to show. The downloaded one can still be used until the game ends.
  EXPECT_EQ(Awards().DataManager().GetCatalogEtag(), "");
}

TEST_F(AwardStorage, MissingCatalogueEntriesAreRequested) {
  constexpr std::uint32_t CupOfApril2027 = 202704, PastCup = 201501, UnknownId = 9;
  constexpr int DaysUntilApril2027 = 400;
  Start();
  // The game keeps running while the time passes, so its catalogue dates from the start and
  // doesn't know the cup of April 2027 yet.
  StayAwayFor(DaysUntilApril2027 * test::Day);
  std::vector<std::uint32_t> receivedIds;
  const auto storeIds = [&](const auto& entries) {
    for (const auto& entry : entries) receivedIds.push_back(entry.Meta.AwardId);
  };
  const auto request =
      Awards().MetaManager().ProvideMetas({CupOfApril2027, UnknownId, PastCup}, storeIds, {});
  Wait(1);
  // The unknown id is left out without an error, and the other entries arrive in the order in
  // which they were requested.
  EXPECT_THAT(receivedIds, ElementsAre(CupOfApril2027, PastCup));
}

TEST_F(AwardStorage, MissingCatalogueEntriesCannotBeRequestedOffline) {
  constexpr std::uint32_t UnknownId = 9;
  Start();
  Do("network off");
  int failures = 0;
  const auto request = Awards().MetaManager().ProvideMetas(
      {UnknownId}, [](const auto&) {}, [&] { ++failures; });
  // There is no wait before this check: the failure must be reported before ProvideMetas returns,
  // and exactly once.
  EXPECT_EQ(failures, 1);
}

TEST_F(AwardStorage, TheCatalogueListsEachAwardOnce) {
  Start();
  std::set<std::uint32_t> listedIds;
  for (const auto& entry : Awards().MetaManager().AwardsCatalog()->Content) {
    const bool isNew = listedIds.insert(entry.Meta.AwardId).second;
    EXPECT_TRUE(isNew) << entry.Meta.AwardId;
  }
}

TEST_F(AwardStorage, PicturesAreCachedAndShared) {
  constexpr std::uint32_t CupOfMarch2025 = 202503, CupOfMarch2026 = 202603;
  Start();
  Awards().CacheSprite(CupOfMarch2026, AwardResourceType::Fullscreen);
  Wait(1);
  // Only the picture for 2026 was cached. Without a network, the cup of 2025 can only get its
  // picture if both years share one cache entry.
  Do("network off");
  std::vector<engine::SharedPicture> pictures;
  for (const std::uint32_t cup : {CupOfMarch2026, CupOfMarch2025}) {
    const auto request = Awards().ProvideSprite(cup, AwardResourceType::Fullscreen,
                                                [&](auto picture) { pictures.push_back(picture); });
  }
  ASSERT_THAT(pictures, SizeIs(2));
  EXPECT_EQ(pictures[0], pictures[1]) << "the cups of all years have the same picture";
}

TEST_F(AwardStorage, PicturesThatCannotBeLoadedAreReported) {
  constexpr std::uint32_t CupOfMarch2026 = 202603, UnknownId = 9;
  constexpr auto InvalidType = static_cast<AwardResourceType>(2);
  Start();
  Do("network off");
  // The counter is a local variable, so only failures that are reported before ProvideSprite
  // returns are counted.
  const auto countFailures = [](std::uint32_t id, AwardResourceType type) {
    int failures = 0;
    const auto request = Awards().ProvideSprite(id, type, {}, [&] { ++failures; });
    return failures;
  };
  EXPECT_EQ(countFailures(CupOfMarch2026, AwardResourceType::Thumbnail), 1) << "it isn't cached";
  EXPECT_EQ(countFailures(UnknownId, AwardResourceType::Thumbnail), 1);
  // An invalid type must not call the failure callback, so a caller can't rely on getting an
  // answer in this case.
  EXPECT_EQ(countFailures(CupOfMarch2026, InvalidType), 0) << "such requests are ignored";
}

TEST_F(AwardStorage, APictureIsOnlyDecodedInItsOwnFormat) {
  Start();
  // Two pixels with four bytes each make the 8 bytes of this bitmap.
  const engine::Bitmap bitmap{2, 1, base::Bytes(8, 255)};
  const base::Bytes png = engine::EncodePng(bitmap);
  const auto decodePicture = [&](bool isPvr) {
    constexpr int PixelsPerUnit = 50;
    return ToSprite(Engine().GetRenderer(), png, isPvr, PixelsPerUnit);
  };
  // At 50 pixels per unit each pixel counts double, so 2 x 1 pixels become a size of 4 x 2.
  EXPECT_EQ(decodePicture(false)->NativeSize(), (base::Vec2{4, 2}));
  // PNG data that is announced as PVR gives no picture. The decoder must not fall back to the
  // other format.
  EXPECT_FALSE(decodePicture(true));
}

TEST_F(AwardStorage, SeveralAwardsCanBeClaimedTogether) {
  const bool saveAwardsData = true;
  const ClaimAwardModel firstMedal{.AwardId = GetMedalId(0), .Type = AwardType::Event, .IsWatched = true};
  const ClaimAwardModel secondMedal{.AwardId = GetMedalId(1), .Type = AwardType::Event, .IsWatched = true};
  Start();
  EXPECT_TRUE(Awards().ClaimAwards({firstMedal, secondMedal}, saveAwardsData));
  EXPECT_THAT(Data().EventModels, SizeIs(2));
  EXPECT_FALSE(Awards().ClaimAwards({firstMedal, secondMedal}, saveAwardsData))
      << "they were already claimed";
  // ClaimAwards keeps IsWatched as it was passed in, so neither medal counts as new. ClaimAward
  // behaves differently, as the next test shows.
  EXPECT_EQ(Awards().GetTotalUnwatched(), 0);
}

TEST_F(AwardStorage, AnAwardThatIsClaimedAloneIsAlwaysNew) {
  Start();
  // IsWatched is passed as true but has no effect here: the medal still counts as unwatched.
  Awards().ClaimAward({.AwardId = GetMedalId(1), .Type = AwardType::Event, .IsWatched = true});
  EXPECT_EQ(Awards().GetTotalUnwatched(), 1);
}

TEST_F(AwardStorage, TheExportContainsAllCompleteAwards) {
  Start();
  Awards().ClaimAward({.AwardId = GetMedalId(0), .Type = AwardType::Event, .ReceivedTime = 5});
  Awards().ClaimAward({.AwardId = GetMedalId(1), .Type = AwardType::Event, .ReceivedTime = 6});
  // This cup has 4 of 31 days. It is in the local data but must not appear in the export.
  test::SetCupProgress(2026, 3, 4);
  const AwardsSyncData bothMedals{.EventAwardsDict = {{GetMedalId(0), 5}, {GetMedalId(1), 6}}};
  EXPECT_EQ(serialization::TryDeserialize<AwardsSyncData>(Awards().GetSyncData().value()), bothMedals)
      << "without the incomplete cup";
}

TEST_F(AwardStorage, ImportedAwardsAreAddedAndUploaded) {
  const AwardsSyncData twoMedals{.EventAwardsDict = {{GetMedalId(0), 5}, {GetMedalId(1), 6}}};
  const AwardsSyncData cupOfJanuary{.ChallengeAwardsDict = {{202601, 7}}};
  Start();
  // The data is imported in two steps, so the second import must add to the first and not replace
  // it.
  for (const AwardsSyncData& syncData : {twoMedals, cupOfJanuary})
    EXPECT_TRUE(Awards().SetSyncData(serialization::Serialize(syncData).value()));
  Wait(1);
  // The medals must keep their imported times 5 and 6. The time of the cup is left open.
  EXPECT_THAT(RequestServerAwards(),
              ElementsAre(Pair(202601, testing::_), Pair(GetMedalId(0), 5), Pair(GetMedalId(1), 6)));
}

TEST_F(AwardStorage, InvalidSyncDataIsRejected) {
  Start();
  ExpectError("VardSerializer");
  EXPECT_FALSE(Awards().SetSyncData(base::AsBytes("no record")));
  EXPECT_THAT(TakeErrorReports(), ElementsAre("SetSyncData parse_error"));
}

TEST_F(AwardStorage, StoredAwardsCanBeDeleted) {
  Start();
  Awards().ClaimAward({.AwardId = GetMedalId(0), .Type = AwardType::Event});
  Awards().Clear();
  // The medal must be gone from the stored data and not just from memory, and the start must not
  // bring it back.
  KillAndStart();
  EXPECT_THAT(Data().EventModels, IsEmpty());
}

class OldAwards : public AwardStorage {
 protected:
  static void StoreOldAwards() {
    // The first cup's time is written as year to second, so 20230115093000 means 15 January 2023,
    // 09:30:00. The third cup has 2 of 31 days and is not migrated. The stored id "x" isn't used
    // either: the request to the server names this cup "0321".
    Store().SetValue("AwardsManager.Data", R"({"VersionStr":"1.5","Options":1,"MedalsChallenges":[
      {"RequiredValue":31,"CurrentValue":31,"Month":3,"Year":2021,"id":"x","award_type":1,"state":4,
       "received_timestamp":20230115093000,"is_watched":true},
      {"RequiredValue":30,"CurrentValue":30,"Month":4,"Year":2021,"award_type":1,"state":4,"received_timestamp":1600000000},
      {"RequiredValue":31,"CurrentValue":2,"Month":5,"Year":2021,"award_type":1,"state":2}],
      "MedalsEvents":[{"id":"rio","award_type":2,"state":4}]})");
  }
  void UpdateFromOldVersion() {
    PrepareUpdateFromOldVersion(&StoreOldAwards);
    ExpectError("Can't create DateTime");  // the second cup has a time in another format
    Start();
    Wait(1);
  }
};

TEST_F(OldAwards, AreNotMigratedWhileOffline) {
  PrepareUpdateFromOldVersion(&StoreOldAwards);
  setup.options = "--offline";
  Start();
  EXPECT_FALSE(Awards().DataActualized());
  // The game is given its own export, so unreadable data can't be the reason for the refusal.
  // Imports are rejected until the migration is finished.
  EXPECT_FALSE(Awards().SetSyncData(Awards().GetSyncData().value()));
}

TEST_F(OldAwards, AreMigratedOnceTheServerHasSentTheirNewIds) {
  UpdateFromOldVersion();
  const auto migrationRequest =
      serialization::TryDeserialize<AwardsMigrationRequestModel>(TakeRequests("/migrate").at(0).body);
  // The old id of a cup is its month followed by the last two digits of its year, so March 2021
  // becomes "0321". The unfinished cup of May is not in the request.
  const std::string cupOfMarch2021 = "0321", cupOfApril2021 = "0421", medal = "rio";
  EXPECT_THAT(migrationRequest->LegacyAwardIds, ElementsAre(cupOfMarch2021, cupOfApril2021, medal));
  EXPECT_THAT(TakeErrorReports(), ElementsAre("Awards.MigrateTo200 missing_awards"))
      << "the server has no new id for 'rio'";
  const bool isMigrationFinished = Awards().DataActualized();
  EXPECT_TRUE(isMigrationFinished);
  EXPECT_EQ(Awards().GetOptions(), ActiveOptions::Challenges) << "as in the old data";
  const std::uint64_t timeInOldData = ToUnixTime(DateTime(2023, 1, 15, 9, 30, 0));
  // The second cup's time can't be read, so it gets the time of the migration. The minute is a
  // margin for the time that passes until this check.
  const std::uint64_t aMinuteAgo = UnixTimeNow() - 60;
  constexpr std::uint32_t CupWithValidTime = 202103, CupWithInvalidTime = 202104;
  EXPECT_THAT(RequestServerAwards(), ElementsAre(Pair(CupWithValidTime, timeInOldData),
                                                 Pair(CupWithInvalidTime, testing::Gt(aMinuteAgo))));
}

TEST_F(OldAwards, MedalsFromOtherDevicesCanBeAdded) {
  UpdateFromOldVersion();
  const std::string newMedal = "0520", knownMedal = "rio", medalWithoutId = "";
  // Just the first entry can be added: "rio" is already in the old data, and the last one has no
  // id. Their time of 1 must therefore have no effect.
  const std::map<std::string, std::int64_t> receivedTimes{
      {newMedal, 20200601000000}, {knownMedal, 1}, {medalWithoutId, 1}};
  Awards().Migrator().MigrateSyncEventAwardsData(receivedTimes);
  Wait(1);
  // The new medal comes first because "rio" got no new id from the server and isn't among the
  // event awards.
  EXPECT_EQ(Data().EventModels.at(0).ReceivedTimestamp, ToUnixTime(DateTime(2020, 6, 1)));
  EXPECT_THAT(*GetLegacyAwards(Store()), SizeIs(2)) << "only the new medal was added to the known one";
}

TEST_F(OldAwards, TheListOfOldMedalsCanBeReplaced) {
  UpdateFromOldVersion();
  // The old data also had three cups, but this list holds event medals only, so just "rio" is in
  // it.
  EXPECT_THAT(*GetLegacyAwards(Store()), SizeIs(1));
  SetLegacyAwards(Store(), {});
  EXPECT_THAT(*GetLegacyAwards(Store()), IsEmpty());
}

TEST_F(OldAwards, ProgressOfACupIsLimitedToTheLengthOfItsMonth) {
  UpdateFromOldVersion();
  const auto setDaysOfFebruary2021 = [](int completedDays) {
    return Awards().Migrator().ChallengeAwardProgressChangedForCustomChallengeAwards(2021, 2, completedDays);
  };
  // February 2021 isn't in the old data, so a cup is created for it. The 31 days are cut to 28,
  // which is why setting 28 afterwards changes nothing and returns false.
  EXPECT_TRUE(setDaysOfFebruary2021(31));
  EXPECT_FALSE(setDaysOfFebruary2021(28)) << "31 was already replaced by 28";
  // The new cup is added at the end, after March, April and May, so the list isn't sorted by
  // month.
  const AwardChallenge& february = Awards().DataManager().LegacyData().MedalsChallenges.back();
  EXPECT_EQ(february.id, "0221");
  EXPECT_EQ(february.CurrentValue, 28);
  // 28 of 28 days complete the cup, which also sets its state.
  EXPECT_EQ(february.state, AwardState::Accepted);
}

TEST_F(AwardStorage, OldSeasonMedalsAreConvertedOnce) {
  // It is static so that the lambdas below can use it without capturing it, even where it is
  // passed by reference.
  static constexpr int ReceivedTime = 1'600'000'000;
  const auto addMedalToDatabase = [](int season, const char* medal) {
    ProjectContext::Get<core::DbProvider>().DoCommand([&](core::DbCommand& command) {
      command.Execute("INSERT INTO season_medal (receipt_time_unix, seasonId, medal) VALUES (@t, @s, @m)",
                      {{"@t", ReceivedTime}, {"@s", season}, {"@m", medal}});
    });
  };
  const auto failToReadMedals = [] {
    // This creates an ordinary file and then uses it as if it were a folder, so the database
    // inside it can't be opened.
    base::WriteFileSafely(GetFilePath("no folder"), "");
    core::DbProvider unopenedDatabase(GetFilePath("no folder") / "db.sqlite", "");
    SudokuFixMedalsController({Store(), unopenedDatabase, {}}).ReMigrationMedals(Awards());
  };
  PrepareUpdateFromOldVersion([&] {
    // Without this state the conversion counts as not done yet. It must be deleted before the
    // failing attempt, which must not mark the conversion as done.
    Store().Delete("SudokuFixMedalsController.State");
    addMedalToDatabase(40, "GOLD");
    addMedalToDatabase(41, "RIO_GOLD");
    addMedalToDatabase(42, "KILLER_BRONZE");
    failToReadMedals();  // the next start must convert them
  });
  setup.options = "--zone +02:00";
  Start();
  // This medal is added after the conversion. It must not become an award on the next start, which
  // shows that the conversion runs once.
  addMedalToDatabase(43, "SILVER");
  Quit();
  Start();
  // The conversion shifts the stored time to local time: 1,600,000,000 plus two hours gives
  // 1,600,007,200.
  constexpr int LocalReceivedTime = ReceivedTime + 2 * 3600;
  EXPECT_THAT(RequestServerAwards(),
              ElementsAre(Pair(GetMedalId(2), LocalReceivedTime), Pair(GetMedalId(3), LocalReceivedTime)));
  // Three medals were stored before the conversion, but only two of them become awards.
  EXPECT_THAT(Awards().GetEventsAwards(), SizeIs(2));
  EXPECT_EQ(Awards().MetaManager().ProvideResponseAwardModel(GetMedalId(2))->Res, "awards/imported/gold");
  EXPECT_EQ(Awards().GetTotalUnwatched(), 0);
}

TEST_F(AwardStorage, DownloadsCanBeReported) {
  constexpr int AwardId = 7, Seconds = 2, FreeBytes = 5'000'000;
  Start();
  // The events from the start are thrown away, so that the two reports below are at positions 0
  // and 1.
  TakeEvents();
  Analytics::DownloadSuccess(AwardId, Seconds, FreeBytes);
  Analytics::DownloadError(AwardId, AwardsLoadFailReason::disk_space, "full", Seconds);
  const auto events = TakeEvents();
  // The free space is not sent in bytes: 5,000,000 / 1,048,576 is about 4.8, which fits the
  // rounded-down 4 here. The events are compared as text, so a new module version or another order
  // of the keys needs a change in both expected texts.
  EXPECT_EQ(events.at(0).parameters.ToText(), R"({"disk_space":4,"module_ver":"2.0.9","time_1s":2,"uid":7})");
  EXPECT_EQ(events.at(1).parameters.ToText(),
            R"({"message":"full","module_ver":"2.0.9","reason":"disk_space","time_1s":2,"uid":7})");
}

}  // namespace
}  // namespace awards
