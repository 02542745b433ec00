// A month's cup is an award of `features/awards`. The server's list of months contains the id of this award.
// DailyChallengeAwardsManager updates the cups when the progress or the list changes.
// DailyChallengeCupsProvider provides their pictures.
#pragma once

#include "features/awards/awards_manager.h"
#include "features/daily/packages/resource_manager.h"

namespace daily {

class DailyChallengeAwardsManager {
 public:
  DailyChallengeAwardsManager(awards::AwardsManager& awards, DailyChallengeDataController& progress,
                              DailyChallengeResourceManager& resources);

 private:
  void AddAwardsToAwardModule();
  void OnMonthProgressChanged(const DailyChallengeMonthData& month);

  awards::AwardsManager& _awards;
  const DailyChallengeDataController& _progress;
  const DailyChallengeResourceManager& _resources;
  base::Scope _scope;
};

class DailyChallengeCupsProvider {
 public:
  // Downloads the pictures of the current month's cup as soon as the awards and the list of months are known.
  DailyChallengeCupsProvider(DailyChallengeResourceManager& resources, awards::AwardsManager& awards);

  // `hasCup` is false if the month has no cup or isn't in the list of months. Both callbacks may be called
  // before the function returns.
  [[nodiscard]] base::Subscription LoadCupSprite(base::DateTime month, awards::AwardResourceType type,
                                                 engine::PictureCallback onSuccess,
                                                 std::function<void(bool hasCup)> onFailure);
  void CacheHResCupForMonth(std::string_view monthKey);
  void UpdateAwardsCatalog() { _awards.UpdateAwardsCatalog(); }
  base::Signal<bool>& CatalogUpdated() { return _awards.OnCatalogUpdated; }

 private:
  void TryCacheCupsForCurrentMonth();

  const DailyChallengeResourceManager& _resources;
  awards::AwardsManager& _awards;
  base::Scope _untilCached;
};

}  // namespace daily
