// How the game is started: what both programs, the one with a window and the one that is driven, understand
// on their command line.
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
  std::optional<int> theme;  // none: the one that the player chose
  base::Path config;         // a file, or the name of a shipped one, laid over assets/config/native.json
  std::string server;        // the root of all servers; none: the built-in ones answer
  bool isOffline = false;
  std::optional<base::TimeSpan>
      zone;  // how far local time is ahead of UTC; none: as the engine's clock has it
  std::optional<LevelRequest> level;  // opened as soon as the game has started
  // Those of start_order.cpp that start; none: all.
  std::optional<std::vector<std::string>> features;
};

// Writes what the words say over `options`. False, with the reason and all options in `fault`, when a word is
// unknown or makes no sense.
bool ReadStartOptions(std::span<const char* const> words, StartOptions& options, std::string& fault);
// For the `main` of a program: prints the fault, or all options for --help, and answers the status to end
// with. None: the game can start.
std::optional<int> ReadCommandLine(int count, const char* const* words, StartOptions& options);

}  // namespace app
