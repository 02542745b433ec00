// Tests how the running game communicates with the tournament server.
#include <gmock/gmock.h>

#include "base/gzip.h"
#include "base/text.h"
#include "content/delivery/resources_provider.h"
#include "core/saves/data_provider.h"
#include "engine/engine.h"
#include "features/tournaments/backend/backend_controller.h"
#include "features/tournaments/event_controller.h"
#include "features/tournaments/screens/ui_controller.h"
#include "servers/frame/built_in_servers.h"
#include "tests/features/tournaments/competitor.h"

namespace tournaments {

namespace {

constexpr int Ok = 200, NotFound = 404;

using test::GetCurrentTournament;
using test::GetTournamentsModule;

class TournamentBackend : public test::ScenarioTest {
 protected:
  void AddScore(int score) { test::AddTournamentScore(*this, score); }
  void SendRequest() {
    GetTournamentsModule().BackendController().SendRequestToServer(RequestReason::click);
    Wait(0.5);
  }
  static core::IDataProvider& GetStore() { return core::ProjectContext::Get<core::IDataProvider>(); }
  // Preferences are written at most once a second. After this write, the game's next change stays in memory,
  // and is lost when the game is killed.
  static void DelayNextWriteOfPreferences() { GetStore().SetValue("another_key", 1); }
  std::vector<engine::SentRequest> TakeTournamentRequests() {
    auto requests = Engine().GetWeb().TakeSentRequests();
    std::erase_if(requests, [](const auto& request) { return !IsForTournamentServer(request); });
    return requests;
  }
  static std::string GetBody(const engine::SentRequest& request) {
    return request.body.empty() ? "" : std::string(base::AsText(*base::Decompress(request.body)));
  }
  // From now on, tournament requests receive this response, and all other requests fail.
  void SetResponse(std::string_view json, engine::Headers headers = {}) {
    const engine::ServerResponse response{.headers = std::move(headers), .body = {json.begin(), json.end()}};
    Engine().GetWeb().SetTransport(std::make_unique<engine::InProcessTransport>(
        Engine(), [response](const engine::SentRequest& request) {
          return IsForTournamentServer(request) ? response : engine::ServerResponse{.status = NotFound};
        }));
  }
  // Makes the server postpone the current tournament, which then starts in ten seconds and has no
  // leaderboards. Returns the start time.
  std::int64_t PostponeTournamentWithoutLeaderboards() {
    const std::int64_t startTime = GetTournamentsModule().Clock().ServerTimeStamp() + 10;
    const std::int64_t endTime = startTime + 900;
    SetResponse(base::Format(
        R"({{"tournament": {{"uuid": "week-2931", "info": {{"name": "n", "start_time": {0}, "end_time": {1}, "trophies": []}}}}}})",
        startTime, endTime));
    SendRequest();
    return startTime;
  }
  void WaitForTournamentStart() {
    WaitUntil("the start", [] { return GetCurrentTournament().State() == TournamentState::Active; });
  }
  // Reports a won level while the server's time isn't known, because the game has been in the background and
  // the server only returns errors.
  void AddScoreWithoutServerTime(int score) {
    Do("fail tournaments 500");
    StayAwayFor(5);
    AddScore(score);
  }
  // Deletes the downloaded bundle, and makes the CDN fail, so that the bundle can't be downloaded again.
  void DeleteBundle() {
    Do("fail cdn 404");
    Tap("tab_me");
    GetTournamentsModule().EventController().ResourcesLoader.ClearAllData();
    core::ProjectContext::Get<content::ResourcesProvider>().InvalidateResource("tournaments/fete.pack");
  }

 private:
  static bool IsForTournamentServer(const engine::SentRequest& request) {
    return request.address.ends_with("/2.0");
  }
};

TEST_F(TournamentBackend, FirstRequestContainsPlayerData) {
  test::StartWithTournament(*this, {.options = "--zone +05:30"});
  const engine::SentRequest firstRequest = TakeTournamentRequests().at(0);
  EXPECT_EQ(GetBody(firstRequest), R"({"timezone":5,"score_group":1})");
  EXPECT_EQ(GetHeaderValue(firstRequest.headers, "X-Vard-Action"), "session");
}

TEST_F(TournamentBackend, LaterRequestContainsLastErrorButNoKnownData) {
  test::StartWithTournament(*this);
  Do("fail tournaments 503");
  SendRequest();
  Do("fail tournaments none");
  TakeTournamentRequests();
  SendRequest();
  const engine::SentRequest laterRequest = TakeTournamentRequests().at(0);
  EXPECT_EQ(GetBody(laterRequest), "");
  EXPECT_EQ(laterRequest.status, Ok) << "the server must accept the signature of an empty body";
  EXPECT_THAT(GetHeaderValue(laterRequest.headers, "X-Vard-Last-Error"), testing::StartsWith("503"));
}

TEST_F(TournamentBackend, SendsOneRequestAfterHalfAnHour) {
  test::StartWithTournament(*this);
  TakeTournamentRequests();
  StayAwayFor(31 * test::Minute);
  Wait(1);
  EXPECT_EQ(TakeTournamentRequests().size(), 1U);
}

TEST_F(TournamentBackend, CountsEveryScoreOnceDespiteServerErrors) {
  test::StartWithTournament(*this);
  int expectedScore = 0;
  for (const char* failure : {"500", "hang", "cut", "garbage", "slow"}) {
    for (const bool isKilled : {false, true}) {
      SCOPED_TRACE(failure + std::string(isKilled ? ", killed" : ""));
      Do(std::string("fail tournaments ") + failure);
      AddScore(100);
      expectedScore += 100;
      if (isKilled) KillAndStart();
      Wait(6);
      Do("fail tournaments none");
      SendRequest();
      EXPECT_EQ(GetCurrentTournament().TotalScore(), expectedScore);
    }
  }
}

TEST_F(TournamentBackend, CountsOfflineWinWithNextRequest) {
  test::StartWithTournament(*this);
  setup.options = "--offline";
  KillAndStart();
  WaitFor("banner_tournament");
  AddScore(100);
  Do("network on");
  SendRequest();
  EXPECT_EQ(GetCurrentTournament().TotalScore(), 100);
}

TEST_F(TournamentBackend, CountsScoreOnceIfItIsSentAgainAfterKill) {
  test::StartWithTournament(*this);
  setup.options = "--offline";
  KillAndStart();
  WaitFor("banner_tournament");
  AddScore(100);
  DelayNextWriteOfPreferences();
  Do("network on");
  SendRequest();
  setup.options.clear();  // so that the next start is online
  Do("clock 1");          // slightly changes the difference between the device time and the server time
  KillAndStart();
  Wait(1);
  EXPECT_EQ(GetCurrentTournament().TotalScore(), 100) << "the score was sent before and after the kill";
}

TEST_F(TournamentBackend, KeepsScoreIfOnlyLoginPageHasResponded) {
  test::StartWithTournament(*this);
  SetResponse("<!doctype html><title>Welcome to our network</title>");
  AddScore(100);
  Quit();
  Start();
  Wait(1);
  EXPECT_EQ(GetCurrentTournament().TotalScore(), 100);
}

TEST_F(TournamentBackend, RequestsServerTimeBeforeItSendsScoreAndNotifiesOnce) {
  test::StartWithTournament(*this);
  AddScoreWithoutServerTime(100);
  int notifications = 0;
  const auto subscription = GetTournamentsModule().BackendController().OnResponseUpdated.Subscribe(
      [&](const auto&) { ++notifications; });
  SetResponse(R"({"tournament": {"uuid": "week-2931"}})",
              {{"X-Vard-Time", std::to_string(GetTournamentsModule().Clock().ServerTimeStamp())}});
  TakeTournamentRequests();
  SendRequest();
  const auto requests = TakeTournamentRequests();
  ASSERT_EQ(requests.size(), 2U);
  const engine::SentRequest& requestForServerTime = requests[0];
  const engine::SentRequest& requestWithScore = requests[1];
  EXPECT_EQ(GetBody(requestForServerTime), "");
  EXPECT_THAT(GetBody(requestWithScore), testing::HasSubstr(R"("score":100)"));
  EXPECT_EQ(notifications, 1);
}

TEST_F(TournamentBackend, SendsCorrectTimeOfWinIfDeviceClockIsWrong) {
  test::StartWithTournament(*this);
  const int fiveHoursInSeconds = 5 * 3600;
  Do("clock " + std::to_string(fiveHoursInSeconds));
  SendRequest();
  // Once the game has been in the background and offline, it no longer relies on the known difference between
  // the device time and the server time.
  Do("network off");
  StayAwayFor(5);
  const std::int64_t winTime =
      base::ToUnixTimestamp(core::ProjectContext::Get<servers::BuiltInServers>().Now());
  AddScore(452);
  StayAwayFor(10 * test::Minute);
  Do("network on");
  TakeTournamentRequests();
  SendRequest();
  const auto requests = TakeTournamentRequests();
  ASSERT_FALSE(requests.empty());
  const core::Json lastBody = core::Json::Parse(GetBody(requests.back())).value();
  const core::Json sentResult = lastBody.Get("games").Items().at(0);
  EXPECT_NEAR(sentResult.Get("time").AsNumber().value(), static_cast<double>(winTime), 1);
  EXPECT_EQ(GetCurrentTournament().TotalScore(), 452);
}

class TournamentOfTwoUsers : public TournamentBackend {
 protected:
  // The user "earlier" takes part in a tournament and has an unsent score. Then another user logs in.
  void StartAfterChangeOfUser() {
    test::StartWithTournament(*this);
    test::JoinTournament(*this, 100);
    GetStore().SetValue("TournamentsUserToken", "earlier");
    GetStore().SetValue(
        "TournamentsSavedGameResults",
        R"([{"ResultId":1,"Token":"earlier","Result":{"GameInfo":{"time":1773136800,"score":7},"hasServerTimeStamp":true}}])");
    Quit();
    Start();
    WaitFor("banner_tournament");
  }
};

TEST_F(TournamentOfTwoUsers, ScoreOfEarlierUserIsSentWithTheirToken) {
  StartAfterChangeOfUser();
  const engine::SentRequest requestForEarlierUser = TakeTournamentRequests().at(0);
  EXPECT_EQ(GetHeaderValue(requestForEarlierUser.headers, "X-Vard-Euid"), "earlier");
  EXPECT_EQ(GetBody(requestForEarlierUser), R"({"games":[{"time":1773136800,"score":7}]})");
  EXPECT_EQ(GetStore().GetValue<std::string>("TournamentsSavedGameResults"), "[]");
}

TEST_F(TournamentOfTwoUsers, NewUserHasNoStateOrProgressOfEarlierOne) {
  StartAfterChangeOfUser();
  const engine::SentRequest requestForNewUser = TakeTournamentRequests().at(1);
  EXPECT_EQ(GetHeaderValue(requestForNewUser.headers, "X-Vard-State"), "");
  EXPECT_FALSE(GetCurrentTournament().Data.Progress().VisitedLeaderboards);
}

TEST_F(TournamentBackend, SendsTournamentIdOfEarlierVersionOnce) {
  const std::string savedResponse = "TournamentsSingleRequest",
                    idSavedByEarlierVersion = "TournamentsTournament";
  test::StartWithTournament(*this);
  GetStore().Delete(savedResponse);
  GetStore().SetValue(idSavedByEarlierVersion, R"({"id":"old-1"})");
  Quit();
  Start();
  WaitFor("banner_tournament");
  const engine::SentRequest firstRequest = TakeTournamentRequests().at(0);
  EXPECT_EQ(GetHeaderValue(firstRequest.headers, "X-Vard-Action"), "upgrade");
  EXPECT_EQ(GetHeaderValue(firstRequest.headers, "X-Vard-Tournament"), "old-1");
  EXPECT_EQ(GetStore().GetValue<std::string>(idSavedByEarlierVersion), "null");
}

TEST_F(TournamentBackend, RemovesTournamentThatServerDoesNotKnow) {
  test::StartWithTournament(*this);
  test::JoinTournament(*this, 900'000);
  Tap("banner_tournament");
  Tap("info");
  SetResponse(R"({"tournament_result": {"uuid": "any", "status": "not.found"}})");
  SendRequest();
  Wait(1);
  EXPECT_FALSE(GetTournamentsModule().CurrentTournament());
  EXPECT_THAT(Stack(), testing::ElementsAre("start"));
  EXPECT_TRUE(CanTap("start"));
  SendRequest();  // repeats the request, now without a tournament
  EXPECT_THAT(GetStore().GetValue<std::string>("TournamentsSingleRequest"),
              testing::HasSubstr(R"("tournament":null,"tournament_result":null)"));
}

TEST_F(TournamentBackend, PostponedTournamentCannotBeOpened) {
  test::StartWithTournament(*this);
  PostponeTournamentWithoutLeaderboards();
  EXPECT_FALSE(GetTournamentsModule().UiController().OpenCurrentTournamentInfoScreen(
      {}, "test", TournamentsUiController::Update::Requested));
}

TEST_F(TournamentBackend, PostponedTournamentStartsOnTime) {
  test::StartWithTournament(*this);
  const std::int64_t startTime = PostponeTournamentWithoutLeaderboards();
  WaitForTournamentStart();
  EXPECT_EQ(GetTournamentsModule().Clock().ServerTimeStamp(), startTime + 1);
}

TEST_F(TournamentBackend, ShowsErrorIfThereAreNoLeaderboards) {
  test::StartWithTournament(*this);
  PostponeTournamentWithoutLeaderboards();
  WaitForTournamentStart();
  ToMenu();
  TakeTournamentRequests();
  GetTournamentsModule().UiController().OnBannerClicked();
  Wait(3);
  EXPECT_EQ(Screen(), "tournaments_issue_waiting_results");
  EXPECT_EQ(TakeTournamentRequests().size(), 1U) << "a click on the banner requests an update";
}

TEST_F(TournamentBackend, ToleratesServerTimesInMilliseconds) {
  test::StartWithTournament(*this);
  SetResponse(
      R"({"tournament": {"uuid": "week-2931",
          "info": {"name": "n", "start_time": 1773014400000, "end_time": 1773532800000, "trophies": []}}})",
      {{"X-Vard-Time", "1773136800000"}});
  SendRequest();
  Wait(5);
  EXPECT_EQ(GetCurrentTournament().State(), TournamentState::Pending);
  EXPECT_TRUE(CanTap("start"));
}

TEST_F(TournamentBackend, DownloadsDamagedBundleAgainAfterNextResponse) {
  const std::string fileThatIsNotABundle = "awards/tournaments/best-gold/thumbnail";
  Start({.overlay = R"({"server": {"tournaments": {"vgas": ")" + fileThatIsNotABundle + R"("}}})",
         .features = test::TournamentFeatures});
  Wait(2);
  EXPECT_FALSE(TakeEvents("tournaments_content_error").empty());
  EXPECT_FALSE(Sees("banner_tournament"));
  SendRequest();
  Wait(2);
  EXPECT_EQ(TakeEvents("tournaments_content_error").size(), 1U);
}

TEST_F(TournamentBackend, KeepsItsBundleUntilGameIsUpdated) {
  test::StartWithTournament(*this);
  setup.options = "--offline";
  for (const bool isUpdated : {false, true}) {
    const std::string earlierVersion = "0.1";
    if (isUpdated) GetStore().SetValue("TournamentsAppVersion", earlierVersion);
    Quit();
    Start();
    Wait(2);
    const bool hasBundle = GetTournamentsModule().UiController().CanShowUi();
    EXPECT_EQ(hasBundle, !isUpdated);
  }
}

TEST_F(TournamentBackend, AppliesLatestResponseWhenBundleIsLoaded) {
  test::StartWithTournament(*this);
  DeleteBundle();
  AddScore(100);
  Wait(1);
  EXPECT_EQ(TakeEvents("tournaments_download_error").size(), 1U);

  Do("fail cdn none");
  Do("fail content slow");  // delays the download of the bundle
  AddScore(20);
  AddScore(3);
  EXPECT_EQ(GetCurrentTournament().TotalScore(), 0) << "the bundle is still missing";
  WaitUntil("the bundle", [] { return GetTournamentsModule().UiController().CanShowUi(); });
  EXPECT_EQ(GetCurrentTournament().TotalScore(), 100 + 20 + 3);
}

}  // namespace

}  // namespace tournaments
