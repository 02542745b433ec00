// Lists all binders (functions that create services) in the order in which they run at startup. They run in
// three waves, because the later ones need the player's consent or data from a server.
#pragma once

#include <span>
#include <string_view>

#include "core/services/binding.h"

namespace app {

struct StartStep {
  std::string_view feature;  // empty for binders of the core game
  void (*bind)(core::Binding&);
  // Registers the components of a feature. Only one entry of each feature has this function. It is null in
  // all others, and for the core game.
  void (*registerTypes)(engine::Types&);
};

// Runs immediately.
std::span<const StartStep> WaveOne();
// Runs once the player has answered the consent prompt, and creates services that all features need.
std::span<const StartStep> WaveTwo();
// Runs when the remote configuration and the A/B test groups have arrived.
std::span<const StartStep> WaveThree();

}  // namespace app
