/*
 * Keeps the player's unlocked avatars in step with the user-profile server. GetUserAvatars fetches
 * avatars obtained elsewhere and claims them locally. Whatever the outcome of the fetch, it then
 * posts the local avatars that still carry the sync flag. The flag is cleared only when the server
 * confirms an avatar, so unconfirmed ones are sent again after a later fetch.
 */
#include "features/avatars/sync/avatars_user_profile_controller.h"

namespace avatars {

void AvatarsUserProfileController::GetUserAvatars() {
  _profile.Fetch<UserAvatarsResponseModel>(
      static_cast<std::int64_t>(_store.Data.UserAvatarsRequestTimestamp),
      [this](const UserAvatarsResponseModel& response) { OnUserAvatarsReceived(response); },
      [this] { PostUnconfirmedAvatars(); }, [this](const auto&) { PostUnconfirmedAvatars(); });
}

void AvatarsUserProfileController::OnUserAvatarsReceived(const UserAvatarsResponseModel& response) {
  for (const auto& avatar : response.avatars) {
    const ClaimAvatarModel claim{.Id = avatar.id,
                                 .ReceivedTimestamp = static_cast<std::uint32_t>(avatar.obtained_at)};
    _claim(avatar.Type(), claim);
    // This check follows the claim and catches basic avatars that the store has no model for,
    // which would otherwise be lost once the timestamp moves on.
    if (avatar.Type() == AvatarType::Basic && !_store.GetBasicModel(avatar.id)) StoreUnlistedAvatar(claim);
  }
  // Save the timestamp together with the avatars, because the server won't send older avatars again.
  _store.Data.UserAvatarsRequestTimestamp = response.timestamp;
  _store.Save();
  PostUnconfirmedAvatars();
}

// Stores an avatar that isn't in the catalogue. A newer catalogue that contains it may still be downloading.
void AvatarsUserProfileController::StoreUnlistedAvatar(const ClaimAvatarModel& claim) {
  AvatarsBasicSyncModel& syncModel = _store.GetOrAddBasicSyncModel(claim.Id);
  // An existing unlock keeps its original time.
  if (syncModel.IsUnlocked) return;
  syncModel.IsUnlocked = true;
  syncModel.ReceivedTimestamp = claim.ReceivedTimestamp;
}

void AvatarsUserProfileController::PostUnconfirmedAvatars() {
  std::vector<AvatarModel> allAvatars(_store.Data.BasicModels.begin(), _store.Data.BasicModels.end());
  allAvatars.insert(allAvatars.end(), _store.Data.SpecialModels.begin(), _store.Data.SpecialModels.end());
  // The list holds all local avatars; PostUserAvatars picks out the flagged ones.
  PostUserAvatars(allAvatars);
}

void AvatarsUserProfileController::PostUserAvatars(std::span<const AvatarModel> avatars) {
  UserClaimedAvatarsModel claims;
  for (const AvatarModel& avatar : avatars)
    if (avatar.Has(AvatarFlags::NeedSyncToUserProfile))
      claims.avatars.push_back({avatar.Id, avatar.ReceivedTimestamp});
  // With nothing to confirm, no request is sent.
  if (claims.avatars.empty()) return;
  _profile.Post(claims, [this](const UserClaimedAvatarsModel& confirmed) {
    OnSuccessPostUserClaimedAvatars(confirmed);
  });
}

void AvatarsUserProfileController::OnSuccessPostUserClaimedAvatars(const UserClaimedAvatarsModel& confirmed) {
  const auto clearSyncFlag = [](AvatarModel* avatar) {
    if (!avatar || !avatar->Has(AvatarFlags::NeedSyncToUserProfile)) return false;
    avatar->Set(AvatarFlags::NeedSyncToUserProfile, false);
    return true;
  };
  bool hasChanged = false;
  // The confirmation has only ids, so the basic list is tried first and the special list only if
  // no flag was cleared there.
  for (const UserClaimedAvatarModel& claim : confirmed.avatars)
    if (clearSyncFlag(_store.GetBasicModel(claim.id)) || clearSyncFlag(_store.GetSpecialModel(claim.id)))
      hasChanged = true;
  // Repeated confirmations change no flags and so cause no write.
  if (hasChanged) _store.Save();
}

}  // namespace avatars
