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

using Amounts = std::map<std::uint32_t, AvatarBasicModelProgress>;

class AvatarSync : public test::ScenarioTest {
 protected:
  void SetUp() override {
    Start({.features = std::vector<std::string>()});
    Engine().GetWeb().SetTransport(
        std::make_unique<engine::InProcessTransport>(Engine(), [this](const engine::SentRequest& request) {
          const std::string route = (request.method == engine::Method::Get ? "GET " : "POST ") +
                                    request.address.substr(request.address.find('/', 8));
          _requests[route].push_back(request);
          if (route == PostUserAvatarsRoute && !_responses.contains(route))
            return engine::ServerResponse{.body = request.body};
          return _responses.contains(route) ? _responses[route] : engine::ServerResponse{.status = 304};
        }));
  }
  template <class Record>
  void SetResponse(const std::string& route, const Record& record, std::string etag = "") {
    _responses[route] = {.headers = {{"x-vard-etag", etag}},
                         .body = serialization::Serialize(record).value()};
  }
  // Creates the avatars module again, as a new start of the game would.
  void Restart(AvatarsModes modes = {true, true}) {
    _requests.clear();
    TakeEvents();
    _avatars.emplace().Init(
        AvatarsControllerSetup::FromContainer(Engine(), _game, modes),
        {.DefaultCatalog =
             serialization::Serialize(test::MakeBasicCatalogue({{1, 2}, {2, 10}}, _defaultRule)).value()});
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
  base::Path CatalogFile() const {
    return core::ProjectContext::Get<core::ApplicationFolders>().OpsResources() /
           "com.vardimont.avatars/BasicCatalog";
  }

  test::FakeGame _game;
  std::uint32_t _defaultRule = 1;
  std::map<std::string, engine::ServerResponse> _responses;
  std::map<std::string, std::vector<engine::SentRequest>> _requests;
  std::optional<AvatarsController> _avatars;
};

TEST_F(AvatarSync, TheEtagIsOnlySentWhileTheFileIsValid) {
  SetResponse(BasicCatalogueRoute, test::MakeBasicCatalogue({{1, 2}, {2, 10}, {3, 4}}), "one");
  Restart();
  EXPECT_EQ(GetSentHeader(BasicCatalogueRoute, "If-None-Match"), "");
  EXPECT_THAT(GetSentHeader(BasicCatalogueRoute, "x-vard-ab"), testing::ContainsRegex("^ab_[a-z0-9_]+,ab_"));
  _responses.clear();
  Restart();
  EXPECT_EQ(GetSentHeader(BasicCatalogueRoute, "If-None-Match"), "one");
  EXPECT_THAT(_avatars->GetBasicAvatarsInfo(), SizeIs(3));

  base::WriteFileSafely(CatalogFile(), serialization::Serialize(test::MakeBasicCatalogue({{0, 1}})).value());
  Restart();
  EXPECT_EQ(GetSentHeader(BasicCatalogueRoute, "If-None-Match"), "");
  EXPECT_THAT(TakeErrorReports(), ElementsAre("invalid_value avatar_id is 0"));
  EXPECT_THAT(_avatars->GetBasicAvatarsInfo(), SizeIs(2)) << "the default catalogue";
}

TEST_F(AvatarSync, ACatalogueWithAnotherRuleIsUsedFromTheNextStart) {
  Restart();
  _avatars->AddBasicAvatarProgress({{1, 7}});
  SetResponse(BasicCatalogueRoute, test::MakeBasicCatalogue({{1, 500}, {2, 400}, {3, 600}}, 0), "points");
  Restart();
  EXPECT_THAT(TakeErrorReports(), ElementsAre("invalid_value wrong rule in model 0"));
  _avatars->AddBasicAvatarProgress({{1, 1}, {0, 100}});
  EXPECT_EQ(Store().GetBasicModel(2)->Progress, (Amounts{{1, {6, 10, 0}}})) << "this run keeps its own";

  _responses.clear();
  Restart();
  EXPECT_EQ(GetSentHeader(BasicCatalogueRoute, "If-None-Match"), "points");
  EXPECT_TRUE(Store().GetBasicModel(1)->IsUnlocked());
  EXPECT_EQ(Store().GetBasicModel(2)->Progress, (Amounts{{0, {240, 400, 240}}})) << "the same share";
  _avatars->AddBasicAvatarProgress({{1, 1}, {0, 200}});
  EXPECT_TRUE(Store().GetBasicModel(2)->IsUnlocked());
  EXPECT_EQ(Store().GetBasicModel(3)->GetProgress().Current, 40u);
}

TEST_F(AvatarSync, AMissingCatalogueFileDoesNotRemoveAvatarsWhenTheRuleChanges) {
  SetResponse(BasicCatalogueRoute, test::MakeBasicCatalogue({{9, 3}, {1, 2}}), "wins");
  Restart();
  _avatars->AddBasicAvatarProgress({{1, 3}});
  EXPECT_TRUE(_avatars->SetUserAvatar(9, AvatarType::Basic));
  _responses.clear();
  base::DeleteFile(CatalogFile());
  _defaultRule = 0;
  Restart();
  EXPECT_EQ(Store().Data.UserAvatarId, 9u);
  EXPECT_EQ(Store().GetCurrentBasicAvatarModel()->RuleType(), 1u) << "until the service has answered";
  SetResponse(BasicCatalogueRoute, test::MakeBasicCatalogue({{9, 300}, {1, 200}}, 0), "points");
  Restart();
  EXPECT_EQ(Store().Data.UserAvatarId, 9u);
  EXPECT_EQ(Store().GetCurrentBasicAvatarModel()->Progress, (Amounts{{0, {0, 200, 0}}}));
}

TEST_F(AvatarSync, APlayerWithAllAvatarsGetsTheNewOnesWhenTheRuleChanges) {
  Restart();
  _avatars->AddBasicAvatarProgress({{1, 12}});
  EXPECT_EQ(Store().GetCurrentBasicAvatarModel(), nullptr);
  SetResponse(BasicCatalogueRoute, test::MakeBasicCatalogue({{1, 500}, {2, 400}, {3, 600}}, 0), "points");
  Restart();
  _responses.clear();
  Restart();
  EXPECT_THAT(_avatars->GetBasicAvatarsInfo(), SizeIs(3));
  EXPECT_TRUE(Store().GetBasicModel(2)->IsUnlocked());
}

TEST_F(AvatarSync, TheAvatarInProgressKeepsItsCostButNotItsPosition) {
  Restart();
  _avatars->AddBasicAvatarProgress({{1, 1}});
  SetResponse(BasicCatalogueRoute, test::MakeBasicCatalogue({{2, 4}, {1, 50}}));
  Restart();
  const BasicAvatarInfo avatarInProgress = _avatars->GetBasicAvatarsInfo().at(1);
  EXPECT_EQ(std::tuple(avatarInProgress.Id, avatarInProgress.Order, avatarInProgress.Rules.at(1)),
            std::tuple(1u, 2u, 2u));
}

TEST_F(AvatarSync, AnAvatarFromTheServerIsUnlockedOnceTheCatalogueListsIt) {
  SetResponse(FetchUserAvatarsRoute,
              UserAvatarsResponseModel{{{1, "basic", 100}, {9, "basic", 900}, {2, "", 5}}, 42});
  Restart();
  EXPECT_EQ(GetSentHeader(FetchUserAvatarsRoute, "x-vard-from"), "");
  EXPECT_FALSE(Store().GetBasicModel(2)->IsUnlocked());
  EXPECT_TRUE(_avatars->SyncController().SetSyncData(serialization::Serialize(AvatarsSyncModels{}).value()));
  _responses.clear();
  SetResponse(BasicCatalogueRoute, test::MakeBasicCatalogue({{1, 2}, {9, 3}}));
  Restart();
  EXPECT_EQ(GetSentHeader(FetchUserAvatarsRoute, "x-vard-from"), "42");
  EXPECT_TRUE(Store().GetBasicModel(9)->IsUnlocked());
  EXPECT_EQ(Store().GetBasicModel(9)->ReceivedTimestamp, 900u);
  EXPECT_EQ(Store().GetRewardScreenModel(true), nullptr);
  EXPECT_FALSE(_requests.contains(PostUserAvatarsRoute));
}

TEST_F(AvatarSync, AServerErrorOnlyStopsRequestsToThatServer) {
  _responses[BasicCatalogueRoute] = {.status = 503};
  Restart({.Basic = true});
  WaitUntil("the retries end", [&] { return !_avatars->Basic()->CatalogController().IsUpdating(); });
  EXPECT_EQ(_avatars->BackendController().Catalog.ErrorCode, 503);
  _requests.clear();
  _avatars->Basic()->CatalogController().UpdateCatalog();
  _avatars->AddBasicAvatarProgress({{1, 2}});
  _avatars->SetUserAvatar(1, AvatarType::Basic);
  Wait(0.5);
  EXPECT_THAT(_requests, ElementsAre(testing::Key(PostUserAvatarsRoute),
                                     testing::Key("POST /profile/api/v2/profile/avatar")));
  EXPECT_FALSE(Store().GetModuleSaveFile()->BasicModels[0].Has(AvatarFlags::NeedSyncToUserProfile));
}

TEST_F(AvatarSync, SpecialAvatarsAreClaimedOnceAndStayInTheCatalogue) {
  Restart();
  SetResponse(SpecialCatalogueRoute,
              AvatarsCatalogResponseSpecialModel{{"https://cdn.example/"}, {{{5, "five"}}}});
  const AvatarId ids[]{5, 5, 7};
  _avatars->ClaimSpecialAvatars(ids, "croco");
  _avatars->ClaimSpecialAvatar(7, "again");
  Wait(0.5);
  const auto reports = TakeEvents("avatar_get");
  ASSERT_THAT(reports, SizeIs(2));
  EXPECT_EQ(reports[1].ToText(), R"({"avatar_id":7,"avatar_score":0,"lo_type":"croco","type":"Special"})");
  ASSERT_THAT(_requests[PostUserAvatarsRoute], SizeIs(1));
  EXPECT_THAT(serialization::TryDeserialize<UserClaimedAvatarsModel>(_requests[PostUserAvatarsRoute][0].body)
                  ->avatars,
              SizeIs(2));

  SetResponse(SpecialCatalogueRoute,
              AvatarsCatalogResponseSpecialModel{{"https://cdn.example/"}, {{{7, "seven"}}}});
  Restart();
  EXPECT_THAT(
      serialization::TryDeserialize<AvatarsCatalogRequestModel>(_requests[SpecialCatalogueRoute][0].body)
          ->ids,
      ElementsAre(5, 7));
  _responses.clear();
  Restart();
  EXPECT_THAT(_avatars->Special()->CatalogController().Catalog()->models, SizeIs(2));
  EXPECT_EQ(_avatars->ClaimAvatarInternal(AvatarType::General, {5}), nullptr);
}

TEST_F(AvatarSync, TheExportContainsTheBestKnownProgress) {
  Restart();
  _avatars->AddBasicAvatarProgress({{1, 7}});
  const std::uint32_t now = Store().GetBasicModel(1)->ReceivedTimestamp;
  using Models = std::vector<AvatarsBasicSyncModel>;
  const std::pair<Models, Models> cases[]{
      {{}, {{1, now, true, {{1, 2}}}, {2, 0, false, {{1, 5}}}}},
      {{{1, 0, false, {{1, 1}}}, {2, 100, true, {{1, 7}}}},
       {{1, now, true, {{1, 2}}}, {2, 100, true, {{1, 7}}}}},
      {{{1, 100, true, {}}, {2, 0, false, {{1, 3}}}}, {{1, 100, true, {{1, 2}}}, {2, 0, false, {{1, 5}}}}}};
  for (const auto& [storedModels, exported] : cases) {
    Store().Data.BasicSyncModels = storedModels;
    const base::Bytes syncData = _avatars->SyncController().GetSyncData().value();
    EXPECT_EQ(serialization::TryDeserialize<AvatarsSyncModels>(syncData)->BasicAvatars, exported);
  }
}

TEST_F(AvatarSync, TheImportAppliesUnlocksAndTheCurrentProgress) {
  Restart();
  const auto import = [&](const AvatarsSyncModels& syncData) {
    return _avatars->SyncController().SetSyncData(serialization::Serialize(syncData).value());
  };
  EXPECT_TRUE(import({{{2, 0, false, {{1, 6}}}}}));
  EXPECT_EQ(Store().GetBasicModel(2)->GetProgress().Current, 0u);
  EXPECT_TRUE(import({{{1, 100, true}, {2, 0, false, {{1, 6}}}}, {{12, 200}, {12, 300}}}));
  Wait(0.5);
  const AvatarsDataModel saved = Store().GetModuleSaveFile().value();
  EXPECT_EQ(saved.BasicModels[0].ReceivedTimestamp, 100u);
  EXPECT_EQ(saved.BasicModels[1].GetProgress(), (AvatarBasicModelProgress{6, 10, 6}));
  EXPECT_THAT(saved.SpecialModels, ElementsAre(AvatarSpecialModel{{12, 2, 200, 0}}))
      << "posted and confirmed";

  EXPECT_FALSE(_avatars->SyncController().SetSyncData({}));
  ExpectError("VardSerializer");
  EXPECT_FALSE(_avatars->SyncController().SetSyncData(base::AsBytes("no block")));
  EXPECT_THAT(TakeErrorReports(), ElementsAre("parse_error "));
}

TEST_F(AvatarSync, DisabledAvatarsReturnEmptyValues) {
  AvatarsController neverStarted;
  Restart({});
  for (AvatarsController* avatars : {&neverStarted, &*_avatars}) {
    avatars->AddBasicAvatarProgress({{1, 5}});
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
