// Synchronises the player's awards with the user-profile server. A new award stays marked until the server
// has confirmed it. So if a request is lost, the award is sent again after the next start.
#pragma once

#include <span>

#include "content/profile/profile_client.h"
#include "features/awards/wire/award_models.h"
#include "features/awards/wire/messages.h"

namespace awards {

class AwardsDataManager;

class UserAwardsManager {
 public:
  UserAwardsManager(content::ProfileClient& profile, AwardsDataManager& data)
      : _profile(profile), _data(data) {}

  // Sends the marked awards from this list in one request. If none is marked, nothing is sent.
  // `whenConfirmed` is only called after a valid response.
  void OnUserClaimedAwards(std::span<const AbstractAwardModel> awards,
                           std::function<void()> whenConfirmed = {});
  std::vector<AbstractAwardModel> GetUnreported() const;

  // Requests the awards that the server has received since the last request, and then sends the marked ones.
  void SyncAwards();
  base::Signal<> AwardsRestored;

 private:
  void OnUserAwardsReceived(const UserAwardsResponseModel& answer);
  void OnSuccessPostUserClaimedAwards(const UserClaimedAwardsModel& confirmed);

  content::ProfileClient& _profile;
  AwardsDataManager& _data;
};

}  // namespace awards
