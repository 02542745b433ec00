// Enters digits into the current level by tapping cells and number buttons.
#pragma once

#include <string>

namespace engine {
class Engine;
}

namespace drive {

// Taps until the level is won, and returns in the same frame. Returns an error message if the level can't be
// won.
std::string WinLevel(engine::Engine& engine);
// Enters a right or wrong digit into the first cell with a wrong digit or, if there is none, the first empty
// cell. Returns an error message, or an empty string on success.
std::string EnterDigit(engine::Engine& engine, bool isRight);

}  // namespace drive
