// From a new engine to the running game.
#pragma once

#include "app/start_options.h"

namespace app {

// Every component that a layout may name, whatever module it belongs to.
void RegisterTypes(engine::Types& types);

// False when the folder lacks something without which there is no game, or not even an alert, as after a copy
// that was cut short.
bool HasAssets(const base::Path& folder);

// False, after saying why, when the options can't be followed.
bool StartGame(engine::Engine& engine, const StartOptions& options);

}  // namespace app
