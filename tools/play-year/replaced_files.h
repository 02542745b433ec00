// Notifies the test whenever the game has replaced a file.
#pragma once

#include <functional>

namespace year {

// Sets the function that is called whenever the main thread has replaced a file. Pass {} to remove it.
void SetFileReplacedHandler(std::function<void()> handler);

}  // namespace year
