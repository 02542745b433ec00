// Lists the open windows.
#pragma once

#include <string>
#include <vector>

namespace engine {
class Engine;
}

namespace drive {

// Returns the screen ids of the open windows of all window managers, lowest first.
std::vector<std::string> WindowStack(const engine::Engine& engine);

}  // namespace drive
