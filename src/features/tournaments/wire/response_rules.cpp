#include "features/tournaments/wire/response_rules.h"

#include <algorithm>

#include "base/text.h"
#include "features/tournaments/wire/kinds.h"

namespace tournaments {

namespace {

bool IsValidTrophy(const TournamentTrophyResponse& trophy) {
  return trophy.max_place > 0 && ParseLeaderboardType(trophy.type) != LeaderboardType::None &&
         ParseTrophyType(trophy.medal) != TrophyType::None && !base::Trim(trophy.award).empty();
}

bool IsValidInfo(const TournamentInfoResponse& info) {
  return !info.name.empty() && info.start_time > 0 && info.start_time < info.end_time && info.trophies &&
         std::ranges::all_of(*info.trophies, IsValidTrophy);
}

bool IsValidLeaderboardRow(const TournamentLeaderboardResponse& row) {
  return !row.u.empty() && row.ms >= 0 && row.mt >= 0 && row.ts >= 0 && row.tt >= 0;
}

bool IsValidTournament(const TournamentResponse& tournament) {
  if (tournament.uuid.empty() || tournament.timezone < -12 || tournament.timezone > 12) return false;
  if (tournament.info && !IsValidInfo(*tournament.info)) return false;
  return !tournament.scores || (std::ranges::all_of(*tournament.scores, IsValidLeaderboardRow) &&
                                std::ranges::any_of(*tournament.scores, &TournamentLeaderboardResponse::p));
}

bool IsStoredTournament(const BackendSingleResponse& storedResponse, const TournamentResponse& tournament) {
  return storedResponse.tournament && storedResponse.tournament->uuid == tournament.uuid;
}

bool IsValidFirstResponse(const BackendSingleResponse& response) {
  const auto isValid = [](const auto& tournament) {
    return !tournament || (tournament->info && IsValidTournament(*tournament));
  };
  return !response.username.empty() && response.application && isValid(response.tournament) &&
         isValid(response.tournament_result);
}

bool CanAcceptResult(const BackendSingleResponse& response, const BackendSingleResponse& storedResponse) {
  const auto& result = response.tournament_result;
  if (!result) return true;
  // Reject a second result until the player has seen the stored one. The server sends it again later, because
  // the client doesn't store the server's state from a rejected response.
  const bool mustShowStoredResultFirst = storedResponse.tournament_result.has_value();
  if (mustShowStoredResultFirst) return false;
  if (response.IsTournamentUnknownToServer()) return true;
  return IsStoredTournament(storedResponse, *result) && IsValidTournament(*result);
}

bool CanAcceptRunningTournament(const BackendSingleResponse& response,
                                const BackendSingleResponse& storedResponse) {
  const auto& runningTournament = response.tournament;
  if (!runningTournament) return true;
  if (!IsValidTournament(*runningTournament)) return false;
  const bool hasStoredTournamentEnded = response.tournament_result.has_value();
  const bool updatesStoredTournament = storedResponse.tournament && !hasStoredTournamentEnded;
  if (updatesStoredTournament) return IsStoredTournament(storedResponse, *runningTournament);
  // A new tournament needs `info`. Without it, the tournament would be stored, but could never be shown.
  return runningTournament->info.has_value();
}

bool IsValidLaterResponse(const BackendSingleResponse& response,
                          const BackendSingleResponse& storedResponse) {
  return CanAcceptResult(response, storedResponse) && CanAcceptRunningTournament(response, storedResponse);
}

void CompleteResult(TournamentResponse& result, const TournamentResponse& storedTournament) {
  result.info = storedTournament.info;
  // `games_left` is how many levels the player must still win to appear on a leaderboard. The stored value
  // may be outdated. If the player has won a trophy, they were on a leaderboard, so the value must be 0.
  const bool hasTrophies = result.achievements && !result.achievements->empty();
  result.games_left = hasTrophies ? 0 : storedTournament.games_left;
}

// Replaces the stored tournament with its result. If the server can't find the tournament, stores the
// server's report about that instead. Returns false if the result is for another tournament.
bool TryReplaceTournamentWithResult(BackendSingleResponse& storedResponse, BackendSingleResponse& response) {
  auto& result = response.tournament_result;
  const bool hasResult = !response.IsTournamentUnknownToServer();
  if (hasResult) {
    if (!IsStoredTournament(storedResponse, *result)) return false;
    CompleteResult(*result, *storedResponse.tournament);
  }
  storedResponse.tournament_result = std::move(result);
  storedResponse.tournament.reset();
  return true;
}

// Stores a new tournament or updates the stored one. Returns false if a different tournament is stored.
bool TryMergeRunningTournament(BackendSingleResponse& storedResponse, TournamentResponse runningTournament) {
  if (const auto& storedTournament = storedResponse.tournament) {
    if (!IsStoredTournament(storedResponse, runningTournament)) return false;
    if (!runningTournament.info) runningTournament.info = storedTournament->info;
  }
  storedResponse.tournament = std::move(runningTournament);
  return true;
}

}  // namespace

std::optional<BackendSingleResponse> ParseBackendResponse(std::string_view text) {
  return core::FromJson<std::optional<BackendSingleResponse>>(text).value_or(std::nullopt);
}

std::optional<BackendSingleResponse> BuildResponseData(
    std::string_view text, const std::optional<BackendSingleResponse>& storedResponse) {
  auto response = ParseBackendResponse(text);
  if (!response) return std::nullopt;
  const bool isValid =
      storedResponse ? IsValidLaterResponse(*response, *storedResponse) : IsValidFirstResponse(*response);
  return isValid ? response : std::nullopt;
}

std::optional<BackendSingleResponse> MergeResponse(std::optional<BackendSingleResponse> storedResponse,
                                                   BackendSingleResponse response) {
  if (!storedResponse) return response;
  if (!response.username.empty()) storedResponse->username = response.username;
  if (response.tournament_result && !TryReplaceTournamentWithResult(*storedResponse, response))
    return std::nullopt;
  if (response.tournament && !TryMergeRunningTournament(*storedResponse, *std::move(response.tournament)))
    return std::nullopt;
  return storedResponse;
}

}  // namespace tournaments
