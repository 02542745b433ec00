// Simulates the user-profile service, which stores each player's awards and avatars so that they survive a
// reinstallation.
#include "servers/profile.h"

#include "features/awards/wire/messages.h"
#include "servers/avatars.h"
#include "servers/awards/award_ids.h"
#include "servers/services.h"

template <>
struct core::JsonRecord<servers::OwnedItem> {
  using T = servers::OwnedItem;
  static constexpr std::tuple Fields{JsonField{"id", &T::id}, JsonField{"obtained_at", &T::obtainedAt},
                                     JsonField{"recorded_at", &T::recordedAt}};
};

namespace servers {

namespace {
std::string GetOwnedItemsName(const Call& call, std::string_view kind) {
  call.RequireHeader("x-vard-eaid");
  return std::string(kind) + "/" + call.RequireHeader("x-vard-euid");
}

Response ListOwnedAwards(const Call& call) {
  const auto owned = FindNewItems(call, "awards");
  if (!owned) return NotModified();
  awards::UserAwardsResponseModel response{.Timestamp = call.Seconds()};
  for (const OwnedItem& award : *owned)
    response.Awards.push_back(
        {award.id, GetAwardType(award.id), static_cast<std::uint64_t>(award.obtainedAt)});
  return BinaryResponse(response);
}

Response RecordAwards(const Call& call) {
  auto claims = call.ParseRecordBody<awards::UserClaimedAwardsModel>();
  SaveClaims(call, "awards", claims.Awards);
  return BinaryResponse(claims);
}
}  // namespace

std::vector<std::uint32_t> GetOwnedAwards(Call call) {
  if (call.Header("x-vard-euid").empty()) return {};
  call.stateFolder = call.stateFolder.parent_path() / "profile";
  std::vector<std::uint32_t> ids;
  for (const OwnedItem& award : call.Load<std::vector<OwnedItem>>(GetOwnedItemsName(call, "awards")))
    ids.push_back(award.id);
  return ids;
}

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

// Also returns items that were recorded exactly at `from`, because some may have been added in that second
// after the previous response.
std::optional<std::vector<OwnedItem>> FindNewItems(const Call& call, std::string_view kind) {
  auto owned = call.Load<std::vector<OwnedItem>>(GetOwnedItemsName(call, kind));
  if (call.Header("x-vard-from").empty()) return owned;
  const std::int64_t from = call.RequireNumberHeader("x-vard-from");
  std::erase_if(owned, [&](const OwnedItem& item) { return item.recordedAt < from; });
  if (owned.empty()) return std::nullopt;
  return owned;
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
