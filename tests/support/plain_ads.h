// Advertisements without the game's rules, and a remote configuration that a test writes itself.
#pragma once

#include "core/settings/config_controller.h"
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

struct WrittenConfiguration final : core::IConfigController {
  bool IsConfigLoaded() const override { return true; }
  std::string GetParamDictionaryJson() const override { return values.ToText(); }
  const core::Json* FindValue(std::string_view key) const override { return values.Find(key); }
  void ReportUnreadable(std::string_view) const override {}
  core::Json values;
};

}  // namespace test
