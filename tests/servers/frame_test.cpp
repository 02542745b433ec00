/*
 * Checks what the servers have in common: request handling, file delivery, saved state, choice in
 * turn, rounds and simulated rivals. Tests of the fixture either pass a whole request through
 * `Send` to `Servers::Serve` and look at the response, or use the helpers behind it directly,
 * through `MakeCall` and `_files`. Both ways share one temporary folder, with the files to deliver
 * in `served` and saved data in `state`. The tests of rounds and rivals need no folder and call
 * functions with fixed inputs.
 */
#include <gmock/gmock.h>

#include "base/gzip.h"
#include "servers/frame/past_rounds.h"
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
  // The members exist before this body runs, so `_files` and `_servers` are built while the folder
  // has no served file yet. `secret` lies beside `served`, so a path that climbs out of the served
  // folder would reach a real file.
  ServersFrameTest() {
    base::WriteFileSafely(_folder.path / "served/packs/a b", "123456789");
    base::WriteFileSafely(_folder.path / "secret", "secret");
  }
  Response Send(Method method, std::string address, engine::Headers headers = {},
                std::string_view body = {}) const {
    return _servers.Serve({method, std::move(address), std::move(headers), {body.begin(), body.end()}}, _now);
  }
  Call MakeCall() const {
    return {.serviceSettings = _offer, .files = _files, .stateFolder = _folder.path / "state"};
  }
  // An action that throws nothing counts as 200. Exceptions other than RequestError pass through
  // and fail the test.
  static int GetStatusOf(const std::function<void()>& action) {
    try {
      action();
      return 200;
    } catch (const RequestError& error) {
      return error.status;
    }
  }

  // This has to stay the first member: the initializers below take their paths from it, and it is
  // destroyed after them.
  const core::TemporaryFolder _folder;
  test::LogWatch _log;
  const base::DateTime _now{2026, 3, 10, 10, 0, 0, base::DateKind::Utc};
  const Json _offer;
  const ServedFiles _files{_folder.path / "served"};
  const Servers _servers{{"http://root", _folder.path / "state", _folder.path / "served"}};
  // The file size of 2 is the length of the body `{}`. That is why an upload of `longer`, with six
  // bytes, is refused.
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

TEST_F(ServersFrameTest, RespondsWithTheStatusOfARealServer) {
  using enum Method;
  struct Case {
    Method method;
    const char* address;
    int status;
    const char* body = "{}";
    engine::Headers changedHeaders = {};
  };
  for (const Case& request : {
           // `%2e%2e` decodes to `..` and `..%2fother` to `../other`, so encoding must not hide a
           // step out of the folder. `a%2` ends in the middle of an escape, and the gzip case
           // sends a body that isn't compressed.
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
    engine::Headers headers = request.changedHeaders;
    // Inserting leaves existing keys alone, so the headers of a case win over those of the device.
    headers.insert(_device.begin(), _device.end());
    EXPECT_EQ(Send(request.method, request.address, headers, request.body).status, request.status)
        << request.address << request.body;
  }
  // The later upload of `longer` to the same address was refused and must not have touched the
  // stored file.
  EXPECT_EQ(base::ReadText(_folder.path / "state/support/user/db.sqlite"), "{}");
  EXPECT_EQ(Send(Post, "/content/api/v2/content", _device, std::string(2 << 20, ' ')).status, 413);
}

TEST_F(ServersFrameTest, ContentDeliveryListsOnlyFilesThatTheClientDoesNotHave) {
  // The client's list also names `../secret`, a file that exists outside the served folder. A
  // response with exactly one entry therefore shows that it was left out.
  const auto requestList = [this](const std::string& knownTag) {
    engine::Headers headers = _device;
    headers["Content-Encoding"] = "gzip";
    const std::string knownFiles = R"({"../secret":"","packs/a b":")" + knownTag + "\"}";
    const base::Bytes body = base::Compress(base::AsBytes(knownFiles));
    const Response response = Send(Method::Post, "/content/api/v2/content", headers, base::AsText(body));
    return *Json::Parse(base::AsText(response.body));
  };
  const Json newFiles = requestList("");
  ASSERT_EQ(newFiles.Items().size(), 1u);
  const std::string tag = *newFiles.Items()[0].Get("etag").AsText();
  EXPECT_EQ(requestList(tag).ToText(), "[]");
  EXPECT_EQ(Send(Method::Get, "/cdn/packs/a%20b", {{"If-None-Match", tag}}).status, 304);

  base::WriteFileSafely(_folder.path / "served/packs/a b", "changed");
  EXPECT_EQ(requestList(tag).Items().size(), 1u);
}

TEST_F(ServersFrameTest, ServedFilesAreListedWithTheirCurrentChecksum) {
  constexpr std::uint32_t CrcOfOldContent = 0xCBF43926;
  EXPECT_EQ(_files.Crc("packs/a b"), CrcOfOldContent);
  // The same `_files` object is asked again, so a checksum remembered from the first call would
  // fail here.
  base::WriteFileSafely(_folder.path / "served/packs/a b", "changed");
  EXPECT_NE(_files.Crc("packs/a b"), CrcOfOldContent);
  EXPECT_THAT(_files.ListFiles("packs"), testing::ElementsAre("packs/a b"));
}

TEST_F(ServersFrameTest, AResponseIsNotModifiedWhileItsBodyIsTheSame) {
  Call call = MakeCall();
  // The right side of an assignment is evaluated first, so the first response is made before the
  // call has an `if-none-match` header. The tag is then sent back as a client would do it.
  call.headers["if-none-match"] =
      call.RespondIfChanged(TextResponse("one"), "x-vard-etag").headers.at("x-vard-etag");
  EXPECT_EQ(call.RespondIfChanged(TextResponse("one")).status, 304);
  EXPECT_EQ(call.RespondIfChanged(TextResponse("two")).status, 200);
}

TEST_F(ServersFrameTest, StateIsSavedUnderItsNameWithinItsFolder) {
  MakeCall().Save("scores/ann", std::vector{1, 2});
  EXPECT_THAT(MakeCall().Load<std::vector<int>>("scores/ann"), testing::ElementsAre(1, 2));
  EXPECT_THAT(MakeCall().Load<std::vector<int>>("scores/bob"), testing::IsEmpty());
  for (const char* invalidName : {"", "../ann", "/ann", "a.b"})
    EXPECT_EQ(GetStatusOf([&] { MakeCall().Save(invalidName, 1); }), 400) << invalidName;
}

TEST_F(ServersFrameTest, AFullDiskIsAServerErrorAndKeepsTheOldState) {
  MakeCall().Save("scores/ann", std::vector{1, 2});
  const base::Path temporaryFile = _folder.path / "state/scores/ann.json.new";
  // Every write to `/dev/full` fails as if the disk were full, and the link puts it where the new
  // state is written before it replaces the old one. Creating the link needs the folder from the
  // first save, and it would throw if that save had left its temporary file behind.
  std::filesystem::create_symlink("/dev/full", temporaryFile);
  EXPECT_EQ(GetStatusOf([&] { MakeCall().Save("scores/ann", 3); }), 500);
  EXPECT_THAT(MakeCall().Load<std::vector<int>>("scores/ann"), testing::ElementsAre(1, 2));
}

TEST_F(ServersFrameTest, StateOfAnotherTypeIsRenamedAndReplacedByADefault) {
  MakeCall().Save("scores/ann", std::vector{1, 2});
  _log.Expect("unreadable file");
  EXPECT_EQ(MakeCall().Load<int>("scores/ann"), 0);
  EXPECT_EQ(base::ReadText(_folder.path / "state/scores/ann.json.broken"), "[1,2]");
}

TEST_F(ServersFrameTest, ItemsContinueToTakeTurnsAfterANewOneWasAdded) {
  const auto chooseStory = [this](int round, std::size_t storyCount) {
    const int storyOfFirstRequestedRound = 1;
    return ChooseInTurn(MakeCall(), "stories", round, storyCount, storyOfFirstRequestedRound);
  };
  // Round 7 is the first one requested and gets story 1, and later rounds count on from there.
  // With four stories, round 9 gets 2 + 1 = 3, where three stories would have led back to 0. Round
  // 11 is two rounds later: (3 + 2) % 4 = 1.
  EXPECT_EQ(chooseStory(7, 3), 1);
  EXPECT_EQ(chooseStory(8, 3), 2);
  EXPECT_EQ(chooseStory(8, 4), 2) << "a round keeps its story";
  EXPECT_EQ(chooseStory(9, 4), 3) << "this is the new story";
  EXPECT_EQ(chooseStory(11, 4), 1) << "round 10 has story 0 even if nobody requests it";
  EXPECT_EQ(chooseStory(7, 4), 1);
}

TEST(Rounds, AreFoundByTheirTime) {
  // A round lasts six of its seven days, so Sunday still belongs to a round by number but lies
  // outside its playing time. The end is exclusive: `Sunday - 1` is the last second inside. Time 0
  // is a Thursday, four days before round 0, so the number has to be rounded down to -1, not
  // towards zero.
  constexpr Rounds WeeklyRounds{.interval = 7 * Day, .duration = 6 * Day};
  constexpr std::int64_t Monday = 1773014400, Sunday = Monday + 6 * Day;  // 9 and 15 March 2026
  EXPECT_EQ(WeeklyRounds.FindRound(Monday).start, Monday);
  EXPECT_EQ(WeeklyRounds.FindRound(Monday - 1).number, WeeklyRounds.FindRound(Monday).number - 1);
  EXPECT_TRUE(WeeklyRounds.FindRound(Sunday - 1).Contains(Sunday - 1));
  EXPECT_FALSE(WeeklyRounds.FindRound(Sunday).Contains(Sunday));
  EXPECT_EQ(WeeklyRounds.FindRound(0).number, -1) << "round 0 begins on the first Monday of 1970";
}

constexpr std::int64_t RivalsStart = 1773014400, RivalsEnd = RivalsStart + 60 * Day;

TEST(Rivals, HaveDifferentNamesAndScoresThatAddUpOverTime) {
  // The odd offset cuts the period in the middle of a day. The sums match only if no game is lost
  // or counted twice at the cut.
  const std::int64_t between = RivalsStart + 9 * Day + 12345;
  std::set<std::string> names;
  for (const Rival& rival : MakeRivals(CalculateSeed("ann", 7), 100)) {
    names.insert(rival.name);
    EXPECT_EQ(rival.SimulateScore(RivalsStart, between) + rival.SimulateScore(between, RivalsEnd),
              rival.SimulateScore(RivalsStart, RivalsEnd));
  }
  EXPECT_EQ(names.size(), 100u);
  EXPECT_NE(MakeRivals(CalculateSeed("ann", 7), 1)[0].seed, MakeRivals(CalculateSeed("ann", 8), 1)[0].seed);
}

TEST(Rivals, PlayAsOftenAsExpectedButNotAtNight) {
  double expectedGames = 0, games = 0;
  for (const Rival& rival : MakeRivals(CalculateSeed("ann", 7), 100)) {
    // The 60 has to match the days between RivalsStart and RivalsEnd.
    expectedGames += 60 * rival.gamesPerDay;
    for (const RivalGame& game : rival.SimulateGames(RivalsStart, RivalsEnd)) {
      // For example, 22:30 UTC with an offset of two hours is 88200 seconds, which is 1800 after
      // `% Day` and so hour 0, still awake. An hour later it is hour 1, and a game would fail the
      // test.
      const std::int64_t localHour = (game.time + rival.utcOffset) % Day / Hour;
      const bool isAwake = localHour >= 7 || localHour < 1;
      ASSERT_TRUE(isAwake) << localHour;
      ++games;
    }
  }
  EXPECT_NEAR(games / expectedGames, 1, 0.05);
}

TEST(Rivals, DoNotBecomeWeakerAfterARoundWithoutGames) {
  using Scores = std::vector<double>;
  EXPECT_EQ(EstimateUsualScore(Scores{}), 0);
  EXPECT_EQ(EstimateUsualScore(Scores{0, 0, 0, 0}), 0);
  EXPECT_EQ(EstimateUsualScore(Scores{50, 50, 50, 50}), 50);
  // Rounds without points are skipped, not averaged in. In the next case the weak rounds do count,
  // but no two of them follow each other, so the estimate stays close to 50.
  EXPECT_EQ(EstimateUsualScore(Scores{50, 0, 50, 0}), 50);
  EXPECT_GT(EstimateUsualScore(Scores{50, 5, 50, 5}), 45);
}

TEST(Rivals, BecomeWeakerAfterTwoRoundsWithFewerGames) {
  EXPECT_GT(EstimateUsualScore(std::vector<double>{50, 50, 50, 20}), 40);
  // The last entry is the latest round. Two weak rounds in a row pull the estimate down to their
  // level, while the single one above does not.
  EXPECT_EQ(EstimateUsualScore(std::vector<double>{50, 50, 20, 20}), 20);
  EXPECT_GT(EstimateUsualScore(std::vector<double>{50, 50, 0, 20}), 40)
      << "a round of rest is none of the two";
}

}  // namespace
}  // namespace servers
