// Advertisements without the game's rules.
#pragma once

#include "platform/ads/ads_manager.h"

namespace test {

struct PlainAds final : platform::AdsManager {
  using AdsManager::AdsManager;
  void OnInitialized() override {
    AdsManager::OnInitialized();
    SetRewardedEnable(true);
    SetCrossPromoEnable(true);
  }
};

}  // namespace test
