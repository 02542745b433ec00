// Keeps the player's awards in step with the user-profile service. An award stays marked until the service
// has confirmed it, so a report that is lost goes out again after the next start.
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

  // One post with those that are marked; none when none is. `whenConfirmed` runs only after a sound answer.
  void OnUserClaimedAwards(std::span<const AbstractAwardModel> awards,
                           std::function<void()> whenConfirmed = {});
  std::vector<AbstractAwardModel> GetUnreported() const;

  // Takes over what the service has got since the last time, and reports what is still marked.
  void SyncAwards();
  base::Signal<> AwardsRestored;

 private:
  void OnUserAwardsReceived(const UserAwardsResponseModel& answer);
  void OnSuccessPostUserClaimedAwards(const UserClaimedAwardsModel& confirmed);

  content::ProfileClient& _profile;
  AwardsDataManager& _data;
};

}  // namespace awards
