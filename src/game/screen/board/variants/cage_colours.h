// Chooses a colour for each cage of a killer board. Only some themes colour the cages.
#pragma once

#include "game/core/level/level_config.h"

namespace game {

// The colours to choose from. Colours are numbered from 1.
struct CageColours {
  // A cage gets the least used of these colours that none of its neighbours has.
  std::vector<int> Primary{1, 2, 3, 4, 5, 6};
  std::vector<int> Secondary{7};  // used if the neighbours already have all primary colours
  int Fallback = 1;               // used if the neighbours already have all other colours
};

// Returns a colour for each cage, in the order of `config.Groups`. Neighbouring cages get different colours
// unless all colours are taken.
std::vector<int> PaintGroups(const LevelConfig& config, const CageColours& colours);

}  // namespace game
