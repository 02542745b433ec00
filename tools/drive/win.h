// Fills the running board, or one of its cells, by tapping cells and number buttons.
#pragma once

#include <string>

namespace engine {
class Engine;
}

namespace drive {

// Returns an empty string in the frame in which the level is won, or the reason why it can't be won.
std::string WinLevel(engine::Engine& engine);
// Enters one digit into the first cell with a wrong digit, or else into the first empty cell. Returns an
// error message, or an empty string on success.
std::string EnterDigit(engine::Engine& engine, bool isRight);

}  // namespace drive
