#include "menu/win/interstitial_wait.h"

#include "core/frames.h"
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
  _focus = engine.FocusChanged.Subscribe([this, &ads](bool hasFocus) {
    if (hasFocus && !ads.IsInterstitialShown()) Finish();
  });
  _silence = core::InvokeAction([this] { Finish(); }, LongestSilence, core::RealTime::Yes);
}

void InterstitialWait::Stop() {
  _silence.Stop();
  _states.Dispose();
  _focus.Dispose();
  _onOver = {};
}

void InterstitialWait::OnStateChanged(platform::AdState state) {
  if (state == platform::AdState::closed || state == platform::AdState::noads) return Finish();
  _silence.Stop();  // it is there, and may take its time
}

void InterstitialWait::Finish() {
  const auto onOver = std::move(_onOver);
  Stop();
  if (onOver) onOver();
}

}  // namespace menu
