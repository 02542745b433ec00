// Tells the awards feature which cups exist, and how many days of their months the player has solved.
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

}  // namespace daily
