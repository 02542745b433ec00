#include "features/awards/sync/user_awards_manager.h"

#include "features/awards/rules/awards_data_manager.h"
#include "features/awards/rules/collection.h"

namespace awards {

void UserAwardsManager::OnUserClaimedAwards(std::span<const AbstractAwardModel> awards,
                                            std::function<void()> whenConfirmed) {
  UserClaimedAwardsModel claims;
  for (const AbstractAwardModel& award : awards)
    if (award.IsSyncRequired) claims.Awards.push_back({award.AwardId, award.ReceivedTimestamp});
  if (claims.Awards.empty()) return;
  _profile.Post(claims, [this, whenConfirmed](const UserClaimedAwardsModel& confirmed) {
    OnSuccessPostUserClaimedAwards(confirmed);
    if (whenConfirmed) whenConfirmed();
  });
}

void UserAwardsManager::OnSuccessPostUserClaimedAwards(const UserClaimedAwardsModel& confirmed) {
  const auto local = GetLocalAwardsAsDictionary(_data.Data);
  bool hasChanged = false;
  for (const UserClaimedAwardModel& claim : confirmed.Awards)
    if (local.contains(claim.Id) && std::exchange(local.at(claim.Id)->IsSyncRequired, false))
      hasChanged = true;
  if (hasChanged) _data.Save();
}

std::vector<AbstractAwardModel> UserAwardsManager::GetUnreported() const {
  std::vector<AbstractAwardModel> awards;
  const auto isMarked = [](const AbstractAwardModel& award) {
    return award.IsSyncRequired && award.AwardId != 0;
  };
  std::ranges::copy_if(_data.Data.ChallengeModels, std::back_inserter(awards), isMarked);
  std::ranges::copy_if(_data.Data.EventModels, std::back_inserter(awards), isMarked);
  return awards;
}

void UserAwardsManager::SyncAwards() {
  _profile.Fetch<UserAwardsResponseModel>(_data.GetUserAwardsRequestTimestamp(),
                                          std::bind_front(&UserAwardsManager::OnUserAwardsReceived, this),
                                          [this] { OnUserClaimedAwards(GetUnreported()); }, {});
}

void UserAwardsManager::OnUserAwardsReceived(const UserAwardsResponseModel& answer) {
  // The merge may invalidate the pointers in this map, so only use its ids afterwards.
  const auto awardsBefore = GetLocalAwardsAsDictionary(_data.Data);
  const bool hasChanged = SyncRemoteAwardsToLocal(_data.Data, answer.Awards);
  if (hasChanged) AwardsRestored.Invoke();
  // If saving fails, keep the old timestamp, so that the server sends the same awards again.
  if (!hasChanged || _data.Save()) _data.SetUserAwardsRequestTimestamp(answer.Timestamp);

  std::vector<AbstractAwardModel> unreported = GetUnreported();
  std::erase_if(unreported, [&](const auto& award) { return !awardsBefore.contains(award.AwardId); });
  OnUserClaimedAwards(unreported);
}

}  // namespace awards
