// Calls a function after each file that the game replaces.
#pragma once

#include <functional>

namespace year {

// Sets the function that is called whenever the main thread has replaced a file. Pass {} to remove it.
void SetFileReplacedHandler(std::function<void()> handler);

}  // namespace year
