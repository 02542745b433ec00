// The game's command-line options. The test driver accepts them, too.
//
//   sudoku --data saves --device tablet --landscape --language ar --theme 2
#pragma once

#include <optional>
#include <span>
#include <string>
#include <vector>

#include "app/open_level.h"
#include "engine/engine.h"

namespace app {

struct StartOptions {
  engine::EngineSettings engine;
  std::optional<int> theme;  // if empty, the theme that the player has chosen
  // A JSON file that overrides entries of assets/config/native.json. Either a path, or the name of a file in
  // assets/config/native, such as "holiday".
  base::Path config;
  std::string server;  // the address of the servers; if empty, the game simulates them
  bool isOffline = false;
  std::optional<base::TimeSpan>
      utcOffset;  // difference between local time and UTC; if empty, the engine's clock decides
  std::optional<LevelRequest> level;  // opened as soon as the game has started
  // The names of the features to start, or std::nullopt for all of them.
  std::optional<std::vector<std::string>> features;
};

// Reads the command line into `options`. If an argument is unknown or invalid, returns false and stores the
// reason and a list of all options in `error`.
bool ReadStartOptions(std::span<const char* const> arguments, StartOptions& options, std::string& error);
// Reads the command line for a program's `main` function. Returns std::nullopt if the game can start.
// Otherwise, prints the error, or the list of options for --help, and returns the exit code.
std::optional<int> ReadCommandLine(int count, const char* const* arguments, StartOptions& options);

}  // namespace app
