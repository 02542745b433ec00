// The button that closes the popup with the offer of a reward for watching a video. A reward can define its
// own cancel button.
#pragma once

#include "platform/ads/rewarded_manager.h"
#include "ui/controls/vard_button.h"
#include "ui/texts/localized_text.h"
#include "ui/windows/window.h"

namespace ui {

class RewardedCancelButton : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: button, text
  // `isNoAd` means that the popup opened because no video was available.
  void Show(bool isNoAd, platform::RewardedManager& manager);
  void Subscribe(Action onClick);
  void Unsubscribe() { _clickSubscription.Dispose(); }
  void SetInteractable(bool isInteractable) { _button->SetInteractable(isInteractable); }

 protected:
  virtual void ConfigureText(bool isNoAd, const platform::RewardedItem& item);
  virtual void OnShow() {}  // currently unused

 private:
  base::Ref<VardButton> _button;
  base::Ref<LocalizedText> _text;
  platform::RewardedManager* _manager = nullptr;
  base::Subscription _clickSubscription;
};

}  // namespace ui
