#include "ui/popups/rewarded/rewarded_special_button.h"

#include "base/text.h"
#include "engine/text/text.h"

namespace ui {

using platform::RewardedManager;

void RewardedSpecialButtonBase::Show(bool isNoAd, RewardedManager& manager) {
  _isNoAd = isNoAd;
  _rewardedManager = &manager;
  OnShow();
}

void RewardedSpecialButtonBase::InvokeAnalyticAction() {
  _rewardedManager->SendAnalyticsPopupAction(RewardedManager::AnalyticsAction::custom_button);
}

void RewardedSpecialButtonSample::Describe(engine::Fields& fields) {
  fields("button", _button);
  fields("text", _text);
}

void RewardedSpecialButtonSample::OnShow() {
  const platform::RewardedItem& item = _rewardedManager->Item();
  _text->SetText(base::Format("Price: {0} for {1}", item.SpecialPrice, item.SpecialCountReward));
}

void RewardedSpecialButtonSample::OnSubscribe() {
  _clickSubscription = _button->Subscribe([this] {
    InvokeAnalyticAction();
    RewardedAccepted.Invoke();
  });
}

}  // namespace ui
