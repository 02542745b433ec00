// Chooses a colour for each cage of a killer board. Only some themes colour the cages.
#pragma once

#include "game/core/level/level_config.h"

namespace game {

// The colours to choose from, numbered from 1.
struct CageColours {
  // Each cage gets the least used of these colours that no neighbouring cage has.
  std::vector<int> Primary{1, 2, 3, 4, 5, 6};
  std::vector<int> Secondary{7};  // used if the neighbours have all primary colours
  int Fallback = 1;               // used if the neighbours have all other colours
};

// Returns a colour for each cage. Neighbouring cages get different colours, if possible.
std::vector<int> PaintGroups(const LevelConfig& config, const CageColours& colours);

}  // namespace game
