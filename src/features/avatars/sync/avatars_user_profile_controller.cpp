#include "features/avatars/sync/avatars_user_profile_controller.h"

namespace avatars {

void AvatarsUserProfileController::GetUserAvatars() {
  _profile.Fetch<UserAvatarsResponseModel>(
      static_cast<std::int64_t>(_store.Data.UserAvatarsRequestTimestamp),
      [this](const UserAvatarsResponseModel& answer) { OnUserAvatarsReceived(answer); },
      [this] { PostUserAvatars(); }, [this](const auto&) { PostUserAvatars(); });
}

void AvatarsUserProfileController::OnUserAvatarsReceived(const UserAvatarsResponseModel& answer) {
  for (const UserAvatarsResponseAvatarModel& avatar : answer.avatars) {
    const ClaimAvatarModel claim{avatar.id, static_cast<std::uint32_t>(avatar.obtained_at)};
    _claim(avatar.Type(), claim);
    if (avatar.Type() == AvatarType::Basic && !_store.GetBasicModel(avatar.id)) KeepUntilListed(claim);
  }
  // Save the timestamp together with the avatars, because the server won't send older avatars again.
  _store.Data.UserAvatarsRequestTimestamp = answer.timestamp;
  _store.Save();
  PostUserAvatars();
}

// Stores an avatar that isn't in the catalogue yet, because a newer catalogue may still be downloading.
void AvatarsUserProfileController::KeepUntilListed(const ClaimAvatarModel& claim) {
  AvatarsBasicSyncModel* kept = _store.GetBasicSyncModel(claim.Id);
  if (!kept) kept = &_store.Data.BasicSyncModels.emplace_back(AvatarsBasicSyncModel{claim.Id});
  if (!std::exchange(kept->IsUnlocked, true)) kept->ReceivedTimestamp = claim.ReceivedTimestamp;
}

void AvatarsUserProfileController::PostUserAvatars() {
  std::vector<AvatarModel> all(_store.Data.BasicModels.begin(), _store.Data.BasicModels.end());
  all.insert(all.end(), _store.Data.SpecialModels.begin(), _store.Data.SpecialModels.end());
  PostUserAvatars(all);
}

void AvatarsUserProfileController::PostUserAvatars(std::span<const AvatarModel> avatars) {
  UserClaimedAvatarsModel claims;
  for (const AvatarModel& avatar : avatars)
    if (avatar.Has(AvatarFlags::NeedSyncToUserProfile))
      claims.avatars.push_back({avatar.Id, avatar.ReceivedTimestamp});
  if (claims.avatars.empty()) return;
  _profile.Post(claims, [this](const UserClaimedAvatarsModel& confirmed) {
    OnSuccessPostUserClaimedAvatars(confirmed);
  });
}

void AvatarsUserProfileController::OnSuccessPostUserClaimedAvatars(const UserClaimedAvatarsModel& confirmed) {
  const auto unmark = [](AvatarModel* avatar) {
    if (!avatar || !avatar->Has(AvatarFlags::NeedSyncToUserProfile)) return false;
    avatar->Set(AvatarFlags::NeedSyncToUserProfile, false);
    return true;
  };
  bool hasChanged = false;
  for (const UserClaimedAvatarModel& claim : confirmed.avatars)
    if (unmark(_store.GetBasicModel(claim.id)) || unmark(_store.GetSpecialModel(claim.id))) hasChanged = true;
  if (hasChanged) _store.Save();
}

}  // namespace avatars
