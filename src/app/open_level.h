// For developers: a level that doesn't begin in the menu.
#pragma once

#include <optional>
#include <string>

#include "base/terms/game_terms.h"

namespace app {

// Opens a level of any variant as an ordinary game, without advertisements. Without an id the game chooses.
// Answers why not; empty when it opens.
std::string StartLevel(base::GameMode mode, base::LevelDifficulty difficulty, std::optional<int> id);

}  // namespace app
