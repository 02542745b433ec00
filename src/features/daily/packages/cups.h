// A month's cup is an award, whose id comes with the list of months. One class fills the cups as days are
// solved, the other gives the screens their pictures.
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
  // Fetches the present month's cup as soon as that is known.
  DailyChallengeCupsProvider(DailyChallengeResourceManager& resources, awards::AwardsManager& awards);

  // `onFailure` hears whether the month has a cup at all. Either may be called inside.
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
