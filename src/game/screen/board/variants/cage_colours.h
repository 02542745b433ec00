// Which colour each cage of a killer board has in themes that paint them.
#pragma once

#include "game/core/level/level_config.h"

namespace game {

// Numbers of colours, never 0.
struct CageColours {
  std::vector<int> Primary{1, 2, 3, 4, 5, 6};  // the least used first, of those the earlier one
  std::vector<int> Secondary{7};               // where all of them touch the cage
  int Fallback = 1;                            // where these do, too
};

// A colour for each cage, in their order. Neighbours differ as long as there is a colour left.
std::vector<int> PaintGroups(const LevelConfig& config, const CageColours& colours);

}  // namespace game
