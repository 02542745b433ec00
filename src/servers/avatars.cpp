// Simulates the avatars service, which lists the avatars that players can unlock. By default, players unlock
// basic avatars by winning levels. With this setting, they unlock them by earning points instead:
//
//   "server": {"avatars": {"rule": 0}}
#include "servers/avatars.h"

#include "base/collections.h"
#include "servers/services.h"

namespace servers {

namespace {
constexpr int WinsRule = 1;

template <class Entry>
Response MakeCatalogueResponse(const Call& call, std::vector<Entry> entries) {
  for (Entry& entry : entries) entry.crc = call.files.Crc("avatars/" + entry.GetContentRelativePath());
  const avatars::AvatarsCatalogResponseModel<Entry> catalogue{call.Cdns("/avatars/"), std::move(entries)};
  return call.RespondIfChanged(BinaryResponse(catalogue), "x-vard-etag");
}

Response ListBasicAvatars(const Call& call) {
  const auto rule = call.serviceSettings.Get("avatars").Get("rule").AsInteger().value_or(WinsRule);
  return MakeCatalogueResponse(
      call, ReadAvatarList(call).BasicCatalog(static_cast<std::uint32_t>(rule), {}).models);
}

// Returns the avatars that the client has asked for by id. Ignores unknown ids.
std::vector<avatars::ListedAvatar> SelectRequested(const Call& call,
                                                   std::vector<avatars::ListedAvatar> list) {
  const auto ids = call.ParseRecordBody<avatars::AvatarsCatalogRequestModel>().ids;
  std::erase_if(list, [&](const auto& avatar) { return std::ranges::count(ids, avatar.id) == 0; });
  return list;
}

Response ListSpecialAvatars(const Call& call) {
  using Entry = avatars::AvatarsCatalogResponseSpecialAvatarModel;
  std::vector<Entry> entries;
  for (const auto& avatar : SelectRequested(call, ReadAvatarList(call).special)) {
    const auto title = base::GetSafely(avatar.titles, call.Header("accept-language"), avatar.titles.at("en"));
    entries.push_back({{avatar.id, avatar.picture}, {{Entry::TitleKey, title}}});
  }
  return MakeCatalogueResponse(call, std::move(entries));
}

Response ListGeneralAvatars(const Call& call) {
  auto [all, special] = ReadAvatarList(call);
  all.insert(all.end(), special.begin(), special.end());
  std::vector<avatars::AvatarsCatalogResponseGeneralAvatarModel> entries;
  for (const auto& avatar : SelectRequested(call, std::move(all)))
    entries.push_back({{avatar.id, avatar.picture}});
  return MakeCatalogueResponse(call, std::move(entries));
}
}  // namespace

avatars::AvatarList ReadAvatarList(const Call& call) {
  return avatars::AvatarList::Parse(call.files.Text("avatars/avatars.json"));
}

Response ServeAvatars(Call& call) {
  const bool isBasic = call.Is(Method::Get, "/api/v1/avatars/basic");
  const bool isSpecial = call.Is(Method::Post, "/api/v1/avatars/special");
  const bool isGeneral = call.Is(Method::Post, "/api/v1/avatars");
  if (!isBasic && !isSpecial && !isGeneral) return NotFound();
  call.RequireHeaders({"x-vard-eaid", "x-vard-version", "accept-language"});
  Require(call.Header("Content-Type") == "application/octet-stream", "the body must be a record",
          UnsupportedContentType);
  if (isBasic) return ListBasicAvatars(call);
  return isSpecial ? ListSpecialAvatars(call) : ListGeneralAvatars(call);
}

}  // namespace servers
