// An ads manager that allows rewarded videos and cross promotion, without the rules of the game's own
// `AdsSudokuManager`.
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
