#include "platform/ads/interstitial_wait.h"

#include "base/scope.h"
#include "core/scene/frames.h"
#include "engine/engine.h"

namespace platform {

namespace {
constexpr float LongestSilence = 4;  // seconds
}

void InterstitialWait::Start(engine::Engine& engine, AdsManager& ads, std::function<void()> onOver) {
  Stop();
  _onOver = std::move(onOver);
  _states = ads.InterstitialStateChanged.Subscribe([this](AdState state) { OnStateChanged(state); });
  _focus = engine.FocusChanged.Subscribe(base::Guarded([this, &ads](bool hasFocus) {
    if (!hasFocus) return;
    if (!ads.IsInterstitialShown()) return Finish();
    // It counts as showing until it says otherwise, which it may never do.
    CountSilence(ads);
  }));
  CountSilence(ads);
}

void InterstitialWait::CountSilence(AdsManager& ads) {
  _silence.Stop();
  _silence = core::InvokeAction([&ads] { ads.GiveUpInterstitial(); }, LongestSilence, core::RealTime::Yes);
}

void InterstitialWait::Stop() {
  _silence.Stop();
  _states.Dispose();
  _focus.Dispose();
  _onOver = {};
}

void InterstitialWait::OnStateChanged(AdState state) {
  using enum AdState;
  if (state == closed || state == noads) return Finish();
  // `showing` is only the echo of our own request. One that is really there may take its time.
  if (state == shown || state == clicked || state == completed) _silence.Stop();
}

void InterstitialWait::Finish() {
  const auto onOver = std::move(_onOver);
  Stop();
  if (onOver) onOver();
}

}  // namespace platform
