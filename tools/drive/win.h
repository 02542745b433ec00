// Enters digits into the current level by tapping cells and number buttons.
#pragma once

#include <string>

namespace engine {
class Engine;
}

namespace drive {

// Taps until the level is won, but doesn't wait for the win screen. Returns an error message if the level
// can't be won.
std::string WinLevel(engine::Engine& engine);
// Enters a digit, which is correct if `isRight` is true. Uses the first cell with a wrong digit, or else the
// first empty cell. Returns an error message, or an empty string on success.
std::string EnterDigit(engine::Engine& engine, bool isRight);

}  // namespace drive
