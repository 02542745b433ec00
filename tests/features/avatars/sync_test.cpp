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

constexpr const char* BasicCatalogueRoute = "GET /avatars/api/v1/avatars/basic";
constexpr const char* SpecialCatalogueRoute = "POST /avatars/api/v1/avatars/special";
constexpr const char* FetchUserAvatarsRoute = "GET /profile/api/v1/avatars";
constexpr const char* PostUserAvatarsRoute = "POST /profile/api/v1/avatars";

using ProgressByRule = std::map<std::uint32_t, AvatarBasicModelProgress>;

class AvatarSync : public test::ScenarioTest {
 protected:
  void SetUp() override {
    Start({.features = std::vector<std::string>()});
    Engine().GetWeb().SetTransport(std::make_unique<engine::InProcessTransport>(
        Engine(), [this](const engine::SentRequest& request) { return Respond(request); }));
  }
  engine::ServerResponse Respond(const engine::SentRequest& request) {
    constexpr std::size_t SchemeLength = std::string_view("https://").size();
    const std::string path = request.address.substr(request.address.find('/', SchemeLength));
    const std::string route = (request.method == engine::Method::Get ? "GET " : "POST ") + path;
    _requests[route].push_back(request);
    if (_responses.contains(route)) return _responses[route];
    if (route == PostUserAvatarsRoute) return {.body = request.body};
    constexpr int NotModified = 304;
    return {.status = NotModified};
  }
  template <class Record>
  void SetResponse(const std::string& route, const Record& record, std::string etag = "") {
    _responses[route] = {.headers = {{"x-vard-etag", etag}},
                         .body = serialization::Serialize(record).value()};
  }
  // Sets the response for the catalogue of special avatars. It contains only this avatar.
  void RespondWithSpecialAvatar(AvatarId id) {
    AvatarsCatalogResponseSpecialAvatarModel avatar;
    avatar.avatar_id = id;
    avatar.res = "special/" + std::to_string(id);
    SetResponse(SpecialCatalogueRoute,
                AvatarsCatalogResponseSpecialModel{.cdn = {"https://cdn.example/"}, .models = {avatar}});
  }
  void AddWins(std::uint32_t count) { _avatars->AddBasicAvatarProgress({{test::Wins, count}}); }
  // Creates the avatars module again, as if the game had been restarted.
  void RestartModule(AvatarsModes modes = {.Basic = true, .Special = true}) {
    _requests.clear();
    TakeEvents();
    const auto defaultCatalogue = test::MakeCatalogueWithCosts({{1, 2}, {2, 10}}, _ruleOfDefaultCatalogue);
    _avatars.emplace().Init(AvatarsControllerSetup::FromContainer(Engine(), _game, modes),
                            {.DefaultCatalog = serialization::Serialize(defaultCatalogue).value()});
    Wait(0.5);
  }
  std::string GetSentHeader(const std::string& route, std::string_view header) {
    return engine::GetHeaderValue(_requests.at(route).back().headers, header);
  }
  std::vector<std::string> TakeErrorReports() {
    std::vector<std::string> reports;
    for (const core::Json& event : TakeEvents("game_handled_exception"))
      reports.push_back(event.Get("reason").AsText().value() + " " +
                        event.Get("message").AsText().value_or(""));
    return reports;
  }
  AvatarsDataController& Store() { return _avatars->DataController(); }
  base::Path CatalogueFile() const {
    return core::ProjectContext::Get<core::ApplicationFolders>().OpsResources() /
           "com.vardimont.avatars/BasicCatalog";
  }

  test::FakeGame _game;
  std::uint32_t _ruleOfDefaultCatalogue = test::Wins;
  std::map<std::string, engine::ServerResponse> _responses;
  std::map<std::string, std::vector<engine::SentRequest>> _requests;
  std::optional<AvatarsController> _avatars;
};

TEST_F(AvatarSync, TheEtagIsOnlySentWhileTheFileIsValid) {
  SetResponse(BasicCatalogueRoute, test::MakeCatalogueWithCosts({{1, 2}, {2, 10}, {3, 4}}), "one");
  RestartModule();
  EXPECT_EQ(GetSentHeader(BasicCatalogueRoute, "If-None-Match"), "");
  EXPECT_THAT(GetSentHeader(BasicCatalogueRoute, "x-vard-ab"), testing::ContainsRegex("^ab_[a-z0-9_]+,ab_"));
  _responses.clear();
  RestartModule();
  EXPECT_EQ(GetSentHeader(BasicCatalogueRoute, "If-None-Match"), "one");
  EXPECT_THAT(_avatars->GetBasicAvatarsInfo(), SizeIs(3));

  constexpr AvatarId InvalidId = 0;
  const auto invalidCatalogue = test::MakeCatalogueWithCosts({{InvalidId, 1}});
  base::WriteFileSafely(CatalogueFile(), serialization::Serialize(invalidCatalogue).value());
  RestartModule();
  EXPECT_EQ(GetSentHeader(BasicCatalogueRoute, "If-None-Match"), "");
  EXPECT_THAT(TakeErrorReports(), ElementsAre("invalid_value avatar_id is 0"));
  EXPECT_THAT(_avatars->GetBasicAvatarsInfo(), SizeIs(2)) << "the default catalogue";
}

TEST_F(AvatarSync, ACatalogueWithAnotherRuleIsUsedFromTheNextStart) {
  RestartModule();
  AddWins(7);
  SetResponse(BasicCatalogueRoute, test::MakeCatalogueWithCosts({{1, 500}, {2, 400}, {3, 600}}, test::Points),
              "points");
  RestartModule();
  EXPECT_THAT(TakeErrorReports(), ElementsAre("invalid_value wrong rule in model 0"));
  _avatars->AddBasicAvatarProgress({{test::Wins, 1}, {test::Points, 100}});
  EXPECT_EQ(Store().GetBasicModel(2)->Progress,
            (ProgressByRule{{test::Wins, {.Current = 6, .Required = 10}}}));

  _responses.clear();
  RestartModule();
  EXPECT_EQ(GetSentHeader(BasicCatalogueRoute, "If-None-Match"), "points");
  EXPECT_TRUE(Store().GetBasicModel(1)->IsUnlocked());
  EXPECT_EQ(Store().GetBasicModel(2)->Progress,
            (ProgressByRule{{test::Points, {.Current = 240, .Required = 400, .CurrentOnWidget = 240}}}))
      << "6 of 10 wins are converted to the same fraction of the points";
  _avatars->AddBasicAvatarProgress({{test::Wins, 1}, {test::Points, 200}});
  EXPECT_TRUE(Store().GetBasicModel(2)->IsUnlocked());
  EXPECT_EQ(Store().GetBasicModel(3)->GetProgress().Current, 40u);
}

TEST_F(AvatarSync, AMissingCatalogueFileDoesNotRemoveAvatarsWhenTheRuleChanges) {
  constexpr AvatarId OnlyInServerCatalogue = 9;
  SetResponse(BasicCatalogueRoute, test::MakeCatalogueWithCosts({{OnlyInServerCatalogue, 3}, {1, 2}}),
              "wins");
  RestartModule();
  AddWins(3);
  EXPECT_TRUE(_avatars->SetUserAvatar(OnlyInServerCatalogue, AvatarType::Basic));
  _responses.clear();
  base::DeleteFile(CatalogueFile());
  _ruleOfDefaultCatalogue = test::Points;
  RestartModule();
  EXPECT_EQ(Store().Data.UserAvatarId, OnlyInServerCatalogue);
  EXPECT_EQ(test::FindAvatarInProgress(Store())->RuleType(), test::Wins) << "until the server responds";
  SetResponse(BasicCatalogueRoute,
              test::MakeCatalogueWithCosts({{OnlyInServerCatalogue, 300}, {1, 200}}, test::Points), "points");
  RestartModule();
  EXPECT_EQ(Store().Data.UserAvatarId, OnlyInServerCatalogue);
  EXPECT_EQ(test::FindAvatarInProgress(Store())->Progress,
            (ProgressByRule{{test::Points, {.Current = 0, .Required = 200}}}));
}

TEST_F(AvatarSync, APlayerWithAllAvatarsGetsTheNewOnesWhenTheRuleChanges) {
  RestartModule();
  constexpr std::uint32_t CostOfAllAvatars = 12;
  AddWins(CostOfAllAvatars);
  EXPECT_EQ(test::FindAvatarInProgress(Store()), nullptr);
  SetResponse(BasicCatalogueRoute, test::MakeCatalogueWithCosts({{1, 500}, {2, 400}, {3, 600}}, test::Points),
              "points");
  RestartModule();
  _responses.clear();
  RestartModule();
  EXPECT_THAT(_avatars->GetBasicAvatarsInfo(), SizeIs(3));
  EXPECT_TRUE(Store().GetBasicModel(2)->IsUnlocked());
}

TEST_F(AvatarSync, TheAvatarInProgressKeepsItsCostButNotItsPosition) {
  RestartModule();
  const std::uint32_t previousCost = test::FindAvatarInProgress(Store())->GetProgress().Required;
  AddWins(1);
  SetResponse(BasicCatalogueRoute, test::MakeCatalogueWithCosts({{2, 4}, {1, 50}}));
  RestartModule();
  const BasicAvatarInfo avatarInProgress = _avatars->GetBasicAvatarsInfo().at(1);
  EXPECT_EQ(avatarInProgress.Id, 1u);
  EXPECT_EQ(avatarInProgress.Order, 2u);
  EXPECT_EQ(avatarInProgress.Rules.at(test::Wins), previousCost);
}

TEST_F(AvatarSync, AnAvatarFromTheServerIsUnlockedOnceTheCatalogueListsIt) {
  SetResponse(FetchUserAvatarsRoute,
              UserAvatarsResponseModel{.avatars = {{.id = 1, .type = "basic", .obtained_at = 100},
                                                   {.id = 9, .type = "basic", .obtained_at = 900},
                                                   {.id = 2, .type = "", .obtained_at = 5}},
                                       .timestamp = 42});
  RestartModule();
  EXPECT_EQ(GetSentHeader(FetchUserAvatarsRoute, "x-vard-from"), "");
  EXPECT_FALSE(Store().GetBasicModel(2)->IsUnlocked()) << "its type is unknown";
  EXPECT_TRUE(_avatars->SyncController().SetSyncData(serialization::Serialize(AvatarsSyncModels{}).value()));
  _responses.clear();
  SetResponse(BasicCatalogueRoute, test::MakeCatalogueWithCosts({{1, 2}, {9, 3}}));
  RestartModule();
  EXPECT_EQ(GetSentHeader(FetchUserAvatarsRoute, "x-vard-from"), "42");
  EXPECT_TRUE(Store().GetBasicModel(9)->IsUnlocked());
  EXPECT_EQ(Store().GetBasicModel(9)->ReceivedTimestamp, 900u);
  EXPECT_EQ(test::FindPendingReward(Store()), nullptr);
  EXPECT_FALSE(_requests.contains(PostUserAvatarsRoute));
}

TEST_F(AvatarSync, AServerErrorOnlyStopsRequestsToThatServer) {
  constexpr int ServiceUnavailable = 503;
  _responses[BasicCatalogueRoute] = {.status = ServiceUnavailable};
  const AvatarsModes basicOnly{.Basic = true};
  RestartModule(basicOnly);
  WaitUntil("the retries end", [&] { return !_avatars->Basic()->CatalogController().IsUpdating(); });
  EXPECT_EQ(_avatars->BackendController().Catalog.ErrorCode, ServiceUnavailable);
  _requests.clear();
  _avatars->Basic()->CatalogController().UpdateCatalog();
  AddWins(2);
  _avatars->SetUserAvatar(1, AvatarType::Basic);
  Wait(0.5);
  EXPECT_THAT(_requests, ElementsAre(testing::Key(PostUserAvatarsRoute),
                                     testing::Key("POST /profile/api/v2/profile/avatar")));
  EXPECT_FALSE(Store().GetModuleSaveFile()->BasicModels[0].Has(AvatarFlags::NeedSyncToUserProfile));
}

TEST_F(AvatarSync, EachSpecialAvatarIsClaimedOnce) {
  RestartModule();
  RespondWithSpecialAvatar(5);
  const AvatarId ids[]{5, 5, 7};
  _avatars->ClaimSpecialAvatars(ids, "croco");
  _avatars->ClaimSpecialAvatar(7, "again");
  Wait(0.5);
  const auto reports = TakeEvents("avatar_get");
  ASSERT_THAT(reports, SizeIs(2));
  EXPECT_EQ(reports[1].ToText(), R"({"avatar_id":7,"avatar_score":0,"lo_type":"croco","type":"Special"})");
  ASSERT_THAT(_requests[PostUserAvatarsRoute], SizeIs(1));
  const auto claimedAvatars =
      serialization::TryDeserialize<UserClaimedAvatarsModel>(_requests[PostUserAvatarsRoute][0].body);
  EXPECT_THAT(claimedAvatars->avatars, SizeIs(2));
  EXPECT_EQ(_avatars->ClaimAvatarInternal(AvatarType::General, {.Id = 5}), nullptr)
      << "players can't own general avatars";
}

TEST_F(AvatarSync, SpecialAvatarsStayInTheCatalogue) {
  RestartModule();
  RespondWithSpecialAvatar(5);
  const AvatarId ids[]{5, 7};
  _avatars->ClaimSpecialAvatars(ids, "croco");
  Wait(0.5);
  RespondWithSpecialAvatar(7);
  RestartModule();
  const auto catalogueRequest =
      serialization::TryDeserialize<AvatarsCatalogRequestModel>(_requests[SpecialCatalogueRoute][0].body);
  EXPECT_THAT(catalogueRequest->ids, ElementsAre(5, 7));
  _responses.clear();
  RestartModule();
  EXPECT_THAT(_avatars->Special()->CatalogController().Catalog()->models, SizeIs(2));
}

TEST_F(AvatarSync, TheExportContainsTheBestKnownProgress) {
  RestartModule();
  AddWins(7);
  const std::uint32_t now = Store().GetBasicModel(1)->ReceivedTimestamp;
  const auto lockedAvatar = [](AvatarId id, std::uint32_t wins) {
    return AvatarsBasicSyncModel{.Id = id, .Progress = {{test::Wins, wins}}};
  };
  const auto unlockedAvatar = [](AvatarId id, std::uint32_t timestamp, RuleAmounts progress) {
    return AvatarsBasicSyncModel{
        .Id = id, .ReceivedTimestamp = timestamp, .IsUnlocked = true, .Progress = std::move(progress)};
  };
  struct Case {
    std::vector<AvatarsBasicSyncModel> stored;
    std::vector<AvatarsBasicSyncModel> exported;
  };
  const Case cases[]{
      {.stored = {}, .exported = {unlockedAvatar(1, now, {{test::Wins, 2}}), lockedAvatar(2, 5)}},
      {.stored = {lockedAvatar(1, 1), unlockedAvatar(2, 100, {{test::Wins, 7}})},
       .exported = {unlockedAvatar(1, now, {{test::Wins, 2}}), unlockedAvatar(2, 100, {{test::Wins, 7}})}},
      {.stored = {unlockedAvatar(1, 100, {}), lockedAvatar(2, 3)},
       .exported = {unlockedAvatar(1, 100, {{test::Wins, 2}}), lockedAvatar(2, 5)}}};
  for (const auto& [stored, exported] : cases) {
    Store().Data.BasicSyncModels = stored;
    const base::Bytes syncData = _avatars->SyncController().GetSyncData().value();
    EXPECT_EQ(serialization::TryDeserialize<AvatarsSyncModels>(syncData)->BasicAvatars, exported);
  }
}

TEST_F(AvatarSync, TheImportAppliesUnlocksAndTheCurrentProgress) {
  RestartModule();
  const auto import = [&](const AvatarsSyncModels& syncData) {
    return _avatars->SyncController().SetSyncData(serialization::Serialize(syncData).value());
  };
  const AvatarsBasicSyncModel unlockedAvatar{.Id = 1, .ReceivedTimestamp = 100, .IsUnlocked = true};
  const AvatarsBasicSyncModel avatarWithSixWins{.Id = 2, .Progress = {{test::Wins, 6}}};
  EXPECT_TRUE(import({.BasicAvatars = {avatarWithSixWins}}));
  EXPECT_EQ(Store().GetBasicModel(2)->GetProgress().Current, 0u) << "the player is still earning number 1";
  EXPECT_TRUE(import(
      {.BasicAvatars = {unlockedAvatar, avatarWithSixWins},
       .SpecialAvatars = {{.Id = 12, .ReceivedTimestamp = 200}, {.Id = 12, .ReceivedTimestamp = 300}}}));
  Wait(0.5);
  const AvatarsDataModel saved = Store().GetModuleSaveFile().value();
  EXPECT_EQ(saved.BasicModels[0].ReceivedTimestamp, 100u);
  EXPECT_EQ(saved.BasicModels[1].GetProgress(),
            (AvatarBasicModelProgress{.Current = 6, .Required = 10, .CurrentOnWidget = 6}));
  const AvatarSpecialModel confirmedAvatar{
      {.Id = 12, .TypeField = static_cast<int>(AvatarType::Special), .ReceivedTimestamp = 200, .Flags = 0}};
  EXPECT_THAT(saved.SpecialModels, ElementsAre(confirmedAvatar));
  EXPECT_THAT(TakeErrorReports(), IsEmpty());
}

TEST_F(AvatarSync, InvalidSyncDataIsRejected) {
  RestartModule();
  EXPECT_FALSE(_avatars->SyncController().SetSyncData({}));
  ExpectError("VardSerializer");
  EXPECT_FALSE(_avatars->SyncController().SetSyncData(base::AsBytes("no block")));
  EXPECT_THAT(TakeErrorReports(), ElementsAre("parse_error "));
}

TEST_F(AvatarSync, DisabledAvatarsReturnEmptyValues) {
  AvatarsController neverStarted;
  const AvatarsModes allDisabled;
  RestartModule(allDisabled);
  for (AvatarsController* avatars : {&neverStarted, &*_avatars}) {
    avatars->AddBasicAvatarProgress({{test::Wins, 5}});
    avatars->ClaimSpecialAvatar(5, "");
    EXPECT_THAT(avatars->GetBasicAvatarsInfo(), IsEmpty());
    EXPECT_FALSE(avatars->TryOpenRewardScreen("", {}, true, {}));
    std::optional<AvatarType> loadedType;
    const auto waiting = avatars->GetUserAvatar([&](AvatarId, AvatarType type, auto) { loadedType = type; });
    EXPECT_EQ(loadedType, AvatarType::None);
  }
  EXPECT_THAT(TakeEvents("avatar_get"), IsEmpty());
}

}  // namespace
}  // namespace avatars
