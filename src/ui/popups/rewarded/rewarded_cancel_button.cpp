/*
 * Sets the cancel button's text in Show and connects its click in Subscribe. A click uses the
 * manager stored by Show, so Show has to come first.
 */
#include "ui/popups/rewarded/rewarded_cancel_button.h"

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
  // The lack of a video outranks the item's own cancel text.
  _text->SetKey(isNoAd ? "noads_cancel_button" : item.ButtonCancelKey);
}

void RewardedCancelButton::Subscribe(Action onClick) {
  _clickSubscription = _button->Subscribe([this, onClick = std::move(onClick)] {
    _manager->ClickSoundRequested.Invoke();
    _manager->SendAnalyticsPopupAction(RewardedManager::AnalyticsAction::close);
    Run(onClick);
  });
}

}  // namespace ui
