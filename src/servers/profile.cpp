// The user-profile service stores the awards and avatars of each player, so that a new installation can
// restore them.
#include "servers/profile.h"

#include "features/awards/wire/messages.h"
#include "servers/avatars.h"
#include "servers/awards/award_ids.h"
#include "servers/services.h"

template <>
struct core::JsonRecord<servers::Belonging> {
  using T = servers::Belonging;
  static constexpr std::tuple Fields{JsonField{"id", &T::id}, JsonField{"obtained_at", &T::obtainedAt},
                                     JsonField{"recorded_at", &T::recordedAt}};
};

namespace servers {

namespace {
std::string NameOfBelongings(const Call& call, std::string_view kind) {
  call.NeedHeader("x-vard-eaid");
  return std::string(kind) + "/" + call.NeedHeader("x-vard-euid");
}

Answer ListOwnedAwards(const Call& call) {
  const auto owned = NewBelongings(call, "awards");
  if (!owned) return NotModified();
  awards::UserAwardsResponseModel answer{.Timestamp = call.Seconds()};
  for (const Belonging& award : *owned)
    answer.Awards.push_back({award.id, TypeOfAward(award.id), static_cast<std::uint64_t>(award.obtainedAt)});
  return RecordAnswer(answer);
}

Answer RecordAwards(const Call& call) {
  auto report = call.RecordBody<awards::UserClaimedAwardsModel>();
  RecordClaims(call, "awards", report.Awards);
  return RecordAnswer(report);
}
}  // namespace

std::vector<std::uint32_t> OwnedAwards(Call call) {
  if (call.Header("x-vard-euid").empty()) return {};
  call.stateFolder = call.stateFolder.parent_path() / "profile";
  std::vector<std::uint32_t> ids;
  for (const Belonging& award : call.Load<std::vector<Belonging>>(NameOfBelongings(call, "awards")))
    ids.push_back(award.id);
  return ids;
}

std::vector<Belonging> RecordBelongings(const Call& call, std::string_view kind,
                                        std::vector<Belonging> claims) {
  const std::string name = NameOfBelongings(call, kind);
  auto owned = call.Load<std::vector<Belonging>>(name);
  std::map<std::uint32_t, Belonging> byId;
  for (const Belonging& belonging : owned) byId.emplace(belonging.id, belonging);
  for (Belonging& claim : claims) {
    claim.recordedAt = call.Seconds();
    const auto [known, isNew] = byId.emplace(claim.id, claim);
    if (isNew) owned.push_back(claim);
    claim = known->second;
  }
  call.Save(name, owned);
  return claims;
}

// Includes items that were recorded exactly at `from`. They may have been added in the same second as the
// previous response, but after it.
std::optional<std::vector<Belonging>> NewBelongings(const Call& call, std::string_view kind) {
  auto owned = call.Load<std::vector<Belonging>>(NameOfBelongings(call, kind));
  if (call.Header("x-vard-from").empty()) return owned;
  const std::int64_t from = call.NeedNumber("x-vard-from");
  std::erase_if(owned, [&](const Belonging& belonging) { return belonging.recordedAt < from; });
  if (owned.empty()) return std::nullopt;
  return owned;
}

Answer ServeProfile(Call& call) {
  if (call.Is(Method::Get, "/api/v1/awards")) return ListOwnedAwards(call);
  if (call.Is(Method::Post, "/api/v1/awards")) return RecordAwards(call);
  if (call.Is(Method::Get, "/api/v1/avatars")) return ListOwnedAvatars(call);
  if (call.Is(Method::Post, "/api/v1/avatars")) return RecordAvatars(call);
  if (call.Is(Method::Post, "/api/v2/profile/avatar")) return RecordChosenAvatar(call);
  return NotFound();
}

}  // namespace servers
