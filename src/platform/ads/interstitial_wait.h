// Waits until an interstitial advertisement has closed or can't be shown. If the native module doesn't report
// this, the wait ends anyway: a few seconds after the request if the advertisement hasn't opened, or soon
// after the game has got the focus back.
#pragma once

#include <functional>

#include "engine/motion/routine.h"
#include "platform/ads/ads_manager.h"

namespace engine {
class Engine;
}

namespace platform {

class InterstitialWait {
 public:
  ~InterstitialWait() { Stop(); }
  // Calls `onFinished` once, unless Stop is called before.
  void Start(engine::Engine& engine, AdsManager& ads, std::function<void()> onFinished);
  void Stop();

 private:
  void OnStateChanged(AdState state);
  void RestartTimeout(AdsManager& ads);
  void Finish();

  std::function<void()> _onFinished;
  base::Subscription _states;
  base::Subscription _focus;
  engine::RoutineHandle _timeout;
};

}  // namespace platform
