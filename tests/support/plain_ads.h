// An ads manager that always allows rewarded videos and cross promotion. The game's own `AdsSudokuManager`
// only allows them under certain conditions.
#pragma once

#include "platform/ads/ads_manager.h"

namespace test {

struct PlainAds final : platform::AdsManager {
  using AdsManager::AdsManager;
  void OnInitialized() override {
    AdsManager::OnInitialized();
    SetRewardedEnabled(true);
    SetCrossPromoEnabled(true);
  }
};

}  // namespace test
