// Raises a signal when the network connection changes. To use one ConnectionHelper for the whole game, add it
// to a node that isn't destroyed when the scene changes.
#pragma once

#include "engine/device/device.h"
#include "engine/engine.h"
#include "engine/scene/component.h"

namespace core {

class ConnectionHelper final : public engine::Component {
 public:
  base::Signal<engine::Reachability> OnChangeNetworkReachability;

  void OnStart() override { Start(Watch()); }

 private:
  engine::Routine Watch() {
    for (engine::Reachability known = engine().GetDevice().reachability;;) {
      co_await engine::RealSeconds(0.5f);
      const engine::Reachability now = engine().GetDevice().reachability;
      if (std::exchange(known, now) != now) OnChangeNetworkReachability.Invoke(now);
    }
  }
};

}  // namespace core
