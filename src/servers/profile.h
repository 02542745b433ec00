// What the user-profile service keeps of one kind, such as awards, for the player who calls: each id once,
// with the date that it was first told.
#pragma once

#include "servers/frame/call.h"

namespace servers {

struct Belonging {
  std::uint32_t id = 0;
  std::int64_t obtainedAt = 0;  // by the player's clock
  std::int64_t recordedAt = 0;  // by ours
};

// For any service: the ids of the awards that the player who calls it has. None when it isn't told who calls.
std::vector<std::uint32_t> OwnedAwards(Call call);

// Answers the claims as they are kept.
std::vector<Belonging> RecordBelongings(const Call& call, std::string_view kind,
                                        std::vector<Belonging> claims);
// The same for the claims of a report, each an id and a date; they get the dates that are kept.
template <class Claim>
void RecordClaims(const Call& call, std::string_view kind, std::vector<Claim>& claims) {
  std::vector<Belonging> told;
  for (const auto& [id, obtainedAt] : claims) told.push_back({id, static_cast<std::int64_t>(obtainedAt)});
  claims.clear();
  for (const Belonging& kept : RecordBelongings(call, kind, std::move(told)))
    claims.push_back({kept.id, static_cast<std::uint64_t>(kept.obtainedAt)});
}
// Those recorded since "x-vard-from", or all without it. None: nothing is new, which is a 304.
std::optional<std::vector<Belonging>> NewBelongings(const Call& call, std::string_view kind);

}  // namespace servers
