// Lists the open windows.
#pragma once

#include <string>
#include <vector>

namespace engine {
class Engine;
}

namespace drive {

// Returns the ids of all open windows, from bottom to top.
std::vector<std::string> ListOpenWindows(const engine::Engine& engine);

}  // namespace drive
