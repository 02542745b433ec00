// The command line of the game. The normal game and the test driver both use it.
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
  // Overrides assets/config/native.json. This is a path, or the name of a script that is part of the game.
  base::Path config;
  std::string server;  // address of the servers; if empty, the built-in simulated servers are used
  bool isOffline = false;
  std::optional<base::TimeSpan>
      zone;  // difference between local time and UTC; if empty, the engine's clock decides
  std::optional<LevelRequest> level;  // opened as soon as the game has started
  // Names of the features in start_order.cpp that are started. std::nullopt starts all features.
  std::optional<std::vector<std::string>> features;
};

// Reads the command line into `options`. Returns false if an argument is unknown or invalid. `error` then
// contains the reason and a list of all options.
bool ReadStartOptions(std::span<const char* const> words, StartOptions& options, std::string& error);
// For the `main` function of a program. Prints the error, or the list of options for --help, and returns the
// exit code. Returns std::nullopt if the game can start.
std::optional<int> ReadCommandLine(int count, const char* const* words, StartOptions& options);

}  // namespace app
