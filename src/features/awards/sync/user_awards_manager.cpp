#include "features/awards/sync/user_awards_manager.h"

#include "features/awards/rules/awards_data_manager.h"
#include "features/awards/rules/collection.h"

namespace awards {

void UserAwardsManager::OnUserClaimedAwards(std::span<const AbstractAwardModel> awards,
                                            std::function<void()> onConfirmed) {
  UserClaimedAwardsModel claims;
  for (const AbstractAwardModel& award : awards)
    if (award.IsSyncRequired) claims.Awards.push_back({award.AwardId, award.ReceivedTimestamp});
  if (claims.Awards.empty()) return;
  const auto onResponse = [this, onConfirmed](const UserClaimedAwardsModel& confirmed) {
    OnSuccessPostUserClaimedAwards(confirmed);
    if (onConfirmed) onConfirmed();
  };
  _profile.Post(claims, onResponse);
}

void UserAwardsManager::OnSuccessPostUserClaimedAwards(const UserClaimedAwardsModel& confirmed) {
  const auto localAwards = GetLocalAwardsAsDictionary(_store.Data);
  bool hasChanged = false;
  for (const UserClaimedAwardModel& claim : confirmed.Awards) {
    AbstractAwardModel* award = base::GetSafely(localAwards, claim.Id);
    if (!award || !award->IsSyncRequired) continue;
    award->IsSyncRequired = false;
    hasChanged = true;
  }
  if (hasChanged) _store.Save();
}

std::vector<AbstractAwardModel> UserAwardsManager::GetUnconfirmedAwards() const {
  std::vector<AbstractAwardModel> awards;
  const auto mustBeConfirmed = [](const AbstractAwardModel& award) {
    return award.IsSyncRequired && award.AwardId != 0;
  };
  std::ranges::copy_if(_store.Data.ChallengeModels, std::back_inserter(awards), mustBeConfirmed);
  std::ranges::copy_if(_store.Data.EventModels, std::back_inserter(awards), mustBeConfirmed);
  return awards;
}

void UserAwardsManager::SyncAwards() {
  _profile.Fetch<UserAwardsResponseModel>(_store.GetUserAwardsRequestTimestamp(),
                                          std::bind_front(&UserAwardsManager::OnUserAwardsReceived, this),
                                          [this] { OnUserClaimedAwards(GetUnconfirmedAwards()); }, {});
}

void UserAwardsManager::OnUserAwardsReceived(const UserAwardsResponseModel& response) {
  // SyncRemoteAwardsToLocal() may invalidate the pointers in this map, so only use its ids afterwards.
  const auto awardsBeforeSync = GetLocalAwardsAsDictionary(_store.Data);
  const bool hasChanged = SyncRemoteAwardsToLocal(_store.Data, response.Awards);
  if (hasChanged) AwardsRestored.Invoke();
  // If saving fails, keep the old timestamp, so that the server sends the same awards again.
  const bool isSaved = !hasChanged || _store.Save();
  if (isSaved) _store.SetUserAwardsRequestTimestamp(response.Timestamp);

  std::vector<AbstractAwardModel> awardsToSend = GetUnconfirmedAwards();
  const auto hasJustBeenReceived = [&](const AbstractAwardModel& award) {
    return !awardsBeforeSync.contains(award.AwardId);
  };
  std::erase_if(awardsToSend, hasJustBeenReceived);
  OnUserClaimedAwards(awardsToSend);
}

}  // namespace awards
