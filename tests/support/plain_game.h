// The game without any feature, with remote values and switches that stay as they are whatever is shipped:
// for tests and benchmarks of the frame, which bind fakes where features would be. The levels of features are
// played like ordinary ones.
#pragma once

#include "app/start_options.h"

namespace test {

// As app::StartGame. `options.features` may name features that start all the same.
bool StartPlainGame(engine::Engine& engine, app::StartOptions options = {});

}  // namespace test
