#include "platform/ads/interstitial_wait.h"

#include "base/scope.h"
#include "core/scene/frames.h"
#include "engine/engine.h"

namespace platform {

namespace {
constexpr float StateTimeout = 4;  // seconds
}

void InterstitialWait::Start(engine::Engine& engine, AdsManager& ads, std::function<void()> onFinished) {
  Stop();
  _onFinished = std::move(onFinished);
  _stateChanged = ads.InterstitialStateChanged.Subscribe([this](AdState state) { OnStateChanged(state); });
  _focusChanged = engine.FocusChanged.Subscribe(base::CatchExceptions([this, &ads](bool hasFocus) {
    if (!hasFocus) return;
    if (!ads.IsInterstitialShown()) return Finish();
    // The advertisement still counts as open, because the native module hasn't reported that it has closed.
    // That may never happen, so restart the timeout.
    RestartTimeout(ads);
  }));
  RestartTimeout(ads);
}

void InterstitialWait::RestartTimeout(AdsManager& ads) {
  _timeout.Stop();
  _timeout =
      core::InvokeAction([&ads] { ads.ReportInterstitialClosed(); }, StateTimeout, core::RealTime::Yes);
}

void InterstitialWait::Stop() {
  _timeout.Stop();
  _stateChanged.Dispose();
  _focusChanged.Dispose();
  _onFinished = {};
}

void InterstitialWait::OnStateChanged(AdState state) {
  using enum AdState;
  if (state == closed || state == noads) return Finish();
  // Stop the timeout only if the advertisement is really open. `showing` only means that it was requested.
  if (state == shown || state == clicked || state == completed) _timeout.Stop();
}

void InterstitialWait::Finish() {
  const auto onFinished = std::move(_onFinished);
  Stop();
  if (onFinished) onFinished();
}

}  // namespace platform
