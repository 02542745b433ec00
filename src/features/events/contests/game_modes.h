// A list of game types. Contest events use it to define which levels count and which win screens show their
// widget.
#pragma once

#include <algorithm>
#include <vector>

#include "base/terms/game_terms.h"

namespace events {

using GameModes = std::vector<base::GameType>;  // an empty list means all types

inline bool HasMode(const GameModes& modes, base::GameType mode) {
  return modes.empty() || std::ranges::find(modes, mode) != modes.end();
}

}  // namespace events
