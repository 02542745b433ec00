// An additional button in the popup that offers a reward for watching a video. It gives the reward without a
// video. A reward that has such a button defines it in its settings (see RewardedItem::SpecialButton).
#pragma once

#include "engine/text/text.h"
#include "platform/ads/rewarded_manager.h"
#include "ui/controls/vard_button.h"

namespace ui {

struct SpecialButtonStateRequest {
  bool needLockAdsButton = false;
  bool needLockCancelButton = false;
};

class RewardedSpecialButtonBase : public engine::Component {
 public:
  void Show(bool isNoAd, platform::RewardedManager& manager);
  virtual void OnSubscribe() = 0;
  virtual void OnUnsubscribe() = 0;
  virtual void SetLockState(bool isLocked) = 0;
  virtual void Cancel() {}  // called when the offer expires

  base::Signal<> RewardedAccepted;  // raised when the player has earned the reward
  // Raised to lock or unlock the popup's other buttons.
  base::Signal<const SpecialButtonStateRequest&> RequestFromButton;

 protected:
  virtual void OnShow() = 0;
  void InvokeAnalyticAction();
  platform::RewardedManager* _rewardedManager = nullptr;  // outlives the popup
  bool _isNoAd = false;
};

// Sells the reward. `SpecialPrice` and `SpecialCountReward` of the reward define the price and the amount.
class RewardedSpecialButtonSample final : public RewardedSpecialButtonBase {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: button, text
  void OnSubscribe() override;
  void OnUnsubscribe() override { _clickSubscription.Dispose(); }
  void SetLockState(bool isLocked) override { _button->SetInteractable(!isLocked); }

 protected:
  void OnShow() override;

 private:
  base::Ref<VardButton> _button;
  base::Ref<engine::Text> _text;
  base::Subscription _clickSubscription;
};

}  // namespace ui
