// From a new engine to the running game.
#pragma once

#include "app/start_options.h"

namespace app {

void StartGame(engine::Engine& engine, const StartOptions& options);

}  // namespace app
