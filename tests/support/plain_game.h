// Starts the basic game, without features, for tests and benchmarks that bind fakes in place of features. All
// remote values and some feature switches are fixed here, whatever the shipped configuration says. The levels
// of features are played like ordinary ones.
#pragma once

#include "app/start_options.h"

namespace test {

// Works like app::StartGame, except that no feature is started if `options.features` isn't set.
bool StartPlainGame(engine::Engine& engine, app::StartOptions options = {});

}  // namespace test
