// Synchronises the player's awards with the user-profile server. Awards that couldn't be sent are sent again
// on the next launch.
#pragma once

#include <span>

#include "content/profile/profile_client.h"
#include "features/awards/wire/award_models.h"
#include "features/awards/wire/messages.h"

namespace awards {

class AwardsDataManager;

class UserAwardsManager {
 public:
  UserAwardsManager(content::ProfileClient& profile, AwardsDataManager& store)
      : _profile(profile), _store(store) {}

  // Sends those awards in the list that the server hasn't confirmed yet, all in one request. `onConfirmed`
  // is only called after a valid response.
  void OnUserClaimedAwards(std::span<const AbstractAwardModel> awards,
                           std::function<void()> onConfirmed = {});
  std::vector<AbstractAwardModel> GetUnconfirmedAwards() const;

  // Fetches new awards from the server, and then sends the local ones that the server hasn't confirmed yet.
  void SyncAwards();
  base::Signal<> AwardsRestored;

 private:
  void OnUserAwardsReceived(const UserAwardsResponseModel& response);
  void OnSuccessPostUserClaimedAwards(const UserClaimedAwardsModel& confirmed);

  content::ProfileClient& _profile;
  AwardsDataManager& _store;
};

}  // namespace awards
