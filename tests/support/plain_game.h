// Starts the core game, without any features, for tests and benchmarks that replace features with fakes.
// Remote values and some feature switches are fixed, whatever the shipped configuration contains. Levels that
// belong to a feature, such as daily challenges, are played like ordinary ones.
#pragma once

#include "app/start_options.h"

namespace test {

// Works like `app::StartGame`, but starts no features unless `options.features` is set.
bool StartCoreGame(engine::Engine& engine, app::StartOptions options = {});

}  // namespace test
