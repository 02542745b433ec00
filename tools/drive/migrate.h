// Imports the player's files from the old Android or iOS app that preceded this game.
#pragma once

#include <string>
#include <string_view>

namespace engine {
class Engine;
}

namespace drive {

// `arguments` is "android DIR" or "ios DIR". Runs frames until the import has finished, but stops after two
// minutes. Returns an error message, or an empty string on success.
std::string ImportOldFiles(engine::Engine& engine, std::string_view arguments);

}  // namespace drive
