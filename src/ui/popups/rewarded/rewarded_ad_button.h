// The button that starts the video, in the popup that offers a reward for watching it. While the button waits
// for a video to load, it counts down the seconds until it gives up.
#pragma once

#include "engine/draw/image.h"
#include "platform/ads/rewarded_manager.h"
#include "ui/controls/vard_button.h"
#include "ui/texts/localized_text.h"
#include "ui/windows/window.h"

namespace ui {

// The interface that the popup uses for its video button. A reward can define its own video button.
class RewardedAdButtonBase : public engine::Component {
 public:
  virtual void Show(bool isNoAd, bool isForceAd, platform::RewardedManager& manager) = 0;
  // `onClick` is called when the popup should start the video: after a click or, if no video was available,
  // as soon as there is one. `onTryUsed` is called if no video has become available in time.
  virtual void Subscribe(Action onClick, Action onTryUsed) = 0;
  virtual void Unsubscribe() = 0;
  virtual void Abort() = 0;
  virtual void AutomaticClick() = 0;
  virtual void LockAndSetStub() = 0;
  virtual void Lock() = 0;
  virtual void UnlockAndSetActual() = 0;
};

enum class RewardedButtonAdState { good = 0, good_stub = 1, no_wifi = 2, loading = 3, loading_no_ad = 4 };

class RewardedAdButton final : public RewardedAdButtonBase {
 public:
  // Fields: button, text, background, shadow
  //   wifiIcon, spinner, spinnerText: shown while the button waits
  //   adsObject: the video icon
  //   inked: the icons that have the same colour as the text
  //   main, callout: colours of the button and its text
  //   mainDisabled, calloutDisabled: these colours in the states `no_wifi` and `loading_no_ad`
  //   shade: only its alpha is used, for the shadow
  void Describe(engine::Fields& fields) override;
  void OnFieldsChanged() override { UpdateColours(); }

  void Show(bool isNoAd, bool isForceAd, platform::RewardedManager& manager) override;
  void Subscribe(Action onClick, Action onTryUsed) override;
  void Unsubscribe() override;
  void Abort() override { StopRoutines(); }
  void AutomaticClick() override;
  void LockAndSetStub() override;
  void Lock() override;
  void UnlockAndSetActual() override;

 private:
  void ChooseButtonText();
  void SetButtonState(RewardedButtonAdState state);
  void UpdateColours();
  void UpdateSpinnerText();
  void OnClick();
  void TryToPlay();
  void WaitForVideo(RewardedButtonAdState appearance);
  void WaitForConnection();
  engine::Routine CountDownToVideo();
  engine::Routine ContinueWhenOnline();

  base::Ref<VardButton> _button;
  base::Ref<LocalizedText> _buttonText;
  base::Ref<engine::Graphic> _buttonBg;
  base::Ref<engine::Graphic> _buttonShadow;
  base::Ref<engine::Node> _wifiIcon;
  base::Ref<engine::Node> _adsObject;
  base::Ref<engine::Node> _spinnerObject;
  base::Ref<engine::Text> _spinnerTimerText;
  std::vector<base::Ref<engine::Graphic>> _icons;
  base::Colour _buttonColour, _disabledButtonColour, _textColour, _disabledTextColour, _shadowShade;

  platform::RewardedManager* _manager = nullptr;  // outlives the popup
  RewardedButtonAdState _state = RewardedButtonAdState::good;
  bool _isNoAd = false;
  bool _isForceAd = false;
  int _remainingSeconds = 0;
  Action _onClickCallback;
  Action _onTryUsedCallback;
  base::Subscription _clickSubscription;
};

}  // namespace ui
