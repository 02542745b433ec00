#include "features/tournaments/wire/reply_rules.h"

#include <algorithm>

#include "base/number_text.h"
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

bool IsValidRow(const TournamentLeaderboardResponse& row) {
  return !row.u.empty() && row.ms >= 0 && row.mt >= 0 && row.ts >= 0 && row.tt >= 0;
}

bool IsValidTournament(const TournamentResponse& record) {
  if (record.uuid.empty() || record.timezone < -12 || record.timezone > 12) return false;
  if (record.info && !IsValidInfo(*record.info)) return false;
  return !record.scores || (std::ranges::all_of(*record.scores, IsValidRow) &&
                            std::ranges::any_of(*record.scores, &TournamentLeaderboardResponse::p));
}

bool IsStored(const BackendSingleResponse& stored, const TournamentResponse& record) {
  return stored.tournament && stored.tournament->uuid == record.uuid;
}

bool IsValidFirstReply(const BackendSingleResponse& reply) {
  const auto isValid = [](const auto& record) {
    return !record || (record->info && IsValidTournament(*record));
  };
  return !reply.username.empty() && reply.application && isValid(reply.tournament) &&
         isValid(reply.tournament_result);
}

bool IsValidLaterReply(const BackendSingleResponse& reply, const BackendSingleResponse& stored) {
  const auto& result = reply.tournament_result;
  // Reject a second result until the player has seen the stored one. The server sends it again later, because
  // the client doesn't store the server's state from a rejected response.
  if (result && stored.tournament_result) return false;
  if (result && !reply.IsForceKill() && !(IsStored(stored, *result) && IsValidTournament(*result)))
    return false;
  if (!reply.tournament) return true;
  if (!IsValidTournament(*reply.tournament)) return false;
  if (!result && stored.tournament) return IsStored(stored, *reply.tournament);
  // A new tournament needs `info`. Without it, the tournament would be stored, but could never be shown.
  return reply.tournament->info.has_value();
}

}  // namespace

std::optional<BackendSingleResponse> ReadReply(std::string_view text) {
  return core::FromJson<std::optional<BackendSingleResponse>>(text).value_or(std::nullopt);
}

std::optional<BackendSingleResponse> BuildResponseData(std::string_view text,
                                                       const std::optional<BackendSingleResponse>& stored) {
  auto reply = ReadReply(text);
  if (!reply || !(stored ? IsValidLaterReply(*reply, *stored) : IsValidFirstReply(*reply)))
    return std::nullopt;
  return reply;
}

std::optional<BackendSingleResponse> MergeResponse(std::optional<BackendSingleResponse> stored,
                                                   BackendSingleResponse reply) {
  if (!stored) return reply;
  if (!reply.username.empty()) stored->username = reply.username;

  if (auto& result = reply.tournament_result) {
    if (!reply.IsForceKill()) {
      if (!IsStored(*stored, *result)) return std::nullopt;
      result->info = stored->tournament->info;
      // The stored `games_left` may be outdated: a player with a trophy has certainly finished the
      // calibration.
      const bool hasTrophies = result->achievements && !result->achievements->empty();
      result->games_left = hasTrophies ? 0 : stored->tournament->games_left;
    }
    stored->tournament_result = std::move(result);
    stored->tournament.reset();
  }
  if (auto& running = reply.tournament) {
    if (stored->tournament && !IsStored(*stored, *running)) return std::nullopt;
    if (stored->tournament && !running->info) running->info = stored->tournament->info;
    stored->tournament = std::move(running);
  }
  return stored;
}

}  // namespace tournaments
