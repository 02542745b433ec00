// Lets the game's start import the files of an earlier application.
#pragma once

#include <string>
#include <string_view>

namespace engine {
class Engine;
}

namespace drive {

// `words`: "android DIR" or "ios DIR". Frames pass until it has ended; answers why it failed, or nothing.
std::string ImportOldFiles(engine::Engine& engine, std::string_view words);

}  // namespace drive
