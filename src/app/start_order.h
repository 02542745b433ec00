// Lists all binders (functions that create services) in the order in which they run at startup. They run in
// three phases ("waves"), because the later ones need the player's consent or data from a server.
#pragma once

#include <span>
#include <string_view>

#include "core/services/binding.h"

namespace app {

struct StartStep {
  std::string_view feature;  // empty if the binder doesn't belong to a feature
  void (*bind)(core::Binding&);
  // Registers the feature's components. Set in at most one of the feature's entries.
  void (*registerTypes)(engine::Types&);
};

// The first wave. Runs immediately.
std::span<const StartStep> LaunchWave();
// The second wave. Runs once the player has answered the consent prompt, and creates services that all
// features need.
std::span<const StartStep> ConsentWave();
// The third wave. Runs when the remote configuration and the A/B test groups have arrived.
std::span<const StartStep> ConfigurationWave();

}  // namespace app
