// The open windows of all windows managers.
#pragma once

#include <string>
#include <vector>

namespace engine {
class Engine;
}

namespace drive {

// Their screen ids, lowest first.
std::vector<std::string> WindowStack(const engine::Engine& engine);

}  // namespace drive
