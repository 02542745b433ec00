// Starts a level without using the menu, for example for the --start option.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "base/terms/game_terms.h"

namespace engine {
class Engine;
}

namespace app {

struct LevelRequest {
  base::GameMode mode = base::GameMode::Classic;
  base::LevelDifficulty difficulty = base::LevelDifficulty::Easy;
  std::optional<int> id;  // if empty, the game chooses a level
};

// Reads text such as "jigsaw hard" or "classic giant 7". Returns an error message, or an empty string if the
// text is valid.
std::string ParseLevelRequest(std::string_view text, LevelRequest& request);

// Opens the level as soon as the game has started. If this fails, logs the error.
void OpenLevelAfterStart(engine::Engine& engine, const LevelRequest& request);

// Opens the level as if the player had chosen it in the menu, even if the menu doesn't offer this variant.
// Returns an error message, or an empty string on success.
std::string OpenLevel(base::GameMode mode, base::LevelDifficulty difficulty, std::optional<int> id = {});

}  // namespace app
