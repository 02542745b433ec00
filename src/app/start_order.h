// The one list of what the game consists of, in the order in which it starts.
#pragma once

#include <span>
#include <string_view>

#include "core/services/binding.h"

namespace app {

struct StartStep {
  std::string_view feature;  // empty: a binder of the frame
  void (*bind)(core::Binding&);
  void (*registerTypes)(engine::Types&);  // a feature names them in one of its lines
};

std::span<const StartStep> WaveOne();    // at once: what talks to the system and must be awaited
std::span<const StartStep> WaveTwo();    // with the player's consent: what all features stand on
std::span<const StartStep> WaveThree();  // with the remote configuration and the test groups

}  // namespace app
