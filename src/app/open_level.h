// Starts a level without the menu: for `--start`, the driver and tests.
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
  std::optional<int> id;  // none: the game chooses
};

// From words such as "jigsaw hard" or "classic giant 7". Answers what is wrong with them, or nothing.
std::string ReadLevelRequest(std::string_view words, LevelRequest& request);

// As soon as the game has started; a refusal is logged.
void OpenLevelAfterStart(engine::Engine& engine, const LevelRequest& request);

// As an ordinary game, also of the variants that the menu doesn't offer. Answers why not, or nothing.
std::string OpenLevel(base::GameMode mode, base::LevelDifficulty difficulty, std::optional<int> id = {});

}  // namespace app
