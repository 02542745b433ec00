// Notifies about each file that the game replaces, before it writes the next one.
#pragma once

#include <functional>

namespace year {

// Sets the function that is called when the main thread has replaced a file. It replaces the previous one. An
// empty function ends the notifications.
void OnFileReplaced(std::function<void()> handler);

}  // namespace year
