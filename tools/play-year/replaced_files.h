// Tells of every file that the game replaces, before it writes the next one.
#pragma once

#include <functional>

namespace year {

// Called on the main thread only. One at a time hears it; an empty function ends that.
void OnFileReplaced(std::function<void()> handler);

}  // namespace year
