// Waits until an interstitial advertisement has closed or can't be shown. Gives up after a few seconds if the
// native module doesn't respond.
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
  // Calls `onFinished` once, unless Stop() is called first.
  void Start(engine::Engine& engine, AdsManager& ads, std::function<void()> onFinished);
  void Stop();

 private:
  void OnStateChanged(AdState state);
  void RestartTimeout(AdsManager& ads);
  void Finish();

  std::function<void()> _onFinished;
  base::Subscription _stateChanged;
  base::Subscription _focusChanged;
  engine::RoutineHandle _timeout;
};

}  // namespace platform
