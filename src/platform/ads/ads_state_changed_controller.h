// Hides the status bar while an interstitial or a rewarded video is shown.
#pragma once

#include "base/signal.h"
#include "core/services/initialize.h"

namespace platform {

class AdsStateChangedController final : public core::EInitializeBase {
 public:
  std::vector<core::TypeKey> Dependencies() const override;

 private:
  void OnInitialize() override;
  base::Subscription _interstitialSubscription;
  base::Subscription _rewardedSubscription;
};

}  // namespace platform
