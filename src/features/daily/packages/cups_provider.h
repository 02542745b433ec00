// Loads the pictures of the cups that players receive for completed months.
#pragma once

#include "features/awards/awards_manager.h"
#include "features/daily/packages/resource_manager.h"

namespace daily {

class DailyChallengeCupsProvider {
 public:
  // Preloads the pictures of the current month's cup.
  DailyChallengeCupsProvider(DailyChallengeResourceManager& resources, awards::AwardsManager& awards);

  // `monthHasCup` is false if the month has no cup or isn't in the downloaded list yet. The callbacks may be
  // called before this function returns.
  [[nodiscard]] base::Subscription LoadCupSprite(base::DateTime month, awards::AwardResourceType type,
                                                 engine::PictureCallback onSuccess,
                                                 std::function<void(bool monthHasCup)> onFailure);
  void CacheHResCupForMonth(std::string_view monthKey);
  void UpdateAwardsCatalog() { _awards.UpdateAwardsCatalog(); }
  base::Signal<bool>& CatalogUpdated() { return _awards.OnCatalogUpdated; }

 private:
  void TryCacheCupsForCurrentMonth();

  const DailyChallengeResourceManager& _resources;
  awards::AwardsManager& _awards;
  base::Scope _cacheTriggers;
};

}  // namespace daily
