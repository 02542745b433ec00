// The real game without a window: reads commands from its input and answers each on its output.
#include <cstdio>
#include <iostream>

#include "app/start_game.h"
#include "base/folder_lock.h"
#include "engine/draw/renderer.h"
#include "engine/web/web.h"
#include "tools/drive/game_process.h"

namespace {
// False when the options can't be followed.
bool Play(const app::StartOptions& options) {
  engine::Engine engine(options.engine);
  engine.GetRenderer().DrawOnlyWhenRead(true);
  engine.GetWeb().KeepSentRequests();
  if (!app::StartGame(engine, options)) return false;
  drive::Driver driver(engine);
  // A last line without its end was cut off with whoever wrote it.
  for (std::string line; std::getline(std::cin, line) && !std::cin.eof();) {
    std::cout << driver.Run(line) << std::endl;
    if (driver.GetState() == drive::Driver::State::Killed) std::_Exit(0);
    if (driver.GetState() == drive::Driver::State::Ended) return true;
  }
  driver.Run("quit");
  return true;
}
}  // namespace

int main(int count, char** words) {
  const drive::PassingFolder folder("sudoku-drive");
  app::StartOptions options;
  options.engine.dataFolder = folder.Path();
  if (const auto status = app::ReadCommandLine(count, words, options)) return *status;
  const base::FolderLock lock(options.engine.dataFolder);
  if (lock.IsHeldByAnother()) {
    std::fputs("Another game is running on these files.\n", stderr);
    return 3;
  }
  if (!Play(options)) return 2;
  if (std::cout) return 0;
  std::fputs("Not all answers could be written.\n", stderr);
  return 1;
}
