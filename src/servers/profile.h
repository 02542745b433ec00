// Functions for the items that a player owns, such as awards. `kind` is the kind of item. Each id is stored
// only once, with the date that was reported first. The player is identified by the headers of the request.
#pragma once

#include "servers/frame/call.h"

namespace servers {

struct Belonging {
  std::uint32_t id = 0;
  std::int64_t obtainedAt = 0;  // by the player's clock
  std::int64_t recordedAt = 0;  // by the server's clock
};

// Returns the ids of the player's awards. Every service can call this. The result is empty if the request
// doesn't identify the player.
std::vector<std::uint32_t> OwnedAwards(Call call);

// Stores new claims, and returns all claims with their stored dates.
std::vector<Belonging> RecordBelongings(const Call& call, std::string_view kind,
                                        std::vector<Belonging> claims);
// Stores the claims of a report, which consist of an id and a date. Replaces their dates by the stored ones.
template <class Claim>
void RecordClaims(const Call& call, std::string_view kind, std::vector<Claim>& claims) {
  std::vector<Belonging> reported;
  for (const auto& [id, obtainedAt] : claims) reported.push_back({id, static_cast<std::int64_t>(obtainedAt)});
  claims.clear();
  for (const Belonging& kept : RecordBelongings(call, kind, std::move(reported)))
    claims.push_back({kept.id, static_cast<std::uint64_t>(kept.obtainedAt)});
}
// Returns the items that were recorded since the header "x-vard-from", or all items if the header is missing.
// Returns std::nullopt if there are no new ones, which the client must receive as the status 304.
std::optional<std::vector<Belonging>> NewBelongings(const Call& call, std::string_view kind);

}  // namespace servers
