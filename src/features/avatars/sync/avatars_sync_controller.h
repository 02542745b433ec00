// The player's avatars as one block of bytes, for a host that carries progress from one device to another.
#pragma once

#include "features/avatars/sync/avatars_user_profile_controller.h"

namespace avatars {

class AvatarsSyncController {
 public:
  AvatarsSyncController(AvatarsDataController& store, AvatarsUserProfileController& profile,
                        ClaimAvatar claim)
      : _store(store), _profile(profile), _claim(std::move(claim)) {}

  // With the best of what this device and earlier blocks know of each avatar.
  std::optional<base::Bytes> GetSyncData();
  // Takes over what is unlocked there, and the progress of the avatar that is being earned here.
  bool SetSyncData(std::span<const std::uint8_t> bytes);

 private:
  void KeepSyncModels(std::vector<AvatarsBasicSyncModel> block);
  const AvatarModel* Apply(const AvatarsBasicSyncModel& there);

  AvatarsDataController& _store;
  AvatarsUserProfileController& _profile;
  ClaimAvatar _claim;
};

}  // namespace avatars
