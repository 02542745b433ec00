// Exports and imports the player's avatars as bytes, so that progress can be transferred between devices.
#pragma once

#include "features/avatars/sync/avatars_user_profile_controller.h"

namespace avatars {

class AvatarsSyncController {
 public:
  AvatarsSyncController(AvatarsDataController& store, AvatarsUserProfileController& profile,
                        ClaimAvatar claim)
      : _store(store), _profile(profile), _claim(std::move(claim)) {}

  // Exports the best known progress of each avatar, whether it was made on this device or imported.
  std::optional<base::Bytes> GetSyncData();
  // Imports the unlocked avatars, and the progress of the avatar that the player is earning. Returns false if
  // `bytes` is empty or invalid.
  bool SetSyncData(std::span<const std::uint8_t> bytes);

 private:
  // Merges the progress of this device into the synchronised progress, and saves it.
  void UpdateSyncModels();
  void ReplaceSyncModels(std::vector<AvatarsBasicSyncModel> syncData);
  // These functions return the avatar if the import has unlocked it.
  std::optional<AvatarModel> ImportAvatar(const AvatarsBasicSyncModel& importedAvatar);
  std::optional<AvatarModel> ImportProgressAndTryUnlock(const AvatarsBasicSyncModel& importedAvatar);

  AvatarsDataController& _store;
  AvatarsUserProfileController& _profile;
  ClaimAvatar _claim;
};

}  // namespace avatars
