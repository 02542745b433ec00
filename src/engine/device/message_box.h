// Shows a native message box, for errors that occur while the game itself can't show anything.
#pragma once

#include <string>

namespace engine {

// Waits until the player closes the message. Returns false if there is no display.
bool ShowMessageBox(const std::string& title, const std::string& text);

}  // namespace engine
