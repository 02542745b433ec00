// Enters digits into the current level by tapping cells and number buttons.
#pragma once

#include <string>

namespace engine {
class Engine;
}

namespace drive {

// Taps until the level is won. Returns an empty string in the frame in which that happens, or an error
// message.
std::string WinLevel(engine::Engine& engine);
// Enters a right or wrong digit into the first cell with a wrong digit, or else into the first empty cell.
// Returns an error message, or an empty string on success.
std::string EnterDigit(engine::Engine& engine, bool isRight);

}  // namespace drive
