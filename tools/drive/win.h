// Enters digits into the current level by tapping cells and number buttons.
#pragma once

#include <string>

namespace engine {
class Engine;
}

namespace drive {

// Taps until the level is won, and returns in the same frame as the win. The result is an empty string, or an
// error message if the level can't be won.
std::string WinLevel(engine::Engine& engine);
// Enters a right or wrong digit into the first cell with a wrong digit, or else into the first empty cell.
// Returns an error message, or an empty string on success.
std::string EnterDigit(engine::Engine& engine, bool isRight);

}  // namespace drive
