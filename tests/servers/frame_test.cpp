#include <gmock/gmock.h>

#include "base/gzip.h"
#include "servers/frame/rivals.h"
#include "servers/frame/rounds.h"
#include "servers/frame/servers.h"
#include "servers/frame/turns.h"
#include "tests/core/temporary_folder.h"
#include "tests/support/log_watch.h"

namespace servers {
namespace {

using core::Json;

class ServersFrameTest : public testing::Test {
 protected:
  ServersFrameTest() {
    base::WriteFileSafely(_folder.path / "served/packs/a b", "123456789");
    base::WriteFileSafely(_folder.path / "secret", "secret");
  }
  Response Ask(Method method, std::string address, engine::Headers headers = {},
               std::string_view body = {}) const {
    return _servers.Serve({method, std::move(address), std::move(headers), {body.begin(), body.end()}}, _now);
  }
  Call MakeCall() const {
    return {.serviceSettings = _offer, .files = _files, .stateFolder = _folder.path / "state"};
  }
  static int StatusOf(const std::function<void()>& step) {
    try {
      step();
      return 200;
    } catch (const RequestError& error) {
      return error.status;
    }
  }

  const core::TemporaryFolder _folder;
  test::LogWatch _log;
  const base::DateTime _now{2026, 3, 10, 10, 0, 0, base::DateKind::Utc};
  const Json _offer;
  const ServedFiles _files{_folder.path / "served"};
  const Servers _servers{{"http://root", _folder.path / "state", _folder.path / "served"}};
  const engine::Headers _device{{"x-vard-eaid", "app"},
                                {"x-vard-euid", "user"},
                                {"user-agent", "app/1"},
                                {"x-vard-platform", "android"},
                                {"x-vard-app-version", "1"},
                                {"x-vard-locale", "en"},
                                {"x-vard-screen-resolution", "1x2"},
                                {"x-vard-status", "published"},
                                {"x-vard-file-size", "2"},
                                {"Content-Type", "application/json"}};
};

TEST_F(ServersFrameTest, WhatIsWrongGetsTheStatusThatARealServerWouldGive) {
  using enum Method;
  struct Case {
    Method method;
    const char* address;
    int status;
    const char* body = "{}";
    engine::Headers changed = {};
  };
  for (const Case& each : {
           Case{Get, "/cdn/packs/a%20b?x=1", 200},
           Case{Get, "/cdn/packs/a%2", 400},
           Case{Get, "/cdn//packs/a%20b", 404},
           Case{Get, "/cdn/../secret", 404},
           Case{Get, "/cdn/%2e%2e/secret", 404},
           Case{Get, "/cdn/packs", 404},
           Case{Get, "/cdn", 404},
           Case{Put, "/cdn/packs/a%20b", 405},
           Case{Get, "/nobody/timestamp", 404},
           Case{Get, "", 404},
           Case{Post, "/content/api/v2/content", 200},
           Case{Post, "/content/api/v2/content", 400, "{"},
           Case{Post, "/content/api/v2/content", 400, "[]"},
           Case{Post, "/content/api/v2/content", 400, "{}", {{"x-vard-locale", ""}}},
           Case{Post, "/content/api/v2/content", 400, "{}", {{"Content-Encoding", "gzip"}}},
           Case{Put, "/support/db.sqlite", 200},
           Case{Put, "/support/db.sqlite", 400, "longer"},
           Case{Put, "/support/..%2fother", 400},
           Case{Put, "/support/secret", 400, "{}", {{"x-vard-euid", ".."}}},
       }) {
    engine::Headers headers = each.changed;
    headers.insert(_device.begin(), _device.end());
    EXPECT_EQ(Ask(each.method, each.address, headers, each.body).status, each.status)
        << each.address << each.body;
  }
  EXPECT_EQ(base::ReadText(_folder.path / "state/support/user/db.sqlite"), "{}");
  EXPECT_EQ(Ask(Post, "/content/api/v2/content", _device, std::string(2 << 20, ' ')).status, 413);
}

TEST_F(ServersFrameTest, ContentDeliveryListsOnlyWhatTheClientLacks) {
  const auto ask = [this](const std::string& tag) {
    engine::Headers headers = _device;
    headers["Content-Encoding"] = "gzip";
    const base::Bytes body = base::Compress(base::AsBytes(R"({"../secret":"","packs/a b":")" + tag + "\"}"));
    return *Json::Parse(
        base::AsText(Ask(Method::Post, "/content/api/v2/content", headers, base::AsText(body)).body));
  };
  const Json listed = ask("");
  ASSERT_EQ(listed.Items().size(), 1u);
  const std::string tag = *listed.Items()[0].Get("etag").AsText();
  EXPECT_EQ(ask(tag).ToText(), "[]");
  EXPECT_EQ(Ask(Method::Get, "/cdn/packs/a%20b", {{"If-None-Match", tag}}).status, 304);
  EXPECT_EQ(_files.Crc("packs/a b"), 0xCBF43926);

  base::WriteFileSafely(_folder.path / "served/packs/a b", "newer");
  EXPECT_EQ(ask(tag).Items().size(), 1u);
  EXPECT_NE(_files.Crc("packs/a b"), 0xCBF43926);
  EXPECT_THAT(_files.ListFiles("packs"), testing::ElementsAre("packs/a b"));
}

TEST_F(ServersFrameTest, AnAnswerIsNotModifiedWhileItsBodyIsTheSame) {
  Call call = MakeCall();
  call.headers["if-none-match"] =
      call.RespondIfChanged(TextResponse("one"), "x-vard-etag").headers.at("x-vard-etag");
  EXPECT_EQ(call.RespondIfChanged(TextResponse("one")).status, 304);
  EXPECT_EQ(call.RespondIfChanged(TextResponse("two")).status, 200);
}

TEST_F(ServersFrameTest, StateIsKeptByNameAndStaysInItsFolder) {
  MakeCall().Save("scores/ann", std::vector{1, 2});
  EXPECT_THAT(MakeCall().Load<std::vector<int>>("scores/ann"), testing::ElementsAre(1, 2));
  EXPECT_THAT(MakeCall().Load<std::vector<int>>("scores/bob"), testing::IsEmpty());
  for (const char* name : {"", "../ann", "/ann", "a.b"})
    EXPECT_EQ(StatusOf([&] { MakeCall().Save(name, 1); }), 400) << name;

  std::filesystem::create_symlink("/dev/full", _folder.path / "state/scores/ann.json.new");
  EXPECT_EQ(StatusOf([&] { MakeCall().Save("scores/ann", 3); }), 500);
  _log.Expect("unreadable file");
  EXPECT_EQ(MakeCall().Load<int>("scores/ann"), 0);
  EXPECT_EQ(base::ReadText(_folder.path / "state/scores/ann.json.broken"), "[1,2]");
}

TEST_F(ServersFrameTest, TurnsGoOnFromWhereTheyAreWhenAnotherThingJoins) {
  const auto turnOf = [this](int round, std::size_t things) {
    return ChooseInTurn(MakeCall(), "stories", round, things, /*firstItem*/ 1);
  };
  EXPECT_EQ(turnOf(7, 3), 1);
  EXPECT_EQ(turnOf(8, 3), 2);
  EXPECT_EQ(turnOf(8, 4), 2);
  EXPECT_EQ(turnOf(9, 4), 3);
  EXPECT_EQ(turnOf(11, 4), 1) << "after a round that nobody asked for";
  EXPECT_EQ(turnOf(7, 4), 1);
}

TEST(Rounds, FollowFromTheTimeAlone) {
  constexpr Rounds Weekly{.interval = 7 * Day, .duration = 6 * Day};
  constexpr std::int64_t Monday = 1773014400;  // 9 March 2026
  EXPECT_EQ(Weekly.FindRound(Monday).start, Monday);
  EXPECT_EQ(Weekly.FindRound(Monday - 1).number, Weekly.FindRound(Monday).number - 1);
  EXPECT_TRUE(Weekly.FindRound(Monday + 6 * Day - 1).Contains(Monday + 6 * Day - 1));
  EXPECT_FALSE(Weekly.FindRound(Monday + 6 * Day).Contains(Monday + 6 * Day));
  EXPECT_EQ(Weekly.FindRound(0).number, -1);
}

TEST(Rivals, PlayTheSameGamesWheneverOneLooksAndSleepAtNight) {
  constexpr std::int64_t Start = 1773014400, End = Start + 60 * Day;
  std::set<std::string> names;
  double expectedGames = 0, games = 0;
  for (const Rival& rival : MakeRivals(CalculateSeed("ann", 7), 100)) {
    names.insert(rival.name);
    const std::int64_t between = Start + 9 * Day + 12345;
    EXPECT_EQ(rival.SimulateScore(Start, between) + rival.SimulateScore(between, End),
              rival.SimulateScore(Start, End));
    expectedGames += 60 * rival.gamesPerDay;
    for (const RivalGame& game : rival.SimulateGames(Start, End)) {
      const std::int64_t hour = (game.time + rival.utcOffset) % Day / Hour;
      ASSERT_TRUE(hour >= 7 || hour < 1) << hour;
      ++games;
    }
  }
  EXPECT_EQ(names.size(), 100u);
  EXPECT_NEAR(games / expectedGames, 1, 0.05);
  EXPECT_NE(MakeRivals(CalculateSeed("ann", 7), 1)[0].seed, MakeRivals(CalculateSeed("ann", 8), 1)[0].seed);
}

TEST(Rivals, AreNoWeakerAfterARoundOfRest) {
  const auto usualOf = [](std::vector<double> rounds) { return EstimateUsualScore(rounds); };
  EXPECT_EQ(usualOf({}), 0);
  EXPECT_EQ(usualOf({0, 0, 0, 0}), 0);
  EXPECT_EQ(usualOf({50, 50, 50, 50}), 50);
  EXPECT_EQ(usualOf({50, 0, 50, 0}), 50);
  EXPECT_GT(usualOf({50, 5, 50, 5}), 45);
}

TEST(Rivals, AreWeakerTwoRoundsAfterThePlayerBeganToPlayLess) {
  EXPECT_GT(EstimateUsualScore(std::vector<double>{50, 50, 50, 20}), 40);
  EXPECT_EQ(EstimateUsualScore(std::vector<double>{50, 50, 20, 20}), 20);
  EXPECT_GT(EstimateUsualScore(std::vector<double>{50, 50, 0, 20}), 40)
      << "a round of rest is none of the two";
}

}  // namespace
}  // namespace servers
