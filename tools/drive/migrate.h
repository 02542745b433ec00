// Imports the player's files from the game's predecessors on Android and iOS.
#pragma once

#include <string>
#include <string_view>

namespace engine {
class Engine;
}

namespace drive {

// `arguments` is "android DIR" or "ios DIR". Runs frames until the import has finished, for up to two
// minutes. Returns an error message, or an empty string on success.
std::string ImportOldFiles(engine::Engine& engine, std::string_view arguments);

}  // namespace drive
