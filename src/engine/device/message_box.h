// A message in a small window of the system, for when there is no game to show it.
#pragma once

#include <string>

namespace engine {

// Waits until the player has read it. False when there is no display to show it on.
bool ShowMessageBox(const std::string& title, const std::string& text);

}  // namespace engine
