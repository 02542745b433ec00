/*
 * Runs the video button as a small state machine: a state picks the icons, colours and
 * clickability from a table, and two coroutines do the waiting. Show stores the manager and picks
 * the first state, so it has to come before clicks and AutomaticClick. TryToPlay calls the popup
 * back at once if a video is ready, and otherwise waits for a connection or for a video.
 */
#include "ui/popups/rewarded/rewarded_ad_button.h"

#include "core/device/application_utils.h"
#include "ui/texts/plain_text.h"

namespace ui {

namespace {
using core::ApplicationUtils;
using State = RewardedButtonAdState;

struct ButtonAppearance {
  bool wifiIcon = false, spinner = false, videoIcon = false, shadow = false, clickable = false,
       isPale = false;
};
// The numeric value of the state picks the row, so a new state needs its row at the same position.
// good and good_stub differ only in clickability.
constexpr std::array Appearances{
    ButtonAppearance{.videoIcon = true, .shadow = true, .clickable = true},  // State::good
    ButtonAppearance{.videoIcon = true, .shadow = true},                     // State::good_stub
    ButtonAppearance{.wifiIcon = true, .isPale = true},                      // State::no_wifi
    ButtonAppearance{.spinner = true, .shadow = true},                       // State::loading
    ButtonAppearance{.spinner = true, .shadow = true, .isPale = true},       // State::loading_no_ad
};
const ButtonAppearance& GetAppearance(State state) {
  return Appearances[static_cast<std::size_t>(state)];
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
  fields("inked", _icons);
  fields("main", _buttonColour);
  fields("mainDisabled", _disabledButtonColour);
  fields("callout", _textColour);
  fields("calloutDisabled", _disabledTextColour);
  fields("shade", _shadowShade);
}

// --- appearance

void RewardedAdButton::SetButtonState(State state) {
  // UpdateColours reads the stored state, so it's set first.
  _state = state;
  const ButtonAppearance& appearance = GetAppearance(state);
  _wifiIcon->SetActive(appearance.wifiIcon);
  _spinnerObject->SetActive(appearance.spinner);
  _adsObject->SetActive(appearance.videoIcon);
  _buttonShadow->node().SetActive(appearance.shadow);
  _button->SetInteractable(appearance.clickable);
  UpdateColours();
  // This replaces the normal text, which UnlockAndSetActual puts back through ChooseButtonText.
  if (state == State::loading_no_ad) _buttonText->SetKey("noads_loadingad_button");
  if (appearance.spinner) UpdateSpinnerText();
}

void RewardedAdButton::UpdateColours() {
  const bool isPale = GetAppearance(_state).isPale;
  const base::Colour buttonColour = isPale ? _disabledButtonColour : _buttonColour;
  _buttonBg->SetColour(buttonColour);
  _buttonShadow->SetColour(buttonColour.WithAlpha(_shadowShade.a));
  const base::Colour textColour = isPale ? _disabledTextColour : _textColour;
  _buttonText->SetColour(textColour);
  _spinnerTimerText->SetColour(textColour);
  for (const auto& icon : _icons) icon->SetColour(textColour);
}

void RewardedAdButton::ChooseButtonText() {
  _buttonText->SetKey(_isNoAd ? "noads_tryagain_button" : _manager->Item().ButtonOkKey);
}

void RewardedAdButton::UpdateSpinnerText() {
  _spinnerTimerText->SetText(ToDisplayText(_remainingSeconds));
}

// --- functions for the popup

void RewardedAdButton::Show(bool isNoAd, bool isForceAd, platform::RewardedManager& manager) {
  _manager = &manager;
  _isNoAd = isNoAd;
  _isForceAd = isForceAd;
  ChooseButtonText();
  if (!ApplicationUtils::IsInternetConnection()) return WaitForConnection();
  if (!isNoAd) return SetButtonState(State::good);
  // Here the countdown starts without a click.
  WaitForVideo(State::loading_no_ad);
}

void RewardedAdButton::Subscribe(Action onClick, Action onTryUsed) {
  _onClickCallback = std::move(onClick);
  _onTryUsedCallback = std::move(onTryUsed);
  _clickSubscription = _button->Subscribe([this] { OnClick(); });
}

void RewardedAdButton::Unsubscribe() {
  _onClickCallback = nullptr;
  _clickSubscription.Dispose();
}

void RewardedAdButton::LockAndSetStub() {
  StopRoutines();
  SetButtonState(State::good_stub);
}

// Keeps the current look, unlike LockAndSetStub. Stopping the routines matters, because a running
// countdown could still start the video or report a used try.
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
  // Show may already have started a wait. Without this, two of them could run side by side.
  StopRoutines();
  TryToPlay();
}

void RewardedAdButton::TryToPlay() {
  // Call a copy, because the popup may clear the callback in the meantime.
  if (_manager->IsRewardedReady()) return Run(Action(_onClickCallback));
  if (!ApplicationUtils::IsInternetConnection()) return WaitForConnection();
  WaitForVideo(_isNoAd ? State::loading_no_ad : State::loading);
}

void RewardedAdButton::WaitForVideo(State appearance) {
  // The seconds are set before the state, because SetButtonState already shows them.
  _remainingSeconds = _manager->WaitSeconds();
  SetButtonState(appearance);
  Start(CountDownToVideo());
}

// Checks once a second whether a video is ready. With 3 seconds to wait and no video, the label
// goes 2, 1, 0. One last check then decides between the click callback and the one for a used try.
// With 0 seconds the body still runs once, so there's a wait of one second, and max keeps the
// number from going below zero.
engine::Routine RewardedAdButton::CountDownToVideo() {
  do {
    co_await engine::Seconds(1);
    if (_manager->IsRewardedReady()) break;
    _remainingSeconds = std::max(_remainingSeconds - 1, 0);
    UpdateSpinnerText();
  } while (_remainingSeconds > 0);
  const Action callback = _manager->IsRewardedReady() ? _onClickCallback : _onTryUsedCallback;
  Run(callback);
}

void RewardedAdButton::WaitForConnection() {
  SetButtonState(State::no_wifi);
  Start(ContinueWhenOnline());
}

engine::Routine RewardedAdButton::ContinueWhenOnline() {
  while (!ApplicationUtils::IsInternetConnection()) co_await engine::Seconds(1);
  // A forced attempt goes on without the player. Otherwise the button becomes clickable and waits
  // for a click.
  if (_isNoAd && _isForceAd)
    AutomaticClick();
  else
    SetButtonState(State::good);
}

}  // namespace ui
