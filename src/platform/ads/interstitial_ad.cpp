#include "platform/ads/interstitial_ad.h"

#include "core/scene/frames.h"
#include "engine/engine.h"

namespace platform {

namespace {
constexpr float StateTimeout = 4;  // seconds
}

void InterstitialAd::Show(AdsManager& ads, std::string_view placement,
                          std::function<void(bool wasShown)> onFinished) {
  Cancel();
  if (!ads.ShowInterstitial(placement)) return onFinished(false);
  // The native module never sends messages during a call, so the advertisement can't have ended yet.
  _onFinished = std::move(onFinished);
  _scope.Listen(ads.InterstitialStateChanged, [this](AdState state) { OnStateChanged(state); });
  // If the player leaves the game during the advertisement and returns later, the native module may never
  // report that the advertisement has closed.
  _scope.Listen(engine::Engine::Current().FocusChanged, [this, &ads](bool hasFocus) {
    if (hasFocus) RestartTimeout(ads);
  });
  RestartTimeout(ads);
}

void InterstitialAd::RestartTimeout(AdsManager& ads) {
  _timeout.Stop();
  _timeout =
      core::InvokeAction([&ads] { ads.ReportInterstitialClosed(); }, StateTimeout, core::RealTime::Yes);
}

void InterstitialAd::Cancel() {
  _timeout.Stop();
  _scope.Clear();
  _onFinished = {};
}

void InterstitialAd::OnStateChanged(AdState state) {
  using enum AdState;
  if (state == closed || state == noads) return Finish();
  // Stop the timeout only if the advertisement is really open. `showing` only means that it was requested.
  if (state == shown || state == clicked || state == completed) _timeout.Stop();
}

void InterstitialAd::Finish() {
  const auto onFinished = std::move(_onFinished);
  Cancel();
  onFinished(true);
}

}  // namespace platform
