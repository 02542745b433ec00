// Imports the player's files from the earlier Android or iOS app while the game starts.
#pragma once

#include <string>
#include <string_view>

namespace engine {
class Engine;
}

namespace drive {

// `arguments` is "android DIR" or "ios DIR". Runs frames until the import has finished, but for two minutes
// at most. Returns an error message, or an empty string on success.
std::string ImportOldFiles(engine::Engine& engine, std::string_view arguments);

}  // namespace drive
