// Runs the game without a window. Reads commands from the standard input, and writes the result of each
// command to the standard output.
#include <cstdio>
#include <iostream>

#include "app/start_game.h"
#include "base/folder_lock.h"
#include "engine/draw/renderer.h"
#include "engine/web/web.h"
#include "tools/drive/game_process.h"

namespace {
// Starts the game and runs the commands from the standard input. `folder` is the temporary folder for the
// player's files. It is empty if the options specify a different folder. Returns false if the game can't
// start with these options.
bool Play(const app::StartOptions& options, std::optional<drive::TemporarySaveFolder>& folder) {
  engine::Engine engine(options.engine);
  engine.GetRenderer().DrawOnlyWhenRead(true);
  engine.GetWeb().KeepSentRequests();
  if (!app::StartGame(engine, options)) return false;
  drive::Driver driver(engine);
  // Ignore the last line if it has no line break, because the command may be incomplete.
  for (std::string line; std::getline(std::cin, line) && !std::cin.eof();) {
    std::cout << driver.Run(line) << std::endl;
    if (driver.GetState() == drive::Driver::State::Killed) {
      folder.reset();
      std::_Exit(0);
    }
    if (driver.GetState() == drive::Driver::State::Ended) return true;
  }
  driver.Run("quit");
  return true;
}
}  // namespace

int main(int count, char** words) {
  app::StartOptions options;
  if (const auto status = app::ReadCommandLine(count, words, options)) return *status;
  std::optional<drive::TemporarySaveFolder> folder;
  if (options.engine.dataFolder.empty()) options.engine.dataFolder = folder.emplace("sudoku-drive").Path();
  const base::FolderLock lock(options.engine.dataFolder);
  if (lock.IsHeldByAnother()) {
    std::fputs("Another game is already using this data folder.\n", stderr);
    return 3;
  }
  if (!Play(options, folder)) return 2;
  if (std::cout) return 0;
  std::fputs("Some responses could not be written.\n", stderr);
  return 1;
}
