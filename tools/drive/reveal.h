// Scrolls lists until a node can be tapped.
#pragma once

#include <string>
#include <string_view>

namespace engine {
class Engine;
}

namespace drive {

// Returns an error message if the node still can't be tapped, or an empty string on success.
std::string ScrollIntoView(engine::Engine& engine, std::string_view name);

}  // namespace drive
