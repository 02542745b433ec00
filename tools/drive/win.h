// Fills the running board, or one of its cells, by taps on its cells and keys.
#pragma once

#include <string>

namespace engine {
class Engine;
}

namespace drive {

// Returns in the frame in which the level is won; or answers what is in the way.
std::string WinLevel(engine::Engine& engine);
// One digit into the first cell that lacks its answer.
std::string EnterDigit(engine::Engine& engine, bool isRight);

}  // namespace drive
