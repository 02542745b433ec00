#include <gmock/gmock.h>

#include "base/gzip.h"
#include "base/text.h"
#include "features/tournaments/wire/response_rules.h"
#include "servers/frame/servers.h"
#include "servers/tournaments/standings.h"
#include "tests/core/temporary_folder.h"
#include "tests/support/log_watch.h"

namespace servers {
namespace {

class TournamentsServer : public testing::Test {
 protected:
  Response Post(const std::string& state, const std::string& body, const std::string& salt = "s") const {
    const engine::Headers headers = tournaments::BuildHeaders({_user, state}, {"app", "1", {}, salt}, body);
    return _servers.Serve({Method::Post, "/tournaments/2.0", headers, {body.begin(), body.end()}},
                          base::UnixTimeStampToDateTime(static_cast<double>(_time)));
  }
  static tournaments::BackendSingleResponse ReplyOf(const Response& response) {
    return core::FromJson<tournaments::BackendSingleResponse>(
               base::AsText(base::Decompress(response.body).value_or(response.body)))
        .value();
  }
  static int TotalOf(const Response& response) {
    return ReplyOf(response).FinishedOrRunningTournament().value().scores.value().back().ts;
  }
  static std::string StateOf(const Response& response) {
    return GetHeaderValue(response.headers, "X-Vard-State");
  }
  static std::string ToBody(const std::vector<tournaments::TournamentsGameRequest>& games) {
    return R"({"games":)" + core::ToJson(games) + "}";
  }
  std::string Games(std::initializer_list<int> scores) const {
    std::vector<tournaments::TournamentsGameRequest> games;
    for (const int score : scores) games.push_back({_week.start + Hour, score});
    return ToBody(games);
  }

  // What a client keeps between two requests, and the results that it has received, for example "week-2931:
  // 3".
  struct Client {
    std::string state;
    std::optional<tournaments::BackendSingleResponse> known;
    std::vector<std::string> told;
  };
  // Sends a request. If the client can't use the response, it keeps its previous data, and the function
  // returns false.
  bool Ask(Client& client, const std::string& body = "") const {
    const Response response = Post(client.state, body);
    if (response.status != 200) return false;
    const auto reply = tournaments::BuildResponseData(core::ToJson(ReplyOf(response)), client.known);
    if (!reply) return false;
    client.state = StateOf(response);
    client.known = tournaments::MergeResponse(client.known, *reply);
    const auto result = std::exchange(client.known.value().tournament_result, {});
    if (result && result->scores && result->scores->back().ts > 0)
      client.told.push_back(base::Format("{0}: {1}", result->uuid, result->scores->back().ts));
    return true;
  }

  const core::TemporaryFolder _folder;
  test::LogWatch _log;
  const Round _week = TournamentRounds.GetRound(2931);
  std::int64_t _time = _week.start + Day;
  std::string _user = "user";
  const Servers _servers{{"http://root", _folder.path / "state", _folder.path / "served",
                          *core::Json::Parse(R"({"tournaments": {"salt": "s"}})")}};
};

TEST_F(TournamentsServer, RefusesWhatIsWrong) {
  EXPECT_EQ(Post("", "", "another").status, 403);
  for (const char* body :
       {"[]", "{", R"({"timezone":13})", R"({"games":[{"time":5,"score":-1}]})", R"({"games":3})"})
    EXPECT_EQ(Post("", body).status, 400) << body;
}

TEST_F(TournamentsServer, TakesGamesOnceUnderOneState) {
  const std::string first = StateOf(Post("", ""));
  EXPECT_EQ(TotalOf(Post(first, Games({1, 1}))), 2);
  const Response again = Post(first, Games({1, 1, 10}));
  EXPECT_EQ(TotalOf(again), 12);
  EXPECT_EQ(TotalOf(Post(StateOf(again), Games({1}))), 13) << "the client knew that the others were taken";
}

TEST_F(TournamentsServer, GivesAResultUntilTheClientHasIt) {
  const std::string state = StateOf(Post("", Games({1})));
  _time += 30 * Day;
  for (int time = 0; time < 2; ++time) {
    const auto reply = ReplyOf(Post(state, Games({900'000})));
    ASSERT_EQ(reply.tournament_result.value().achievements.value().size(), 2U)
        << "a late game counts for its own week";
    EXPECT_EQ(reply.tournament_result->scores->back().ts, 900'001);
    EXPECT_EQ(reply.tournament_result->achievements->at(0).award, "100293101");
    EXPECT_EQ(reply.tournament.value().info.value().name, "fete_2935");
  }
  const std::string next = StateOf(Post(state, ""));
  EXPECT_FALSE(ReplyOf(Post(next, "")).tournament_result);
  _time -= 30 * Day;
  EXPECT_TRUE(ReplyOf(Post(next, "")).IsTournamentMissing());
}

TEST_F(TournamentsServer, KeepsAWeekThroughALookAtTheNext) {
  const std::string state = StateOf(Post("", Games({1})));
  _time += 7 * Day;
  const std::string ahead = StateOf(Post(state, ""));
  Post(ahead, "");
  _time -= 7 * Day;
  EXPECT_EQ(TotalOf(Post("", "")), 1);
}

TEST_F(TournamentsServer, TellsEachResultOnceWhateverTheClockDoes) {
  struct Case {
    const char* name;
    // One pair for each start of the game: the week, relative to the first one, and the number of wins in it.
    std::vector<std::pair<int, int>> starts;
    std::vector<std::string> results;  // the week and the total points in it
  };
  for (const auto& [name, starts, results] :
       {Case{"a right clock", {{0, 2}, {0, 1}, {1, 1}, {2, 0}}, {"week-2931: 3", "week-2932: 1"}},
        {"years behind", {{0, 2}, {-360, 0}, {1, 0}, {2, 0}}, {"week-2931: 2"}},
        {"behind again", {{0, 2}, {-360, 0}, {0, 1}, {-360, 0}, {1, 0}, {2, 0}}, {"week-2931: 3"}},
        {"further behind", {{0, 2}, {-9, 0}, {-360, 0}, {1, 0}, {2, 0}}, {"week-2931: 2"}},
        {"behind in two weeks", {{0, 2}, {-9, 0}, {1, 1}, {-9, 0}, {2, 0}}, {"week-2931: 2", "week-2932: 1"}},
        {"in a week that was played", {{0, 2}, {1, 1}, {0, 0}, {2, 0}}, {"week-2931: 2", "week-2932: 1"}},
        {"games in a wrong week", {{0, 2}, {-9, 1}, {1, 0}}, {"week-2922: 1", "week-2931: 2"}},
        {"games in five wrong weeks",
         {{0, 2}, {-9, 1}, {-10, 1}, {-11, 1}, {-12, 1}, {-13, 1}, {1, 0}, {1, 0}},
         {"week-2918: 1", "week-2919: 1", "week-2920: 1", "week-2921: 1", "week-2922: 1", "week-2931: 2"}},
        {"ahead", {{0, 2}, {9, 0}, {0, 0}, {1, 0}}, {"week-2931: 2"}},
        {"ahead, and games since", {{0, 2}, {9, 1}, {0, 1}, {1, 0}}, {"week-2931: 2", "week-2931: 3"}},
        {"ahead, then behind", {{0, 2}, {9, 1}, {-9, 0}, {1, 1}, {2, 0}}, {"week-2931: 2", "week-2932: 1"}},
        {"ahead, then behind, in one week", {{0, 2}, {9, 0}, {-9, 0}, {0, 0}, {1, 0}}, {"week-2931: 2"}}}) {
    SCOPED_TRACE(name);
    _user += "x";
    Client client;
    for (const auto& [week, wins] : starts) {
      _time = _week.start + week * 7 * Day + Hour;
      std::vector<tournaments::TournamentsGameRequest> games(wins, {_time, 1});
      for (int request = 0; request < 5; ++request, ++_time)
        ASSERT_TRUE(Ask(client, ToBody(std::exchange(games, {}))));
    }
    EXPECT_EQ(client.told, results);
  }
}

TEST_F(TournamentsServer, ADamagedStateCostsNoGameAndNoResult) {
  const auto play = [&](const char* damaged, int wins, int weeksLater, bool isNextWinLate) {
    _user += "x";
    _time = _week.start + Day;
    Client client;
    EXPECT_TRUE(Ask(client, ToBody({static_cast<std::size_t>(wins), {_time, 1}})));
    if (damaged) client.state = damaged;
    _time += weeksLater * 7 * Day;
    EXPECT_TRUE(Ask(client, ToBody({{isNextWinLate ? _week.start + Hour : _time, 10}})));
    _time = _week.start + 14 * Day;
    EXPECT_TRUE(Ask(client));
    return client.told;
  };
  for (const auto& [wins, weeksLater, isNextWinLate] :
       {std::tuple{2, 0, false}, {0, 0, false}, {2, 1, false}, {2, 1, true}, {0, 1, false}, {0, 1, true}})
    for (const char* state : {"2931/1", "r931.1", "2931.q", "2931.1.", "-931.1"}) {
      SCOPED_TRACE(
          base::Format("{0}: {1} wins, {2} weeks later, {3}", state, wins, weeksLater, isNextWinLate));
      EXPECT_EQ(play(state, wins, weeksLater, isNextWinLate), play(nullptr, wins, weeksLater, isNextWinLate));
    }
}

TEST_F(TournamentsServer, CountsLateGamesForAWeekThatTheClientHadToLeave) {
  const std::string state = StateOf(Post("", Games({1})));
  _time -= 70 * Day;
  const std::string behind = StateOf(Post(state, ""));
  _time += 77 * Day;
  const std::string back = StateOf(Post(behind, Games({1})));
  EXPECT_EQ(TotalOf(Post(back, "")), 2);
}

TEST_F(TournamentsServer, MatchesTheRivalsToTheLatestGameFromThenOn) {
  const auto rivals = [&](const std::string& games) {
    auto rows = ReplyOf(Post("", games)).FinishedOrRunningTournament().value().scores.value();
    rows.pop_back();
    return rows;
  };
  const auto shown = rivals(Games({1'000}));
  EXPECT_EQ(core::ToJson(rivals(Games({50'000}))), core::ToJson(shown));
  _time += 3 * Day;
  EXPECT_GT(std::ranges::max(rivals(""), {}, &tournaments::TournamentLeaderboardResponse::ms).ms, 50'000);
}

TEST(TournamentStandings, RewardAFewGoodGamesADayAndNotOneAWeekAtAnyStrength) {
  const auto shareWithTrophy = [](std::string_view board, int score, int gamesPerDay, int days) {
    int trophies = 0;
    for (int number = 2930; number < 2970; ++number) {
      const Round round = TournamentRounds.GetRound(number);
      Participant player{"user", "me", {}, Points{}};
      for (int game = 0; game < gamesPerDay * days; ++game) {
        const std::int64_t time = round.start + game / gamesPerDay * Day + game;
        player.games.push_back({time, score, time});
      }
      trophies += static_cast<int>(
          std::ranges::count(MakeTournamentResponse({}, round, player, round.end).achievements.value(), board,
                             &tournaments::AchievementResponse::type));
    }
    return trophies / 40.0;
  };
  for (const int score : {9'500, 18'000, 50'000}) {
    EXPECT_GT(shareWithTrophy("total_score", score, 3, 7), 0.8) << score;
    EXPECT_EQ(shareWithTrophy("total_score", score, 1, 1), 0) << score;
    EXPECT_LT(shareWithTrophy("max_score", score, 3, 7), 0.5) << score;
  }
}

TEST(TournamentGroup, EverybodyWinsAGameAndNobodyDozensADay) {
  for (const Points usualPoints : {Points{90'000, 9'400}, {600'000, 18'400}, {180'000, 50'000}})
    for (int number = 2930; number < 2950; ++number) {
      const Round round = TournamentRounds.GetRound(number);
      for (const Opponent& opponent : SimulateOpponents(round, {"user", "me", {}, usualPoints}, round.end))
        EXPECT_THAT(opponent.games.size(), testing::AllOf(testing::Ge(1U), testing::Le(7U * 20)))
            << opponent.name << ", of a group for " << usualPoints.total;
    }
}

}  // namespace
}  // namespace servers
