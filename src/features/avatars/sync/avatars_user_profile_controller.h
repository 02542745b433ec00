// Synchronises the player's avatars with the user-profile server. Avatars that couldn't be sent are sent
// again on the next launch.
#pragma once

#include "content/profile/profile_client.h"
#include "features/avatars/rules/avatars_data_controller.h"
#include "features/avatars/wire/profile_messages.h"

namespace avatars {

// Adds an avatar to the player's data in memory. Returns std::nullopt if nothing has changed.
using ClaimAvatar = std::function<std::optional<AvatarModel>(AvatarType, const ClaimAvatarModel&)>;

class AvatarsUserProfileController {
 public:
  AvatarsUserProfileController(content::ProfileClient& profile, AvatarsDataController& store,
                               ClaimAvatar claim)
      : _profile(profile), _store(store), _claim(std::move(claim)) {}

  // Downloads the avatars that the server has received since the last download. Then uploads the avatars that
  // the server hasn't confirmed yet, even if the download has failed. But after a server error (status 500
  // to 599), nothing is uploaded until the next launch.
  void GetUserAvatars();
  // Sends all avatars in the list that the server hasn't confirmed yet, in one request.
  void PostUserAvatars(std::span<const AvatarModel> avatars);

 private:
  void PostUnconfirmedAvatars();  // all avatars that the server hasn't confirmed yet
  void OnUserAvatarsReceived(const UserAvatarsResponseModel& response);
  void StoreUnlistedAvatar(const ClaimAvatarModel& claim);
  void OnSuccessPostUserClaimedAvatars(const UserClaimedAvatarsModel& confirmed);

  content::ProfileClient& _profile;
  AvatarsDataController& _store;
  ClaimAvatar _claim;
};

}  // namespace avatars
