// Runs the game without a window. Reads commands from standard input and prints their results.
#include <cstdio>
#include <iostream>

#include "app/start_game.h"
#include "base/folder_lock.h"
#include "engine/draw/renderer.h"
#include "engine/web/web.h"
#include "platform/simulated_device/crash_reports.h"
#include "platform/simulated_device/report_file.h"
#include "tools/drive/game_process.h"

namespace {
// `temporaryFolder` contains the player's files, or is std::nullopt if the options specify a different
// folder. Returns false if the game can't start with these options.
bool RunCommandsFromInput(const app::StartOptions& options,
                          std::optional<drive::TemporarySaveFolder>& temporaryFolder) {
  engine::Engine engine(options.engine);
  engine.GetRenderer().DrawOnlyForScreenshots(true);
  engine.GetWeb().KeepSentRequests();
  if (!app::StartGame(engine, options)) return false;
  drive::Driver driver(engine);
  // Ignore a last line without a line break, because the command may be incomplete.
  for (std::string command; std::getline(std::cin, command) && !std::cin.eof();) {
    std::cout << driver.Run(command) << std::endl;
    if (driver.GetState() == drive::Driver::State::Killed) {
      temporaryFolder.reset();
      std::_Exit(0);
    }
    if (driver.GetState() == drive::Driver::State::Ended) return true;
  }
  driver.Run("quit");
  return true;
}
}  // namespace

int main(int argumentCount, char** arguments) {
  app::StartOptions options;
  if (const auto exitCode = app::ReadCommandLine(argumentCount, arguments, options)) return *exitCode;
  std::optional<drive::TemporarySaveFolder> temporaryFolder;
  if (options.engine.dataFolder.empty())
    options.engine.dataFolder = temporaryFolder.emplace("sudoku-drive").Path();
  platform::StartWritingCrashReports(platform::ReportFile::PathIn(options.engine.dataFolder));
  const base::FolderLock lock(options.engine.dataFolder);
  if (lock.IsHeldByAnother()) {
    std::fputs("Another game is already using this data folder.\n", stderr);
    return 3;
  }
  if (!RunCommandsFromInput(options, temporaryFolder)) return 2;
  if (std::cout) return 0;
  std::fputs("Some responses could not be written.\n", stderr);
  return 1;
}
