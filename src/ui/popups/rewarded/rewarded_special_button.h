// An additional button in the popup that offers a reward for watching a video. With this button, the player
// gets the reward in another way. A reward that has such a button defines it in its settings (see
// RewardedItem::SpecialButton).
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
  // Called when the popup opens. `isNoAd` is true if it opens because no video was available.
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

// A sample for new buttons, which no reward uses yet. It shows the price and the amount of the reward, but
// gives the reward without charging the price.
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
