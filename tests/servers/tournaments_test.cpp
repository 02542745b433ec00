/*
 * Tests the tournaments server through whole requests, and the functions that make standings and
 * opponents directly. The fixture posts a body with matching headers at the time `_time`, for the
 * player `_user`; tests move the clock or change the player between requests. Each response
 * carries a state in the header `X-Vard-State`, which the client sends back next time, so sending
 * an older state again plays a client that missed a response. `Client` and `Send` do this
 * bookkeeping for longer courses. The last tests simulate many weeks without a server or a folder.
 */
#include <gmock/gmock.h>

#include "base/gzip.h"
#include "base/text.h"
#include "features/tournaments/wire/response_rules.h"
#include "servers/awards/award_ids.h"
#include "servers/frame/servers.h"
#include "servers/tournaments/standings.h"
#include "tests/core/temporary_folder.h"
#include "tests/support/log_watch.h"

namespace servers {
namespace {

class TournamentsServer : public testing::Test {
 protected:
  // The default salt is the one in the settings of `_servers`. The headers are built from the body
  // and the salt, and another salt leads to status 403.
  Response Post(const std::string& state, const std::string& body, const std::string& salt = "s") const {
    const engine::Headers headers = tournaments::BuildHeaders({_user, state}, {"app", "1", {}, salt}, body);
    return _servers.Serve({Method::Post, "/tournaments/2.0", headers, {body.begin(), body.end()}},
                          base::UnixTimeStampToDateTime(static_cast<double>(_time)));
  }
  static tournaments::BackendSingleResponse ParseResponse(const Response& response) {
    // If the body can't be decompressed, it is read as plain JSON. A body that doesn't parse makes
    // `value()` throw, which fails the test.
    return core::FromJson<tournaments::BackendSingleResponse>(
               base::AsText(base::Decompress(response.body).value_or(response.body)))
        .value();
  }
  static int FindTotalScore(const Response& response) {
    return ParseResponse(response).FinishedOrRunningTournament().value().scores.value().back().ts;
  }
  static std::string GetState(const Response& response) {
    return GetHeaderValue(response.headers, "X-Vard-State");
  }
  static std::string CreateBody(const std::vector<tournaments::TournamentsGameRequest>& games) {
    return R"({"games":)" + core::ToJson(games) + "}";
  }
  std::string CreateBodyWithScores(std::initializer_list<int> scores) const {
    std::vector<tournaments::TournamentsGameRequest> games;
    // All games get the same time, so two equal scores make two games that can't be told apart by
    // their data.
    for (const int score : scores) games.push_back({_week.start + Hour, score});
    return CreateBody(games);
  }

  // The data that a client keeps between two requests. Each entry of `results` is a week and the player's
  // points in it, for example "week-2931: 3".
  struct Client {
    std::string state;
    std::optional<tournaments::BackendSingleResponse> lastData;
    std::vector<std::string> results;
  };
  // Sends a request. If the client can't use the response, it keeps its previous data, and the function
  // returns false.
  bool Send(Client& client, const std::string& body = "") const {
    const Response response = Post(client.state, body);
    if (response.status != 200) return false;
    const auto reply = tournaments::BuildResponseData(core::ToJson(ParseResponse(response)), client.lastData);
    if (!reply) return false;
    client.state = GetState(response);
    client.lastData = tournaments::MergeResponse(client.lastData, *reply);
    // The result is taken out of the kept data, so the next merge starts without it and it can't
    // be recorded a second time from there. Weeks in which the player has no points are left out
    // of `results`.
    const auto result = std::exchange(client.lastData.value().tournament_result, {});
    if (result && result->scores && result->scores->back().ts > 0)
      client.results.push_back(base::Format("{0}: {1}", result->uuid, result->scores->back().ts));
    return true;
  }

  void StartAsNewPlayer() { _user += "x"; }

  const core::TemporaryFolder _folder;
  test::LogWatch _log;
  const Round _week = TournamentRounds.GetRound(2931);
  // One day into the week, so that the games of `CreateBodyWithScores`, an hour after its start,
  // are already in the past.
  std::int64_t _time = _week.start + Day;
  std::string _user = "user";
  const Servers _servers{{"http://root", _folder.path / "state", _folder.path / "served",
                          *core::Json::Parse(R"({"tournaments": {"salt": "s"}})")}};
};

TEST_F(TournamentsServer, RejectsAWrongSaltAndInvalidBodies) {
  EXPECT_EQ(Post("", "", "another").status, 403);
  for (const char* invalidBody :
       {"[]", "{", R"({"timezone":13})", R"({"games":[{"time":5,"score":-1}]})", R"({"games":3})"})
    EXPECT_EQ(Post("", invalidBody).status, 400) << invalidBody;
}

TEST_F(TournamentsServer, CountsRepeatedGamesOnlyOnceIfTheClientStateIsTheSame) {
  const std::string firstState = GetState(Post("", ""));
  EXPECT_EQ(FindTotalScore(Post(firstState, CreateBodyWithScores({1, 1}))), 2);
  // The old state tells the server that the client hasn't processed the last response, so the two
  // games sent again are not added: 1 + 1 + 10 = 12, not 14. With the new state, an equal game is
  // a further one and makes 13.
  const Response repeated = Post(firstState, CreateBodyWithScores({1, 1, 10}));
  EXPECT_EQ(FindTotalScore(repeated), 12);
  const std::string newState = GetState(repeated);
  EXPECT_EQ(FindTotalScore(Post(newState, CreateBodyWithScores({1}))), 13)
      << "a new game, not a repeated one";
}

TEST_F(TournamentsServer, SendsAResultUntilTheClientHasReceivedIt) {
  constexpr int FirstScore = 1, LateScore = 900'000, WeeksUntilLateReport = 4;
  const std::string state = GetState(Post("", CreateBodyWithScores({FirstScore})));
  _time += WeeksUntilLateReport * 7 * Day;
  const std::string goldMedalOfFirstWeek = std::to_string(MedalId(MedalKind::Tournament, _week.number));
  const std::string currentTournament = base::Format("fete_{0}", _week.number + WeeksUntilLateReport);
  constexpr std::size_t MedalsForTotalAndBestScore = 2;
  for (int attempt = 0; attempt < 2; ++attempt) {
    // The clock is four weeks later, but the reported game lies in the first week. Both attempts
    // send the same old state, so the late score must be added once: the total is 900,001 each
    // time, while the running tournament is already `fete_2935`.
    const auto response = ParseResponse(Post(state, CreateBodyWithScores({LateScore})));
    const auto& result = response.tournament_result.value();
    ASSERT_EQ(result.achievements.value().size(), MedalsForTotalAndBestScore)
        << "a late game counts for its own week";
    EXPECT_EQ(result.scores->back().ts, FirstScore + LateScore);
    EXPECT_EQ(result.achievements->at(0).award, goldMedalOfFirstWeek);
    EXPECT_EQ(response.tournament.value().info.value().name, currentTournament);
  }
  // This response to the old state still carries the result. Only sending its new state back
  // confirms that the result has arrived.
  const std::string stateAfterResult = GetState(Post(state, ""));
  EXPECT_FALSE(ParseResponse(Post(stateAfterResult, "")).tournament_result)
      << "the new state shows that the client has received the result";
}

TEST_F(TournamentsServer, ReportsATournamentAsMissingIfItIsInTheFuture) {
  _time += 30 * Day;
  const std::string stateOfLaterTournament = GetState(Post("", ""));
  // With the clock set back, the state names a tournament that hasn't begun yet for the server.
  _time -= 30 * Day;
  EXPECT_TRUE(ParseResponse(Post(stateOfLaterTournament, "")).IsTournamentUnknownToServer());
}

TEST_F(TournamentsServer, KeepsTheScoreIfTheClockWasAWeekAheadForAMoment) {
  const std::string state = GetState(Post("", CreateBodyWithScores({1})));
  _time += 7 * Day;
  const std::string stateOfNextWeek = GetState(Post(state, ""));
  // Sending the state of the next week confirms that the client has moved on. Even then the server
  // must not drop the first week, because the clock goes back and a request without a state asks
  // for it again.
  Post(stateOfNextWeek, "");
  _time -= 7 * Day;
  EXPECT_EQ(FindTotalScore(Post("", "")), 1);
}

TEST_F(TournamentsServer, ReportsEachResultOnceWhateverTheClockDoes) {
  struct Case {
    const char* name;
    // One pair for each launch of the game: the week according to the clock, relative to `_week`, and the
    // number of levels that the player wins.
    std::vector<std::pair<int, int>> starts;
    std::vector<std::string> results;  // the week and the total points in it
  };
  // Weeks count from 2931, so -9 is week 2922. In "a right clock", 2 + 1 wins give "week-2931: 3".
  // In "ahead, and games since", week 2931 is reported with 2 points while the clock is ahead, and
  // again with 3 after a further win; the win in week 2940 never appears because the clock doesn't
  // pass that week again. The case with five wrong weeks repeats its last start, since a launch
  // makes five requests, each with at most one result, and six are due.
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
    StartAsNewPlayer();
    Client client;
    for (const auto& [week, wins] : starts) {
      _time = _week.start + week * 7 * Day + Hour;
      // Each win is worth one point, so a week's total equals its number of wins. Zero wins make
      // an empty list.
      const std::vector<tournaments::TournamentsGameRequest> games(wins, {_time, 1});
      ASSERT_TRUE(Send(client, CreateBody(games)));
      // Several results can be waiting, and a response brings one at most. Each further request
      // also sends back the latest state, which confirms what came before.
      for (int laterRequest = 0; laterRequest < 4; ++laterRequest) {
        ++_time;
        ASSERT_TRUE(Send(client, CreateBody({})));
      }
    }
    EXPECT_EQ(client.results, results);
  }
}

class TournamentsServerWithDamagedState : public TournamentsServer {
 protected:
  // The player reports `firstWins` wins in one request, and a last win in a later request.
  struct Course {
    int firstWins = 0;
    int weeksUntilLastWin = 0;
    bool isLastWinReportedLate = false;  // won in the first week
  };
  // Returns the results that the client receives. Unless `damagedState` is null, it replaces the client's
  // state before the last win is reported.
  std::vector<std::string> PlayAndTakeResults(const Course& course, const char* damagedState) {
    // Each run needs its own player, or the games saved by the run before would add to its totals.
    StartAsNewPlayer();
    Client client;
    _time = _week.start + Day;
    const std::vector<tournaments::TournamentsGameRequest> firstGames(course.firstWins, {_time, 1});
    EXPECT_TRUE(Send(client, CreateBody(firstGames)));
    // The first response has been processed by now, so the damage hits a state that the server
    // would otherwise use to recognize the games it has already counted.
    if (damagedState) client.state = damagedState;
    _time += course.weeksUntilLastWin * 7 * Day;
    const std::int64_t lastWinTime = course.isLastWinReportedLate ? _week.start + Hour : _time;
    EXPECT_TRUE(Send(client, CreateBody({{lastWinTime, 10}})));
    // Two weeks after the start, both weeks in which a win can fall are over. The time is set from
    // `_week`, so it is the same for every course.
    _time = _week.start + 14 * Day;
    EXPECT_TRUE(Send(client));
    return client.results;
  }
};

TEST_F(TournamentsServerWithDamagedState, SendsTheSameResultsAsWithAnIntactState) {
  const Course courses[] = {
      {.firstWins = 2},
      {.firstWins = 0},
      {.firstWins = 2, .weeksUntilLastWin = 1},
      {.firstWins = 2, .weeksUntilLastWin = 1, .isLastWinReportedLate = true},
      {.firstWins = 0, .weeksUntilLastWin = 1},
      {.firstWins = 0, .weeksUntilLastWin = 1, .isLastWinReportedLate = true},
  };
  // Each state differs by one character from `2931.1`, a week and a number of wins separated by a
  // dot.
  const std::pair<const char*, const char*> damagedStates[] = {{"another separator", "2931/1"},
                                                               {"an invalid week", "r931.1"},
                                                               {"an invalid number of wins", "2931.q"},
                                                               {"a third part", "2931.1."},
                                                               {"a negative week", "-931.1"}};
  for (const Course& course : courses) {
    // The run with an intact state supplies the expectation, so the test demands equal results
    // without fixing which ones.
    const auto expectedResults = PlayAndTakeResults(course, nullptr);
    for (const auto& [damage, damagedState] : damagedStates)
      EXPECT_EQ(PlayAndTakeResults(course, damagedState), expectedResults)
          << damage << ", " << course.firstWins << " wins, the last one after " << course.weeksUntilLastWin
          << " weeks, reported late: " << course.isLastWinReportedLate;
  }
}

TEST_F(TournamentsServer, CountsLateGamesAfterTheClockWasTenWeeksBehind) {
  const std::string state = GetState(Post("", CreateBodyWithScores({1})));
  _time -= 70 * Day;
  const std::string stateOfWrongWeek = GetState(Post(state, ""));
  _time += 77 * Day;
  // The clock is now eight days after the start of the first week, and the game reported here
  // belongs to that week. The expected 2 is its point from before the clock changed plus this late
  // one; the running week has no games.
  const std::string newState = GetState(Post(stateOfWrongWeek, CreateBodyWithScores({1})));
  EXPECT_EQ(FindTotalScore(Post(newState, "")), 2);
}

TEST_F(TournamentsServer, RivalsBecomeStrongerOnlyAfterThePlayersBestGame) {
  const auto reportGamesAndGetRivals = [&](const std::string& body) {
    auto scores = ParseResponse(Post("", body)).FinishedOrRunningTournament().value().scores.value();
    scores.pop_back();  // the player
    return scores;
  };
  const auto rivals = reportGamesAndGetRivals(CreateBodyWithScores({1'000}));
  const auto rivalsAfterBestGame = reportGamesAndGetRivals(CreateBodyWithScores({50'000}));
  EXPECT_EQ(core::ToJson(rivalsAfterBestGame), core::ToJson(rivals));
  // Right after the best game the rivals' scores must be unchanged, since the player has already
  // seen them. Only games that rivals play later may reflect it, so the test lets three days pass.
  _time += 3 * Day;
  const auto laterRivals = reportGamesAndGetRivals("");
  const int bestRivalScore =
      std::ranges::max(laterRivals, {}, &tournaments::TournamentLeaderboardResponse::ms).ms;
  EXPECT_GT(bestRivalScore, 50'000);
}

struct PlayingHabit {
  int score;
  int gamesPerDay;
  int daysPerWeek;
};

// Returns the games of a week. Each day's games are played shortly after midnight, one second apart.
std::vector<Participant::Game> SimulateGames(const PlayingHabit& habit, const Round& round) {
  std::vector<Participant::Game> games;
  for (int day = 0; day < habit.daysPerWeek; ++day)
    for (int game = 0; game < habit.gamesPerDay; ++game) {
      // The number of games so far is added as seconds, and it keeps growing over the days. With
      // three games a day, the second day begins with a game at 00:00:03, so no two games share a
      // time.
      const std::int64_t time = round.start + day * Day + std::ssize(games);
      games.push_back({.time = time, .score = habit.score, .receivedAt = time});
    }
  return games;
}

// Returns the fraction of weeks in which a player with this habit wins a trophy in `leaderboard`.
double SimulateTrophyRate(std::string_view leaderboard, const PlayingHabit& habit) {
  constexpr int FirstWeek = 2930, Weeks = 40;
  int trophies = 0;
  for (int week = FirstWeek; week < FirstWeek + Weeks; ++week) {
    const Round round = TournamentRounds.GetRound(week);
    // The player is made anew for each week and has no usual points, so earlier weeks can't make
    // the opponents stronger. The standings are taken at the end of the round, when all games are
    // in.
    const Participant newPlayer{
        .id = "user", .name = "me", .games = SimulateGames(habit, round), .usualPoints = Points{}};
    const auto response = MakeTournamentResponse({}, round, newPlayer, round.end);
    trophies += static_cast<int>(std::ranges::count(response.achievements.value(), leaderboard,
                                                    &tournaments::AchievementResponse::type));
  }
  return static_cast<double>(trophies) / Weeks;
}

// Both habits have the same score per game, so only the number of games differs. Over 40 weeks, a
// rate above 0.8 means at least 33 trophies and one below 0.5 at most 19, while a single game a
// week must not win one for the total score at all.
TEST(TournamentStandings, RewardThreeGamesADayButNotOneAWeek) {
  for (const int score : {9'500, 18'000, 50'000}) {
    SCOPED_TRACE(score);
    const PlayingHabit threeGamesADay{score, 3, 7}, oneGameAWeek{score, 1, 1};
    EXPECT_GT(SimulateTrophyRate("total_score", threeGamesADay), 0.8);
    EXPECT_EQ(SimulateTrophyRate("total_score", oneGameAWeek), 0);
    EXPECT_LT(SimulateTrophyRate("max_score", threeGamesADay), 0.5)
        << "trophies for the best score must be rarer";
  }
}

TEST(TournamentGroup, OpponentsPlayAtLeastOnceButNotMoreThanTwentyGamesADay) {
  const std::size_t maxGames = 7 * 20;
  for (const Points usualPoints : {Points{90'000, 9'400}, {600'000, 18'400}, {180'000, 50'000}})
    for (int week = 2930; week < 2950; ++week) {
      // The opponents depend on the round and the player's usual points, so each of the three
      // groups is checked in 20 weeks, up to the end of the round.
      const Round round = TournamentRounds.GetRound(week);
      for (const Opponent& opponent : SimulateOpponents(round, {"user", "me", {}, usualPoints}, round.end))
        EXPECT_THAT(opponent.games.size(), testing::AllOf(testing::Ge(1U), testing::Le(maxGames)))
            << opponent.name << ", of a group for " << usualPoints.total;
    }
}

}  // namespace
}  // namespace servers
