// The road into a level that doesn't begin in the menu.
#pragma once

#include <optional>
#include <string>

#include "base/terms/game_terms.h"
#include "game/flow/game_quit_data.h"

namespace app {

// For developers: opens a level of any variant as an ordinary game, without advertisements. Without an id the
// game chooses. Answers why not; empty when it opens.
std::string StartLevel(base::GameMode mode, base::LevelDifficulty difficulty, std::optional<int> id);

// Opens the level that the last run left, if it is still there. `isPause`: with its pause window.
bool ResumeLevel(const game::GameData& left, bool isPause);

}  // namespace app
