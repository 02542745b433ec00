/*
 * Builds tournament responses from one table of prizes. The games of the simulated opponents and
 * of the player are summed into rows, places are counted from the rows, and trophies follow from
 * the places. The player's row goes last, and the ranking code depends on that. Announced
 * trophies, won trophies and the medal list all read the same table, so their award ids agree.
 * Nothing is stored here: a response is computed from the settings, the round, the player and the
 * current time.
 */
#include "servers/tournaments/standings.h"

#include <algorithm>
#include <array>
#include <limits>

#include "base/text.h"
#include "features/tournaments/wire/kinds.h"
#include "servers/awards/medal_lists.h"

namespace servers {

namespace {

using tournaments::LeaderboardType;
using tournaments::TrophyType;
using BoardRow = tournaments::TournamentLeaderboardResponse;

struct Prize {
  int number;  // part of the award's id, so it must not change
  LeaderboardType board;
  TrophyType medal;
  int lastPlace;
};
// The order matters: FindWonTrophies needs the prizes of a board to be adjacent and sorted from
// best to worst. `lastPlace` is inclusive, so Copper goes to places 4 and 5, because places 1 to 3
// match an earlier entry.
constexpr std::array TournamentPrizes{Prize{1, LeaderboardType::total_score, TrophyType::Gold, 1},
                                      Prize{2, LeaderboardType::total_score, TrophyType::Silver, 2},
                                      Prize{3, LeaderboardType::total_score, TrophyType::Bronze, 3},
                                      Prize{4, LeaderboardType::total_score, TrophyType::Copper, 5},
                                      Prize{5, LeaderboardType::max_score, TrophyType::Gold, 1},
                                      Prize{6, LeaderboardType::max_score, TrophyType::Silver, 2},
                                      Prize{7, LeaderboardType::max_score, TrophyType::Bronze, 3},
                                      Prize{8, LeaderboardType::max_score, TrophyType::Copper, 5}};

std::uint32_t GetPrizeAwardId(const Prize& prize, int round) {
  return MedalId(MedalKind::Tournament, round, prize.number);
}

// The total score board is offered under any settings, the other one only with `hasMaxScore`.
bool IsOffered(const Prize& prize, const TournamentSettings& settings) {
  return settings.hasMaxScore || prize.board == LeaderboardType::total_score;
}

BoardRow MakeRow(std::string name, const auto& games) {
  int totalScore = 0, bestScore = 0;
  std::int64_t totalReachedAt = 0, bestReachedAt = 0;
  for (const auto& game : games) {
    // Adds at most what still fits into an int, so a huge total stops at the maximum instead of
    // overflowing. At 2147483600, a game of 100 adds only 47. This relies on scores not being
    // negative.
    totalScore += std::min(game.score, std::numeric_limits<int>::max() - totalScore);
    // The latest game sets this time even if it scored 0, and the games needn't be sorted by time.
    totalReachedAt = std::max(totalReachedAt, game.time);
    // Only a strictly higher score replaces the best one, so equalling it later doesn't cost the
    // player the earlier time. Scores of 100 at time 10, 250 at 20 and 250 at 30 give 250 at 20.
    if (game.score <= bestScore) continue;
    bestScore = game.score;
    bestReachedAt = game.time;
  }
  return {.u = std::move(name), .ms = bestScore, .mt = bestReachedAt, .ts = totalScore, .tt = totalReachedAt};
}

std::vector<BoardRow> MakeRows(const Round& round, const Participant& player, std::int64_t now) {
  std::vector<BoardRow> rows;
  for (const Opponent& opponent : SimulateOpponents(round, player, now))
    rows.push_back(MakeRow(opponent.name, opponent.games));
  rows.push_back(MakeRow(player.name, player.games));
  rows.back().p = true;
  return rows;
}

// Returns the player's place in a leaderboard, starting with 1. The player's row must be the last one. If two
// scores are equal, the older one is ahead.
int GetPlayerPlace(const std::vector<BoardRow>& rows, LeaderboardType board) {
  const BoardRow& playerRow = rows.back();
  // Pairs compare the score first. The time is negated so that the earlier of two equal scores
  // ranks higher: (500, -100) beats (500, -200).
  const auto getRankingKey = [board](const BoardRow& row) {
    return board == LeaderboardType::max_score ? std::pair(row.ms, -row.mt) : std::pair(row.ts, -row.tt);
  };
  // The player's own row is counted too, which makes the first place 1. A row with the same score
  // and the same time also counts as ahead, so such a tie for the top gives place 2.
  return static_cast<int>(std::ranges::count_if(
      rows, [&](const BoardRow& row) { return getRankingKey(row) >= getRankingKey(playerRow); }));
}

std::vector<tournaments::AchievementResponse> FindWonTrophies(const TournamentSettings& settings,
                                                              const Round& round,
                                                              const std::vector<BoardRow>& rows) {
  const BoardRow& playerRow = rows.back();
  const bool hasPlayerScored = playerRow.ts != 0;
  // Without this check, a player with only zero scores could win a trophy if few opponents have
  // scored.
  if (!hasPlayerScored) return {};
  std::vector<tournaments::AchievementResponse> wonTrophies;
  for (const Prize& prize : TournamentPrizes) {
    const std::string board(base::NameOf(prize.board));
    // Gives at most one trophy per board. Looking at the last trophy is enough because a board's
    // prizes are adjacent. For place 2, Gold fails, Silver is added, and Bronze and Copper are
    // skipped.
    const bool hasBetterTrophy = !wonTrophies.empty() && wonTrophies.back().type == board;
    if (hasBetterTrophy || !IsOffered(prize, settings)) continue;
    if (GetPlayerPlace(rows, prize.board) > prize.lastPlace) continue;
    // The claim time is the end of the round, not the time of the request, so asking again later
    // gives an identical trophy.
    wonTrophies.push_back({.trophy = TournamentId(round.number) + "-" + board,
                           .award = std::to_string(GetPrizeAwardId(prize, round.number)),
                           .type = board,
                           .medal = std::string(base::NameOf(prize.medal)),
                           .is_silent = settings.isSilent,
                           .claimed_at = round.end});
  }
  return wonTrophies;
}

}  // namespace

// A value that is absent or has the wrong type leaves the default from the field's initializer in
// place.
TournamentSettings TournamentSettings::Read(const core::Json& settings) {
  const core::Json& values = settings.Get("tournaments");
  TournamentSettings result;
  result.gamesToCalibrate =
      static_cast<int>(values.Get("games_left").AsInteger().value_or(result.gamesToCalibrate));
  result.hasMaxScore = values.Get("has_max_score").AsBool().value_or(result.hasMaxScore);
  result.isSilent = values.Get("is_silent").AsBool().value_or(result.isSilent);
  result.bundle = values.Get("vgas").AsText().value_or("");
  return result;
}

std::string TournamentId(int round) {
  return "week-" + std::to_string(round);
}

tournaments::TournamentInfoResponse MakeTournamentInfo(const TournamentSettings& settings,
                                                       const Round& round) {
  std::vector<tournaments::TournamentTrophyResponse> trophies;
  for (const Prize& prize : TournamentPrizes)
    if (IsOffered(prize, settings))
      trophies.push_back({.award = std::to_string(GetPrizeAwardId(prize, round.number)),
                          .type = std::string(base::NameOf(prize.board)),
                          .medal = std::string(base::NameOf(prize.medal)),
                          .max_place = prize.lastPlace});
  return {.name = "fete_" + std::to_string(round.number),
          .vgas = settings.bundle,
          .is_silent = settings.isSilent,
          .start_time = round.start,
          .end_time = round.end,
          .trophies = std::move(trophies)};
}

tournaments::TournamentResponse MakeTournamentResponse(const TournamentSettings& settings, const Round& round,
                                                       const Participant& player, std::int64_t now) {
  // The size is cast to int before the subtraction, as unsigned arithmetic would wrap around. With
  // 3 games required, 1 game leaves 2, and 5 games leave 0 rather than -2.
  tournaments::TournamentResponse response{
      .uuid = TournamentId(round.number),
      .status = now < round.end ? "active" : "finished",
      .games_left = std::max(0, settings.gamesToCalibrate - static_cast<int>(player.games.size()))};
  // Until enough games are played, scores and achievements stay unset, even if the round has
  // already ended.
  if (response.games_left > 0) return response;
  response.scores = MakeRows(round, player, now);
  if (now >= round.end) response.achievements = FindWonTrophies(settings, round, *response.scores);
  return response;
}

// Takes no settings, so the max_score medals are listed even when that board isn't offered.
void ListTournamentMedals(MedalList& list) {
  for (const int round : list.GetListedRounds(TournamentRounds))
    for (const Prize& prize : TournamentPrizes)
      list.Add(
          {GetPrizeAwardId(prize, round),
           base::Format("tournaments/{0}-{1}", prize.board == LeaderboardType::max_score ? "best" : "total",
                        base::NameOf(prize.medal))});
}

}  // namespace servers
