// Notifies about each file that the game replaces, before it writes the next one.
#pragma once

#include <functional>

namespace year {

// Sets the function that is called whenever the main thread has replaced a file. There is only one such
// function, and an empty one ends the notifications.
void OnFileReplaced(std::function<void()> handler);

}  // namespace year
