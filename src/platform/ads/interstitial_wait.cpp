#include "menu/win/interstitial_wait.h"

#include "base/scope.h"
#include "core/scene/frames.h"
#include "engine/engine.h"

namespace menu {

namespace {
constexpr float LongestSilence = 4;  // seconds
}

void InterstitialWait::Start(engine::Engine& engine, platform::AdsManager& ads,
                             std::function<void()> onOver) {
  Stop();
  _onOver = std::move(onOver);
  _states =
      ads.InterstitialStateChanged.Subscribe([this](platform::AdState state) { OnStateChanged(state); });
  _focus = engine.FocusChanged.Subscribe(base::Guarded([this, &ads](bool hasFocus) {
    if (!hasFocus) return;
    if (!ads.IsInterstitialShown()) return Finish();
    // It counts as showing until it says otherwise, which it may never do.
    CountSilence();
  }));
  CountSilence();
}

void InterstitialWait::CountSilence() {
  _silence.Stop();
  _silence = core::InvokeAction([this] { Finish(); }, LongestSilence, core::RealTime::Yes);
}

void InterstitialWait::Stop() {
  _silence.Stop();
  _states.Dispose();
  _focus.Dispose();
  _onOver = {};
}

void InterstitialWait::OnStateChanged(platform::AdState state) {
  using enum platform::AdState;
  if (state == closed || state == noads) return Finish();
  // `showing` is only the echo of our own request. One that is really there may take its time.
  if (state == shown || state == clicked || state == completed) _silence.Stop();
}

void InterstitialWait::Finish() {
  const auto onOver = std::move(_onOver);
  Stop();
  if (onOver) onOver();
}

}  // namespace menu
