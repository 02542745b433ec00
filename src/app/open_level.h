// Starts a level without the menu: for the driver and for tests.
#pragma once

#include <optional>
#include <string>

#include "base/terms/game_terms.h"

namespace app {

// As an ordinary game, also of the variants that the menu doesn't offer. Answers why not, or nothing.
std::string OpenLevel(base::GameMode mode, base::LevelDifficulty difficulty, std::optional<int> id = {});

}  // namespace app
