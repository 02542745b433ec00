// A list of game types. It says which levels count for a contest event, or which win screens show its widget.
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
