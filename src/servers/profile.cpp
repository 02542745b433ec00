// Simulates the user-profile service, which stores each player's awards and avatars so that they survive a
// reinstallation.
#include "servers/profile.h"

#include <algorithm>

#include "features/avatars/wire/profile_messages.h"
#include "features/awards/wire/messages.h"
#include "servers/avatars.h"
#include "servers/awards/award_ids.h"
#include "servers/services.h"

namespace servers {

struct OwnedItem {
  std::uint32_t id = 0;
  std::int64_t obtainedAt = 0;  // player's clock, Unix seconds
  std::int64_t recordedAt = 0;  // server time, Unix seconds
};

}  // namespace servers

template <>
struct core::JsonRecord<servers::OwnedItem> {
  using T = servers::OwnedItem;
  static constexpr std::tuple Fields{JsonField{"id", &T::id}, JsonField{"obtained_at", &T::obtainedAt},
                                     JsonField{"recorded_at", &T::recordedAt}};
};

namespace servers {

namespace {
// The kinds of items, which are also the names of the folders in which they are stored.
constexpr std::string_view Awards = "awards", Avatars = "avatars";

std::string GetOwnedItemsName(const Call& call, std::string_view kind) {
  call.RequireHeader("x-vard-eaid");
  return std::string(kind) + "/" + call.RequireHeader("x-vard-euid");
}

// Stores the reported items whose ids are new. Returns all reported items with their stored dates.
std::vector<OwnedItem> StoreNewItems(const Call& call, std::string_view kind,
                                     std::vector<OwnedItem> reportedItems) {
  const std::string name = GetOwnedItemsName(call, kind);
  auto storedItems = call.Load<std::vector<OwnedItem>>(name);
  std::map<std::uint32_t, OwnedItem> storedItemsById;
  for (const OwnedItem& item : storedItems) storedItemsById.emplace(item.id, item);
  for (OwnedItem& item : reportedItems) {
    item.recordedAt = call.Seconds();
    const auto [storedItem, isNew] = storedItemsById.emplace(item.id, item);
    if (isNew) storedItems.push_back(item);
    item = storedItem->second;
  }
  call.Save(name, storedItems);
  return reportedItems;
}

// Stores the items that the client has reported. If an item was already stored, its earlier date is kept, and
// replaces the date in `claims`.
template <class Claim>
void SaveClaims(const Call& call, std::string_view kind, std::vector<Claim>& claims) {
  std::vector<OwnedItem> reported;
  for (const auto& [id, obtainedAt] : claims) reported.push_back({id, static_cast<std::int64_t>(obtainedAt)});
  claims.clear();
  for (const OwnedItem& storedItem : StoreNewItems(call, kind, std::move(reported)))
    claims.push_back({storedItem.id, static_cast<std::uint64_t>(storedItem.obtainedAt)});
}

// Returns the items recorded since the time in the header "x-vard-from", or all items if the request doesn't
// have this header. Items that were recorded exactly at that time are included, because some may have been
// added in that second after the previous response. Returns std::nullopt if nothing is new; the caller must
// then respond with the status 304.
std::optional<std::vector<OwnedItem>> FindNewItems(const Call& call, std::string_view kind) {
  auto owned = call.Load<std::vector<OwnedItem>>(GetOwnedItemsName(call, kind));
  if (call.Header("x-vard-from").empty()) return owned;
  const std::int64_t from = call.RequireNumberHeader("x-vard-from");
  std::erase_if(owned, [&](const OwnedItem& item) { return item.recordedAt < from; });
  if (owned.empty()) return std::nullopt;
  return owned;
}

Response ListOwnedAwards(const Call& call) {
  const auto owned = FindNewItems(call, Awards);
  if (!owned) return NotModified();
  awards::UserAwardsResponseModel response{.Timestamp = call.Seconds()};
  for (const OwnedItem& award : *owned)
    response.Awards.push_back(
        {award.id, GetAwardType(award.id), static_cast<std::uint64_t>(award.obtainedAt)});
  return BinaryResponse(response);
}

Response RecordAwards(const Call& call) {
  auto claims = call.ParseRecordBody<awards::UserClaimedAwardsModel>();
  SaveClaims(call, Awards, claims.Awards);
  return BinaryResponse(claims);
}

Response ListOwnedAvatars(const Call& call) {
  using AvatarModel = avatars::UserAvatarsResponseAvatarModel;
  const auto newAvatars = FindNewItems(call, Avatars);
  if (!newAvatars) return NotModified();
  const std::vector<avatars::ListedAvatar> specialAvatars = ReadAvatarList(call).special;
  avatars::UserAvatarsResponseModel response{.timestamp = static_cast<std::uint64_t>(call.Seconds())};
  for (const OwnedItem& avatar : *newAvatars) {
    const bool isSpecial = std::ranges::count(specialAvatars, avatar.id, &avatars::ListedAvatar::id) > 0;
    response.avatars.push_back({avatar.id, isSpecial ? AvatarModel::Special : AvatarModel::Basic,
                                static_cast<std::uint64_t>(avatar.obtainedAt)});
  }
  return BinaryResponse(response);
}

Response RecordAvatars(const Call& call) {
  auto claims = call.ParseRecordBody<avatars::UserClaimedAvatarsModel>();
  SaveClaims(call, Avatars, claims.avatars);
  return BinaryResponse(claims);
}

Response RecordChosenAvatar(const Call& call) {
  call.RequireHeader("x-vard-eaid");
  call.Save("chosen_avatars/" + call.RequireHeader("x-vard-euid"),
            call.ParseRecordBody<avatars::UserSetAvatarModel>().id);
  return {};
}
}  // namespace

std::vector<std::uint32_t> GetOwnedAwards(Call call) {
  if (call.Header("x-vard-euid").empty()) return {};
  call.stateFolder = call.stateFolder.parent_path() / "profile";
  std::vector<std::uint32_t> ids;
  for (const OwnedItem& award : call.Load<std::vector<OwnedItem>>(GetOwnedItemsName(call, Awards)))
    ids.push_back(award.id);
  return ids;
}

Response ServeProfile(Call& call) {
  if (call.Is(Method::Get, "/api/v1/awards")) return ListOwnedAwards(call);
  if (call.Is(Method::Post, "/api/v1/awards")) return RecordAwards(call);
  if (call.Is(Method::Get, "/api/v1/avatars")) return ListOwnedAvatars(call);
  if (call.Is(Method::Post, "/api/v1/avatars")) return RecordAvatars(call);
  if (call.Is(Method::Post, "/api/v2/profile/avatar")) return RecordChosenAvatar(call);
  return NotFound();
}

}  // namespace servers
