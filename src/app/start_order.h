// The list of all binders, in the order in which they run while the game starts.
#pragma once

#include <span>
#include <string_view>

#include "core/services/binding.h"

namespace app {

struct StartStep {
  std::string_view feature;  // empty for binders of the basic game
  void (*bind)(core::Binding&);
  // Registers the components of a feature. This is null for the basic game and in all entries of a feature
  // except one.
  void (*registerTypes)(engine::Types&);
};

// Runs at once. The next waves wait for some of these services.
std::span<const StartStep> WaveOne();
// Runs after the question of consent is settled, and creates services that all features need.
std::span<const StartStep> WaveTwo();
// Runs when the remote configuration and the A/B test groups have arrived.
std::span<const StartStep> WaveThree();

}  // namespace app
