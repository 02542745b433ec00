// Stores the awards and avatars that a player owns. The parameter `kind` is either "awards" or "avatars".
#pragma once

#include "servers/frame/call.h"

namespace servers {

struct OwnedItem {
  std::uint32_t id = 0;
  std::int64_t obtainedAt = 0;  // player's clock, Unix seconds
  std::int64_t recordedAt = 0;  // server time, Unix seconds
};

// Returns the ids of the player's awards, or an empty list if the request doesn't identify the player.
std::vector<std::uint32_t> GetOwnedAwards(Call call);

// Stores the reported items whose ids are new. Returns all reported items with their stored dates.
std::vector<OwnedItem> StoreNewItems(const Call& call, std::string_view kind,
                                     std::vector<OwnedItem> reportedItems);
// Stores items that the client has reported, and replaces their dates in `claims` with the stored ones.
template <class Claim>
void SaveClaims(const Call& call, std::string_view kind, std::vector<Claim>& claims) {
  std::vector<OwnedItem> reported;
  for (const auto& [id, obtainedAt] : claims) reported.push_back({id, static_cast<std::int64_t>(obtainedAt)});
  claims.clear();
  for (const OwnedItem& storedItem : StoreNewItems(call, kind, std::move(reported)))
    claims.push_back({storedItem.id, static_cast<std::uint64_t>(storedItem.obtainedAt)});
}
// Returns the items recorded since the time in the header "x-vard-from", or all items if the request doesn't
// have this header. Returns std::nullopt if nothing is new; the caller must then respond with the status 304.
std::optional<std::vector<OwnedItem>> FindNewItems(const Call& call, std::string_view kind);

}  // namespace servers
