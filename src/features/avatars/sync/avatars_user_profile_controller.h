// Keeps the player's avatars in step with the user-profile service. An avatar stays marked until the service
// has confirmed it, so a report that is lost goes out again after the next start.
#pragma once

#include "content/profile/profile_client.h"
#include "features/avatars/rules/avatars_data_controller.h"
#include "features/avatars/wire/profile_messages.h"

namespace avatars {

// Records a claim in memory. None when it changes nothing.
using ClaimAvatar = std::function<const AvatarModel*(AvatarType, const ClaimAvatarModel&)>;

class AvatarsUserProfileController {
 public:
  AvatarsUserProfileController(content::ProfileClient& profile, AvatarsDataController& store,
                               ClaimAvatar claim)
      : _profile(profile), _store(store), _claim(std::move(claim)) {}

  // Takes over what the service has got since the last time; then, whatever came of it, reports what is
  // marked.
  void GetUserAvatars();
  // One post with those that are marked; none when none is.
  void PostUserAvatars(std::span<const AvatarModel> avatars);
  void PostUserAvatars();

 private:
  void OnUserAvatarsReceived(const UserAvatarsResponseModel& answer);
  void KeepUntilListed(const ClaimAvatarModel& claim);
  void OnSuccessPostUserClaimedAvatars(const UserClaimedAvatarsModel& confirmed);

  content::ProfileClient& _profile;
  AvatarsDataController& _store;
  ClaimAvatar _claim;
};

}  // namespace avatars
