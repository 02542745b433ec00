// Swipes lists and strips until a node can be tapped.
#pragma once

#include <string>
#include <string_view>

namespace engine {
class Engine;
}

namespace drive {

// Answers why that failed, or nothing.
std::string Reveal(engine::Engine& engine, std::string_view name);

}  // namespace drive
