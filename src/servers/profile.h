// Functions for the items that a player owns. `kind` is the kind of item, such as awards. Each id is stored
// only once, with the date that was reported first. The player is identified by the request's headers.
#pragma once

#include "servers/frame/call.h"

namespace servers {

struct OwnedItem {
  std::uint32_t id = 0;
  std::int64_t obtainedAt = 0;  // by the player's clock
  std::int64_t recordedAt = 0;  // by the server's clock
};

// Returns the ids of the player's awards. The result is empty if the request doesn't identify the player. Any
// service can call this function, not only the user-profile service.
std::vector<std::uint32_t> GetOwnedAwards(Call call);

// Stores new claims, and returns all of `claims` with their stored dates.
std::vector<OwnedItem> SaveOwnedItems(const Call& call, std::string_view kind, std::vector<OwnedItem> claims);
// Stores the reported items, which consist of an id and a date. Replaces their dates with the stored ones.
template <class Claim>
void SaveClaims(const Call& call, std::string_view kind, std::vector<Claim>& claims) {
  std::vector<OwnedItem> reported;
  for (const auto& [id, obtainedAt] : claims) reported.push_back({id, static_cast<std::int64_t>(obtainedAt)});
  claims.clear();
  for (const OwnedItem& storedItem : SaveOwnedItems(call, kind, std::move(reported)))
    claims.push_back({storedItem.id, static_cast<std::uint64_t>(storedItem.obtainedAt)});
}
// Returns the items that were recorded since the time in the header "x-vard-from", or all items if the header
// is missing. Returns std::nullopt if there are no new items. The client must then receive the status 304.
std::optional<std::vector<OwnedItem>> FindNewItems(const Call& call, std::string_view kind);

}  // namespace servers
