// Waits until an advertisement that was announced is over. One that never tells is over as well: when nothing
// was heard of it for a few seconds, or when the player is back and none is showing.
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
  // Calls back once, unless it is stopped.
  void Start(engine::Engine& engine, AdsManager& ads, std::function<void()> onOver);
  void Stop();

 private:
  void OnStateChanged(AdState state);
  void CountSilence(AdsManager& ads);  // from now on
  void Finish();

  std::function<void()> _onOver;
  base::Subscription _states;
  base::Subscription _focus;
  engine::RoutineHandle _silence;
};

}  // namespace platform
