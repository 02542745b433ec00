// Starts the game in a new engine.
#pragma once

#include "app/start_options.h"

namespace app {

// Registers the components of all modules, so that layouts can use them.
void RegisterTypes(engine::Types& types);

// Returns false if one of the game's main files is missing or damaged. Without some of them, the game
// couldn't even show an error message.
bool HasAssets(const base::Path& folder);

// Returns false if the options are invalid, and logs the reason.
bool StartGame(engine::Engine& engine, const StartOptions& options);

}  // namespace app
