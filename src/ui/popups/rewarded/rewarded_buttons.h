// The secondary buttons of the popup that offers a reward for watching a video: the cancel button, and an
// optional one that gives the reward without a video.
#pragma once

#include "platform/ads/rewarded_manager.h"
#include "ui/controls/vard_button.h"
#include "ui/texts/localized_text.h"
#include "ui/windows/window.h"

namespace ui {

class RewardedCancelButton : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: button, text
  void Show(bool isNoAd, platform::RewardedManager& manager);
  virtual void Subscribe(Action onClick);
  virtual void Unsubscribe() { _clickSubscription.Dispose(); }
  virtual void SetInteractable(bool isInteractable) { _button->SetInteractable(isInteractable); }

 protected:
  virtual void OnShow() {}
  virtual void ConfigureText(bool isNoAd, const platform::RewardedItem& item);

 private:
  base::Ref<VardButton> _button;
  base::Ref<LocalizedText> _text;
  // Null until Show is called. The click handler reads it, so Show has to come before a click.
  platform::RewardedManager* _manager = nullptr;
  base::Subscription _clickSubscription;
};

// Sent by a special button to lock or unlock its neighbours. Each request sets both of them, so a
// default one unlocks both. To unlock just the cancel button, send {true, false}.
struct SpecialButtonStateRequest {
  bool needLockAdsButton = false;
  bool needLockCancelButton = false;
};

// Show isn't virtual: a derived class adds its own setup in OnShow, which can already use the
// manager and _isNoAd. The popup listens to both signals before it calls Show, so they can be
// raised from then on.
class RewardedSpecialButtonBase : public engine::Component {
 public:
  void Show(bool isNoAd, platform::RewardedManager& manager);
  virtual void OnSubscribe() = 0;
  virtual void OnUnsubscribe() = 0;
  virtual void SetLockState(bool isLocked) = 0;
  // Called when the popup is aborted.
  virtual void Cancel() {}
  base::Signal<const SpecialButtonStateRequest&> RequestFromButton;
  base::Signal<> RewardedAccepted;

 protected:
  virtual void OnShow() = 0;
  // The base class doesn't report clicks by itself, so a derived class calls this in its click
  // handler.
  void InvokeAnalyticAction();
  platform::RewardedManager* _rewardedManager = nullptr;  // outlives the popup
  bool _isNoAd = false;
};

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
