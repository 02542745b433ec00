/*
 * Implements a cancel button, the shared part of the special buttons and a sample of these. Show
 * gives each button its manager and must come before clicks, because the click handlers report to
 * it. On a click, the cancel button runs the callback from Subscribe, while the sample raises a
 * signal for its owner.
 */
#include "ui/popups/rewarded/rewarded_buttons.h"

namespace ui {

using platform::RewardedManager;

void RewardedCancelButton::Describe(engine::Fields& fields) {
  fields("button", _button);
  fields("text", _text);
}

void RewardedCancelButton::Show(bool isNoAd, RewardedManager& manager) {
  _manager = &manager;
  ConfigureText(isNoAd, manager.Item());
  OnShow();
}

void RewardedCancelButton::ConfigureText(bool isNoAd, const platform::RewardedItem& item) {
  _text->SetKey(isNoAd ? "noads_cancel_button" : item.ButtonCancelKey);
}

void RewardedCancelButton::Subscribe(Action onClick) {
  _clickSubscription = _button->Subscribe([this, onClick = std::move(onClick)] {
    _manager->ClickSoundRequested.Invoke();
    _manager->SendAnalyticsPopupAction(RewardedManager::AnalyticsAction::close);
    // This comes last, because the callback may close the popup that the button belongs to.
    Run(onClick);
  });
}

void RewardedSpecialButtonBase::Show(bool isNoAd, RewardedManager& manager) {
  _isNoAd = isNoAd;
  _rewardedManager = &manager;
  // The fields are set before this call, because the sample's OnShow reads the item from the
  // manager.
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
  // A price of 5 and a reward of 3 give "Price: 5 for 3".
  _text->SetText(base::Format("Price: {0} for {1}", item.SpecialPrice, item.SpecialCountReward));
}

void RewardedSpecialButtonSample::OnSubscribe() {
  _clickSubscription = _button->Subscribe([this] {
    InvokeAnalyticAction();
    RewardedAccepted.Invoke();
  });
}

}  // namespace ui
