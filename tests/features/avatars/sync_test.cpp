// Tests how the avatars module exchanges data with its servers. The test itself provides the responses.
#include "engine/engine.h"
#include "engine/web/in_process_transport.h"
#include "features/avatars/sync/avatars_sync_controller.h"
#include "features/avatars/sync/type_controllers.h"
#include "tests/features/avatars/catalogues.h"
#include "tests/support/scenario.h"

namespace avatars {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

// The route constants have the form in which Respond builds its keys: the method, a space, and the
// path without scheme and host. A constant that differs by one character finds no recorded
// request, and a response set for it is never sent.
constexpr const char* BasicCatalogueRoute = "GET /avatars/api/v1/avatars/basic";
constexpr const char* SpecialCatalogueRoute = "POST /avatars/api/v1/avatars/special";
constexpr const char* FetchUserAvatarsRoute = "GET /profile/api/v1/avatars";
constexpr const char* PostUserAvatarsRoute = "POST /profile/api/v1/avatars";
constexpr const char* SelectAvatarRoute = "POST /profile/api/v2/profile/avatar";

using ProgressByRule = std::map<std::uint32_t, AvatarBasicModelProgress>;

// Fixture whose server is Respond: it records each request by route and answers from _responses. A
// test usually sets responses, calls RestartModule, and then checks the recorded requests, the
// store, the save file or the events. Files written by the module stay between restarts within a
// test, so a later start sees what an earlier one saved. Responses also stay until a test clears
// or replaces them.
class AvatarSync : public test::ScenarioTest {
 protected:
  void SetUp() override {
    Start({.features = std::vector<std::string>()});
    // The transport is installed before any test creates the module, so that even the first
    // requests of the first start reach Respond.
    Engine().GetWeb().SetTransport(std::make_unique<engine::InProcessTransport>(
        Engine(), [this](const engine::SentRequest& request) { return Respond(request); }));
  }
  engine::ServerResponse Respond(const engine::SentRequest& request) {
    constexpr std::size_t SchemeLength = std::string_view("https://").size();
    const std::string path = request.address.substr(request.address.find('/', SchemeLength));
    // Every method other than Get is recorded as POST.
    const std::string route = (request.method == engine::Method::Get ? "GET " : "POST ") + path;
    // The request is recorded before a response is chosen, so requests that get an error or a 304
    // are counted too.
    _requests[route].push_back(request);
    if (_responses.contains(route)) return _responses[route];
    // An upload without a response of its own gets its own body back, which the module takes as
    // confirmation of the uploaded avatars.
    if (route == PostUserAvatarsRoute) return {.body = request.body};
    constexpr int NotModified = 304;
    // Status 304 tells the module that nothing has changed. Clearing _responses therefore
    // simulates a server without news, and the module has to rely on what it has saved.
    return {.status = NotModified};
  }
  template <class Record>
  void SetResponse(const std::string& route, const Record& record, std::string etag = "") {
    // This replaces the whole response for the route, including an error status set earlier. The
    // etag header is present even if the etag is empty.
    _responses[route] = {.headers = {{"x-vard-etag", etag}},
                         .body = serialization::Serialize(record).value()};
  }
  // Sets the response for the catalogue of special avatars. It contains only this avatar.
  void SetCatalogueWithSpecialAvatar(AvatarId onlyAvatar) {
    AvatarsCatalogResponseSpecialAvatarModel avatar;
    avatar.avatar_id = onlyAvatar;
    avatar.res = "special/" + std::to_string(onlyAvatar);
    SetResponse(SpecialCatalogueRoute,
                AvatarsCatalogResponseSpecialModel{.cdn = {"https://cdn.example/"}, .models = {avatar}});
  }
  void AddWins(std::uint32_t count) { _avatars->AddBasicAvatarProgress({{test::Wins, count}}); }
  // Creates the avatars module again, as if the game had been restarted.
  void RestartModule(AvatarsModes modes = {.Basic = true, .Special = true}) {
    // Old requests and events are dropped first, so that later checks only see what happened since
    // this start. _responses and _game are deliberately kept.
    _requests.clear();
    TakeEvents();
    // The pairs are avatar ids and costs: avatar 1 costs 2 and avatar 2 costs 10, so 12 wins
    // unlock both. Many numbers in the tests below depend on these costs.
    const auto defaultCatalogue = test::MakeCatalogueWithCosts({{1, 2}, {2, 10}}, _ruleOfDefaultCatalogue);
    // emplace destroys the previous controller before it creates the new one. References obtained
    // from Store() or _avatars before a restart are invalid afterwards.
    _avatars.emplace().Init(AvatarsControllerSetup::FromContainer(Engine(), _game, modes),
                            {.DefaultCatalog = serialization::Serialize(defaultCatalogue).value()});
    // This leaves time for the responses to the first requests to arrive and be saved.
    Wait(0.5);
  }
  // Downloads a catalogue whose avatars cost points instead of wins. Because the costs are of another type,
  // the game only uses this catalogue after a restart.
  void DownloadPointsCatalogueAndRestart() {
    SetResponse(BasicCatalogueRoute,
                test::MakeCatalogueWithCosts({{1, 500}, {2, 400}, {3, 600}}, test::Points), "points");
    // The first restart only downloads and saves the catalogue. The second one, for which the
    // server answers 304, loads it from the file and switches to points. Afterwards _requests
    // holds only the requests of the second start, and every response set before has been removed.
    RestartModule();
    _responses.clear();
    RestartModule();
  }
  bool ImportSyncData(const AvatarsSyncModels& syncData) {
    return _avatars->SyncController().SetSyncData(serialization::Serialize(syncData).value());
  }
  // Reads the latest request of the route. at() throws if there was none, so a test that uses this
  // also proves that the request was sent.
  std::string GetSentHeader(const std::string& route, std::string_view header) {
    return engine::GetHeaderValue(_requests.at(route).back().headers, header);
  }
  // Returns each report as its reason, a space and its message. A report without a message
  // therefore ends with a space, as in "parse_error ".
  std::vector<std::string> TakeErrorReports() {
    std::vector<std::string> reports;
    for (const core::Json& event : TakeEvents("game_handled_exception"))
      reports.push_back(event.Get("reason").AsText().value() + " " +
                        event.Get("message").AsText().value_or(""));
    return reports;
  }
  AvatarsDataController& Store() { return _avatars->DataController(); }
  // The file in which the module saves a downloaded catalogue. Tests overwrite or delete it
  // between two starts to simulate damaged or lost data.
  base::Path CatalogueFile() const {
    return core::ProjectContext::Get<core::ApplicationFolders>().OpsResources() /
           "com.vardimont.avatars/BasicCatalog";
  }

  // Declared before _avatars, so that it is destroyed after the controller that was initialised
  // with it.
  test::FakeGame _game;
  // Takes effect at the next RestartModule.
  std::uint32_t _ruleOfDefaultCatalogue = test::Wins;
  std::map<std::string, engine::ServerResponse> _responses;
  // The map is sorted by route, so checks of its keys don't depend on the order in which requests
  // were sent. Within a route, the requests are in sending order.
  std::map<std::string, std::vector<engine::SentRequest>> _requests;
  // Empty until the first RestartModule, so helpers such as AddWins and Store must not be called
  // before it.
  std::optional<AvatarsController> _avatars;
};

TEST_F(AvatarSync, TheCatalogueRequestContainsTheTestGroups) {
  RestartModule();
  // The pattern needs at least two groups separated by a comma, with the first one at the very
  // start of the header.
  EXPECT_THAT(GetSentHeader(BasicCatalogueRoute, "x-vard-ab"), testing::ContainsRegex("^ab_[a-z0-9_]+,ab_"));
}

TEST_F(AvatarSync, TheEtagOfTheSavedCatalogueIsSent) {
  SetResponse(BasicCatalogueRoute, test::MakeCatalogueWithCosts({{1, 2}, {2, 10}, {3, 4}}), "one");
  RestartModule();
  EXPECT_EQ(GetSentHeader(BasicCatalogueRoute, "If-None-Match"), "");
  // From here on the server sends no catalogue. The three avatars at the end can only come from
  // the saved file, because the default catalogue has two.
  _responses.clear();
  RestartModule();
  EXPECT_EQ(GetSentHeader(BasicCatalogueRoute, "If-None-Match"), "one");
  EXPECT_THAT(_avatars->GetBasicAvatarsInfo(), SizeIs(3));
}

TEST_F(AvatarSync, TheDefaultCatalogueReplacesAnInvalidSavedOne) {
  SetResponse(BasicCatalogueRoute, test::MakeCatalogueWithCosts({{1, 2}, {2, 10}, {3, 4}}), "one");
  RestartModule();
  _responses.clear();
  constexpr AvatarId InvalidId = 0;
  const auto invalidCatalogue = test::MakeCatalogueWithCosts({{InvalidId, 1}});
  // The file is replaced after the module has written it. The new content can be parsed, but its
  // avatar has the id 0, so it is rejected by validation and not by the parser.
  base::WriteFileSafely(CatalogueFile(), serialization::Serialize(invalidCatalogue).value());
  RestartModule();
  // The etag is not sent for a rejected catalogue. Otherwise the server could answer that nothing
  // has changed, and the player would never get a valid one.
  EXPECT_EQ(GetSentHeader(BasicCatalogueRoute, "If-None-Match"), "");
  EXPECT_THAT(TakeErrorReports(), ElementsAre("invalid_value avatar_id is 0"));
  const std::size_t defaultCatalogueSize = 2;
  EXPECT_THAT(_avatars->GetBasicAvatarsInfo(), SizeIs(defaultCatalogueSize));
}

TEST_F(AvatarSync, ACatalogueWithAnotherRuleIsNotUsedBeforeTheNextStart) {
  RestartModule();
  constexpr std::uint32_t CostOfFirstAvatar = 2;
  // Of these 7 wins, 2 unlock the first avatar and 5 count towards the second.
  AddWins(CostOfFirstAvatar + 5);
  SetResponse(BasicCatalogueRoute, test::MakeCatalogueWithCosts({{1, 500}, {2, 400}}, test::Points));
  RestartModule();
  EXPECT_THAT(TakeErrorReports(), ElementsAre("invalid_value wrong rule in model 0"));
  // Both rules make progress, but only the win counts: the second avatar goes from 5 to 6 of 10,
  // and no entry for points appears.
  _avatars->AddBasicAvatarProgress({{test::Wins, 1}, {test::Points, 100}});
  EXPECT_EQ(Store().GetBasicModel(2)->Progress,
            (ProgressByRule{{test::Wins, {.Current = 5 + 1, .Required = 10}}}))
      << "the game still counts wins, because it only uses the new catalogue after the next start";
}

TEST_F(AvatarSync, ProgressIsConvertedIfTheNewCatalogueHasAnotherRule) {
  RestartModule();
  constexpr std::uint32_t CostOfFirstAvatar = 2;
  // Of these 8 wins, 2 unlock the first avatar and 6 count towards the second, which costs 10.
  AddWins(CostOfFirstAvatar + 6);
  DownloadPointsCatalogueAndRestart();
  EXPECT_EQ(GetSentHeader(BasicCatalogueRoute, "If-None-Match"), "points");
  EXPECT_TRUE(Store().GetBasicModel(1)->IsUnlocked());
  // The multiplication has to come first: 400 * 6 / 10 is 240, whereas 6 / 10 in integers would be
  // 0.
  constexpr std::uint32_t CostInPoints = 400, ConvertedProgress = CostInPoints * 6 / 10;
  const AvatarBasicModelProgress expectedProgress{
      .Current = ConvertedProgress, .Required = CostInPoints, .CurrentOnWidget = ConvertedProgress};
  EXPECT_EQ(Store().GetBasicModel(2)->Progress, (ProgressByRule{{test::Points, expectedProgress}}))
      << "6 of 10 wins are converted to the same fraction of the points";
  constexpr std::uint32_t MissingPoints = CostInPoints - ConvertedProgress, ExcessPoints = 40;
  // The second avatar lacks 400 - 240 = 160 points, and 200 are added. The remaining 40 go to the
  // third avatar. The win no longer counts.
  _avatars->AddBasicAvatarProgress({{test::Wins, 1}, {test::Points, MissingPoints + ExcessPoints}});
  EXPECT_TRUE(Store().GetBasicModel(2)->IsUnlocked());
  EXPECT_EQ(Store().GetBasicModel(3)->GetProgress().Current, ExcessPoints);
}

// Covers the case where the saved catalogue is lost while the built-in default already uses the
// new rule. The selected avatar 9 isn't in the default catalogue, so switching to the default too
// early would remove it.
TEST_F(AvatarSync, AMissingCatalogueFileDoesNotRemoveAvatarsWhenTheRuleChanges) {
  constexpr AvatarId OnlyInServerCatalogue = 9;
  const auto winsCatalogue = test::MakeCatalogueWithCosts({{OnlyInServerCatalogue, 3}, {1, 2}}, test::Wins);
  const auto pointsCatalogue =
      test::MakeCatalogueWithCosts({{OnlyInServerCatalogue, 300}, {1, 200}}, test::Points);
  SetResponse(BasicCatalogueRoute, winsCatalogue);
  RestartModule();
  // The first avatar in this catalogue is number 9, which costs 3. These wins unlock it exactly
  // and leave number 1 with no progress.
  AddWins(3);
  EXPECT_TRUE(_avatars->SetUserAvatar(OnlyInServerCatalogue, AvatarType::Basic));

  base::DeleteFile(CatalogueFile());
  _ruleOfDefaultCatalogue = test::Points;
  // The server now answers 304, so the module gets no catalogue to replace the deleted file.
  _responses.clear();
  RestartModule();
  EXPECT_EQ(Store().Data.UserAvatarId, OnlyInServerCatalogue);
  EXPECT_EQ(test::FindAvatarInProgress(Store())->RuleType(), test::Wins)
      << "the default catalogue must not change the rule before the server responds";

  SetResponse(BasicCatalogueRoute, pointsCatalogue);
  RestartModule();
  EXPECT_EQ(Store().Data.UserAvatarId, OnlyInServerCatalogue);
  // Number 9 stays unlocked, so number 1 is still the one in progress. Its 0 wins become 0 points,
  // and its cost comes from the new catalogue.
  EXPECT_EQ(test::FindAvatarInProgress(Store())->Progress,
            (ProgressByRule{{test::Points, {.Current = 0, .Required = 200}}}));
}

TEST_F(AvatarSync, APlayerWithAllAvatarsCanEarnNewOnesWhenTheRuleChanges) {
  RestartModule();
  // 2 for the first avatar and 10 for the second.
  constexpr std::uint32_t CostOfAllAvatars = 12;
  AddWins(CostOfAllAvatars);
  EXPECT_EQ(test::FindAvatarInProgress(Store()), nullptr);
  DownloadPointsCatalogueAndRestart();
  EXPECT_THAT(_avatars->GetBasicAvatarsInfo(), SizeIs(3));
  EXPECT_TRUE(Store().GetBasicModel(2)->IsUnlocked());
  constexpr AvatarId NewAvatar = 3;
  // The first two avatars stay unlocked although they now cost 500 and 400 points, so the new
  // third one is next.
  EXPECT_EQ(test::FindAvatarInProgress(Store())->Id, NewAvatar);
}

TEST_F(AvatarSync, TheAvatarInProgressKeepsItsCostButNotItsPosition) {
  RestartModule();
  const std::uint32_t previousCost = test::FindAvatarInProgress(Store())->GetProgress().Required;
  AddWins(1);
  // Avatar 1 has 1 of 2 wins here. The new catalogue moves it to second place and raises its cost
  // to 50. The rule is the same, so the catalogue applies during this start.
  SetResponse(BasicCatalogueRoute, test::MakeCatalogueWithCosts({{2, 4}, {1, 50}}));
  RestartModule();
  const BasicAvatarInfo avatarInProgress = _avatars->GetBasicAvatarsInfo().at(1);
  EXPECT_EQ(avatarInProgress.Id, 1u);
  // Order counts from 1, so the element at index 1 has order 2.
  EXPECT_EQ(avatarInProgress.Order, 2u);
  EXPECT_EQ(avatarInProgress.Rules.at(test::Wins), previousCost);
}

// The server says the player owns avatar 9 before any catalogue contains it. The module has to
// remember this over a restart and an import until the avatar can be shown.
TEST_F(AvatarSync, AnAvatarFromTheServerIsUnlockedOnceTheCatalogueListsIt) {
  constexpr AvatarId NotYetListed = 9;
  SetResponse(FetchUserAvatarsRoute,
              UserAvatarsResponseModel{.avatars = {{.id = 1, .type = "basic", .obtained_at = 100},
                                                   {.id = NotYetListed, .type = "basic", .obtained_at = 900}},
                                       .timestamp = 42});
  RestartModule();
  EXPECT_EQ(GetSentHeader(FetchUserAvatarsRoute, "x-vard-from"), "");
  const AvatarsSyncModels dataWithoutAvatars;
  EXPECT_TRUE(ImportSyncData(dataWithoutAvatars));

  // The avatar list isn't sent again either, so the unlock of number 9 has to come from saved
  // data.
  _responses.clear();
  SetResponse(BasicCatalogueRoute, test::MakeCatalogueWithCosts({{1, 2}, {NotYetListed, 3}}));
  RestartModule();
  // The timestamp of the last list is sent back, so the server can limit its answer to later
  // changes.
  EXPECT_EQ(GetSentHeader(FetchUserAvatarsRoute, "x-vard-from"), "42");
  EXPECT_TRUE(Store().GetBasicModel(NotYetListed)->IsUnlocked())
      << "importing data without avatars must not remove it";
  EXPECT_EQ(Store().GetBasicModel(NotYetListed)->ReceivedTimestamp, 900u);
  // The avatar wasn't earned just now and the server already has it. That is why there is neither
  // a reward to show nor an upload.
  EXPECT_EQ(test::FindPendingReward(Store()), nullptr);
  EXPECT_FALSE(_requests.contains(PostUserAvatarsRoute));
}

TEST_F(AvatarSync, AnAvatarFromTheServerIsIgnoredIfItsTypeIsUnknown) {
  SetResponse(FetchUserAvatarsRoute,
              UserAvatarsResponseModel{.avatars = {{.id = 2, .type = "", .obtained_at = 5}}});
  RestartModule();
  // Avatar 2 is in the default catalogue, so a missing catalogue entry can't be the reason why it
  // stays locked.
  EXPECT_FALSE(Store().GetBasicModel(2)->IsUnlocked());
}

TEST_F(AvatarSync, AServerErrorOnlyStopsRequestsToThatServer) {
  constexpr int ServiceUnavailable = 503;
  _responses[BasicCatalogueRoute] = {.status = ServiceUnavailable};
  const AvatarsModes basicOnly{.Basic = true};
  RestartModule(basicOnly);
  auto& catalogue = _avatars->Basic()->CatalogController();
  // The error only blocks further requests once the retries have ended. Clearing _requests earlier
  // would leave retries in the list checked below.
  WaitUntil("the retries end", [&] { return !catalogue.IsUpdating(); });
  EXPECT_EQ(_avatars->BackendController().Catalog.ErrorCode(), ServiceUnavailable);
  _requests.clear();
  // This must not send anything, because the catalogue server has failed. The two calls after it
  // use the profile server: 2 wins unlock and upload avatar 1, then it is selected.
  catalogue.UpdateCatalog();
  AddWins(2);
  _avatars->SetUserAvatar(1, AvatarType::Basic);
  Wait(0.5);
  // The keys are in alphabetical order, which puts v1 before v2. The exact match also proves that
  // no catalogue request was sent.
  EXPECT_THAT(_requests, ElementsAre(testing::Key(PostUserAvatarsRoute), testing::Key(SelectAvatarRoute)));
}

TEST_F(AvatarSync, AnAvatarIsNoLongerMarkedForUploadAfterTheServerHasConfirmedIt) {
  RestartModule();
  AddWins(2);
  // This has to be checked before the wait, during which Respond confirms the upload.
  EXPECT_TRUE(Store().GetBasicModel(1)->Has(AvatarFlags::NeedSyncToUserProfile));
  Wait(0.5);
  // Reading the save file instead of the store proves that the cleared flag was also written.
  EXPECT_FALSE(Store().GetModuleSaveFile()->BasicModels[0].Has(AvatarFlags::NeedSyncToUserProfile));
}

TEST_F(AvatarSync, EachSpecialAvatarIsClaimedOnce) {
  RestartModule();
  // Set after the start, so that it answers the catalogue request caused by the claims.
  SetCatalogueWithSpecialAvatar(5);
  const AvatarId repeatedIds[]{5, 5, 7};
  const std::size_t distinctAvatars = 2;
  _avatars->ClaimSpecialAvatars(repeatedIds, "croco");
  // Number 7 was already claimed by the previous call, so another source doesn't make it a new
  // claim. Both calls happen before the wait, and the two avatars share one upload.
  _avatars->ClaimSpecialAvatar(7, "again");
  Wait(0.5);
  EXPECT_THAT(TakeEvents("avatar_get"), SizeIs(distinctAvatars));
  // The lines below read element 0, so the test has to stop here if there is no upload.
  ASSERT_THAT(_requests[PostUserAvatarsRoute], SizeIs(1));
  const auto claimedAvatars =
      serialization::TryDeserialize<UserClaimedAvatarsModel>(_requests[PostUserAvatarsRoute][0].body);
  EXPECT_THAT(claimedAvatars->avatars, SizeIs(distinctAvatars));
}

TEST_F(AvatarSync, AClaimedSpecialAvatarIsReportedWithItsSource) {
  RestartModule();
  SetCatalogueWithSpecialAvatar(7);
  _avatars->ClaimSpecialAvatar(7, "croco");
  Wait(0.5);
  // The whole text is compared, so an added, renamed or reordered parameter makes this fail.
  EXPECT_EQ(TakeEvents("avatar_get").at(0).ToText(),
            R"({"avatar_id":7,"avatar_score":0,"lo_type":"croco","type":"Special"})");
}

TEST_F(AvatarSync, GeneralAvatarsCannotBeClaimed) {
  RestartModule();
  EXPECT_FALSE(_avatars->ClaimAvatarInternal(AvatarType::General, {.Id = 5}));
}

TEST_F(AvatarSync, SpecialAvatarsStayInTheCatalogue) {
  RestartModule();
  SetCatalogueWithSpecialAvatar(5);
  const AvatarId ids[]{5, 7};
  const std::string anySource = "croco";
  _avatars->ClaimSpecialAvatars(ids, anySource);
  Wait(0.5);
  // The server first listed only number 5 and now lists only number 7. The module has to merge
  // both answers instead of replacing the old one.
  SetCatalogueWithSpecialAvatar(7);
  RestartModule();
  // This reference is only valid until the next RestartModule, which clears _requests.
  const engine::SentRequest& firstRequestAfterRestart = _requests[SpecialCatalogueRoute][0];
  const auto catalogueRequest =
      serialization::TryDeserialize<AvatarsCatalogRequestModel>(firstRequestAfterRestart.body);
  EXPECT_THAT(catalogueRequest->ids, ElementsAre(5, 7));
  _responses.clear();
  RestartModule();
  EXPECT_THAT(_avatars->Special()->CatalogController().Catalog()->models, SizeIs(2))
      << "although the server's last catalogue only contained one of them";
}

TEST_F(AvatarSync, TheExportContainsTheBestKnownProgress) {
  RestartModule();
  constexpr std::uint32_t CostOfFirstAvatar = 2, ProgressOfSecond = 5, Earlier = 100;
  AddWins(CostOfFirstAvatar + ProgressOfSecond);
  // Stores progress as if it came from another device, then exports and returns the basic avatars.
  // Each call replaces the stored progress, so the three cases don't affect each other.
  const auto exportAfterStoring = [this](std::vector<AvatarsBasicSyncModel> progressOnOtherDevice) {
    Store().Data.BasicSyncModels = std::move(progressOnOtherDevice);
    const base::Bytes syncData = _avatars->SyncController().GetSyncData().value();
    return serialization::TryDeserialize<AvatarsSyncModels>(syncData)->BasicAvatars;
  };
  // The time is read from the store because it depends on when the test runs. The progress of an
  // unlocked avatar equals its cost.
  const AvatarsBasicSyncModel ownFirst{.Id = 1,
                                       .ReceivedTimestamp = Store().GetBasicModel(1)->ReceivedTimestamp,
                                       .IsUnlocked = true,
                                       .Progress = {{test::Wins, CostOfFirstAvatar}}};
  const AvatarsBasicSyncModel ownSecond{.Id = 2, .Progress = {{test::Wins, ProgressOfSecond}}};
  EXPECT_THAT(exportAfterStoring({}), ElementsAre(ownFirst, ownSecond));

  const AvatarsBasicSyncModel startedFirst{.Id = 1, .Progress = {{test::Wins, 1}}};
  const AvatarsBasicSyncModel unlockedSecond{
      .Id = 2, .ReceivedTimestamp = Earlier, .IsUnlocked = true, .Progress = {{test::Wins, 7}}};
  // For each avatar the further state wins. Our unlocked first avatar beats 1 win, and the other
  // device's unlocked second avatar beats our 5 wins and is taken over with its time and 7 wins.
  EXPECT_THAT(exportAfterStoring({startedFirst, unlockedSecond}), ElementsAre(ownFirst, unlockedSecond));

  const AvatarsBasicSyncModel firstUnlockedEarlier{.Id = 1, .ReceivedTimestamp = Earlier, .IsUnlocked = true};
  const AvatarsBasicSyncModel startedSecond{.Id = 2, .Progress = {{test::Wins, 3}}};
  AvatarsBasicSyncModel ownFirstWithEarlierTime = ownFirst;
  ownFirstWithEarlierTime.ReceivedTimestamp = Earlier;
  // If both sides have unlocked the first avatar, the earlier time is combined with our progress.
  // For the second one, our 5 wins beat 3.
  EXPECT_THAT(exportAfterStoring({firstUnlockedEarlier, startedSecond}),
              ElementsAre(ownFirstWithEarlierTime, ownSecond));
}

TEST_F(AvatarSync, TheImportAppliesUnlocksAndTheProgressOfTheCurrentAvatar) {
  RestartModule();
  const AvatarsBasicSyncModel unlockedFirst{.Id = 1, .ReceivedTimestamp = 100, .IsUnlocked = true};
  const AvatarsBasicSyncModel secondWithSixWins{.Id = 2, .Progress = {{test::Wins, 6}}};
  EXPECT_TRUE(ImportSyncData({.BasicAvatars = {secondWithSixWins}}));
  EXPECT_EQ(Store().GetBasicModel(2)->GetProgress().Current, 0u) << "the player is still earning number 1";
  // The same 6 wins now count, because the import also unlocks the first avatar and thereby makes
  // the second one current.
  EXPECT_TRUE(ImportSyncData({.BasicAvatars = {unlockedFirst, secondWithSixWins}}));
  Wait(0.5);
  const AvatarsDataModel saved = Store().GetModuleSaveFile().value();
  EXPECT_EQ(saved.BasicModels[0].ReceivedTimestamp, 100u);
  // The progress shown on the widget is set to the imported value too, not left at 0.
  EXPECT_EQ(saved.BasicModels[1].GetProgress(),
            (AvatarBasicModelProgress{.Current = 6, .Required = 10, .CurrentOnWidget = 6}));
  EXPECT_THAT(TakeErrorReports(), IsEmpty());
}

TEST_F(AvatarSync, TheImportAddsEachSpecialAvatarOnceAndUploadsIt) {
  RestartModule();
  // The same id appears twice with different times. Only the entry with the time 200 is kept, and
  // the avatar is uploaded once.
  EXPECT_TRUE(ImportSyncData(
      {.SpecialAvatars = {{.Id = 12, .ReceivedTimestamp = 200}, {.Id = 12, .ReceivedTimestamp = 300}}}));
  Wait(0.5);
  EXPECT_THAT(_requests[PostUserAvatarsRoute], SizeIs(1));
  // The flags are 0 because Respond has confirmed the upload, which removes the mark for it.
  const AvatarSpecialModel uploadedAvatar{
      {.Id = 12, .TypeField = static_cast<int>(AvatarType::Special), .ReceivedTimestamp = 200, .Flags = 0}};
  EXPECT_THAT(Store().GetModuleSaveFile()->SpecialModels, ElementsAre(uploadedAvatar));
}

TEST_F(AvatarSync, InvalidSyncDataIsRejected) {
  RestartModule();
  EXPECT_FALSE(_avatars->SyncController().SetSyncData({}));
  ExpectError("VardSerializer");
  EXPECT_FALSE(_avatars->SyncController().SetSyncData(base::AsBytes("no block")));
  // Two calls were rejected but there is only one report. The space at the end comes from
  // TakeErrorReports, because the report has no message.
  EXPECT_THAT(TakeErrorReports(), ElementsAre("parse_error "));
}

TEST_F(AvatarSync, DisabledAvatarsReturnEmptyValues) {
  // One controller never gets an Init call, the other gets one with all modes off. Both must
  // accept the same calls without failing.
  AvatarsController neverStarted;
  const AvatarsModes allDisabled;
  RestartModule(allDisabled);
  for (AvatarsController* avatars : {&neverStarted, &*_avatars}) {
    avatars->AddBasicAvatarProgress({{test::Wins, 5}});
    avatars->ClaimSpecialAvatar(5, "");
    EXPECT_THAT(avatars->GetBasicAvatarsInfo(), IsEmpty());
    EXPECT_FALSE(avatars->TryOpenRewardScreen("", {}, true, {}));
    // Starts empty, so that a callback that was never called can be told apart from one that
    // received None. There is no wait, so the callback has to run during the call.
    std::optional<AvatarType> loadedType;
    const auto waiting = avatars->GetUserAvatar([&](AvatarId, AvatarType type, auto) { loadedType = type; });
    EXPECT_EQ(loadedType, AvatarType::None);
  }
  EXPECT_THAT(TakeEvents("avatar_get"), IsEmpty());
}

}  // namespace
}  // namespace avatars
