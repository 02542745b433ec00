#include "ui/views/rewarded/rewarded_ad_button.h"

#include "core/device/application_utils.h"
#include "ui/texts/plain_text.h"

namespace ui {

namespace {
using core::ApplicationUtils;
using State = RewardedButtonAdState;

struct Look {
  bool wifiIcon = false, spinner = false, videoIcon = false, shadow = false, clickable = false,
       isPale = false;
};
constexpr std::array Looks{
    Look{.videoIcon = true, .shadow = true, .clickable = true},  // State::good
    Look{.videoIcon = true, .shadow = true},                     // State::good_stub
    Look{.wifiIcon = true, .isPale = true},                      // State::no_wifi
    Look{.spinner = true, .shadow = true},                       // State::loading
    Look{.spinner = true, .shadow = true, .isPale = true},       // State::loading_no_ad
};
const Look& LookOf(State state) {
  return Looks[static_cast<std::size_t>(state)];
}
}  // namespace

void RewardedAdButton::Describe(engine::Fields& fields) {
  fields("button", _button);
  fields("text", _buttonText);
  fields("background", _buttonBg);
  fields("shadow", _buttonShadow);
  fields("wifiIcon", _wifiIcon);
  fields("adsObject", _adsObject);
  fields("spinner", _spinnerObject);
  fields("spinnerText", _spinnerTimerText);
  fields("inked", _inked);
  fields("main", _main);
  fields("mainDisabled", _mainDisabled);
  fields("callout", _callout);
  fields("calloutDisabled", _calloutDisabled);
  fields("shade", _shade);
}

// --- appearance

void RewardedAdButton::SetButtonState(State state) {
  _state = state;
  const Look& look = LookOf(state);
  _wifiIcon->SetActive(look.wifiIcon);
  _spinnerObject->SetActive(look.spinner);
  _adsObject->SetActive(look.videoIcon);
  _buttonShadow->node().SetActive(look.shadow);
  _button->SetInteractable(look.clickable);
  ShowColours();
  if (state == State::loading_no_ad) _buttonText->SetKey("noads_loadingad_button");
  if (look.spinner) UpdateSpinnerText();
}

void RewardedAdButton::ShowColours() {
  const bool isPale = LookOf(_state).isPale;
  const base::Colour buttonColour = isPale ? _mainDisabled : _main;
  _buttonBg->SetColour(buttonColour);
  _buttonShadow->SetColour(buttonColour.WithAlpha(_shade.a));
  const base::Colour textColour = isPale ? _calloutDisabled : _callout;
  _buttonText->SetColour(textColour);
  _spinnerTimerText->SetColour(textColour);
  for (const auto& icon : _inked) icon->SetColour(textColour);
}

void RewardedAdButton::ChooseButtonText() {
  _buttonText->SetKey(_isNoAd ? "noads_tryagain_button" : _manager->Item().ButtonOkKey);
}

void RewardedAdButton::UpdateSpinnerText() {
  _spinnerTimerText->SetText(ForDisplay(std::to_string(_seconds)));
}

// --- functions for the popup

void RewardedAdButton::Show(bool isNoAd, bool isForceAd, platform::RewardedManager& manager) {
  _manager = &manager;
  _isNoAd = isNoAd;
  _isForceAd = isForceAd;
  ChooseButtonText();
  if (!ApplicationUtils::IsInternetConnection()) return WaitForConnection();
  if (!isNoAd) return SetButtonState(State::good);
  WaitForVideo(State::loading_no_ad);
}

void RewardedAdButton::Subscribe(Action onClick, Action onTryUsed) {
  _onClickCallback = std::move(onClick);
  _onTryUsedCallback = std::move(onTryUsed);
  _onClick = _button->Subscribe([this] { OnClick(); });
}

void RewardedAdButton::Unsubscribe() {
  _onClickCallback = nullptr;
  _onClick.Dispose();
}

void RewardedAdButton::LockAndSetStub() {
  StopRoutines();
  SetButtonState(State::good_stub);
}

void RewardedAdButton::Lock() {
  StopRoutines();
  _button->SetInteractable(false);
}

void RewardedAdButton::UnlockAndSetActual() {
  ChooseButtonText();
  if (ApplicationUtils::IsInternetConnection())
    SetButtonState(State::good);
  else
    WaitForConnection();
}

// --- clicks and waiting

void RewardedAdButton::OnClick() {
  _manager->ClickSoundRequested.Invoke();
  _manager->SendAnalyticsPopupAction(platform::RewardedManager::AnalyticsAction::action);
  TryToPlay();
}

void RewardedAdButton::AutomaticClick() {
  StopRoutines();
  TryToPlay();
}

void RewardedAdButton::TryToPlay() {
  // Call a copy, because the popup may clear the callback in the meantime.
  if (_manager->IsRewardedReady()) return Run(Action(_onClickCallback));
  if (!ApplicationUtils::IsInternetConnection()) return WaitForConnection();
  WaitForVideo(_isNoAd ? State::loading_no_ad : State::loading);
}

void RewardedAdButton::WaitForVideo(State look) {
  _seconds = _manager->WaitSeconds();
  SetButtonState(look);
  Start(CountDown());
}

engine::Routine RewardedAdButton::CountDown() {
  do {
    co_await engine::Seconds(1);
    if (_manager->IsRewardedReady()) break;
    _seconds = std::max(_seconds - 1, 0);
    UpdateSpinnerText();
  } while (_seconds > 0);
  const Action next = _manager->IsRewardedReady() ? _onClickCallback : _onTryUsedCallback;
  Run(next);
}

void RewardedAdButton::WaitForConnection() {
  SetButtonState(State::no_wifi);
  Start(CheckConnection());
}

engine::Routine RewardedAdButton::CheckConnection() {
  while (!ApplicationUtils::IsInternetConnection()) co_await engine::Seconds(1);
  if (_isNoAd && _isForceAd)
    AutomaticClick();
  else
    SetButtonState(State::good);
}

}  // namespace ui
