// Lets the player earn the medals of seasonal events in the awards feature.
#pragma once

#include "features/awards/awards_manager.h"
#include "features/seasons/host.h"

namespace seasons {

class AwardedMedals final : public IMedals {
 public:
  explicit AwardedMedals(awards::AwardsManager& awards) : _awards(awards) {}
  void CacheThumbnail(std::uint32_t awardId) override {
    _awards.CacheSprite(awardId, awards::AwardResourceType::Thumbnail);
  }
  void Claim(std::uint32_t awardId) override {
    constexpr bool isSyncRequired = true;
    _awards.ClaimAward({awardId, awards::AwardType::Event, isSyncRequired});
  }

 private:
  awards::AwardsManager& _awards;
};

}  // namespace seasons
