// Waits until an interstitial advertisement is over. The wait also ends if the advertisement reports nothing
// for a few seconds, or if the game gets the focus back while no interstitial is open.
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
