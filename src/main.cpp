// The game in its window.
#include <cstdio>
#include <cstdlib>

#include "app/start_game.h"
#include "core/settings/project_settings.h"
#include "engine/content/assets.h"
#include "engine/device/window.h"
#include "engine/draw/bitmap.h"

namespace {
// Where the desktop keeps what belongs to its programs' users.
base::Path PlayersFolder() {
  if (const char* folder = std::getenv("XDG_DATA_HOME"); folder && *folder)
    return base::Path(folder) / "sudoku";
  const char* home = std::getenv("HOME");
  return base::Path(home ? home : ".") / ".local/share/sudoku";
}

bool HasDisplay() {
  return std::getenv("DISPLAY") || std::getenv("WAYLAND_DISPLAY");
}

void ShowIcon(engine::Engine& engine) {
  const auto file = engine.GetAssets().Read("illustrations/app-icon");
  if (const auto icon = file ? engine::DecodeBitmap(*file) : std::nullopt) engine.GetWindow().SetIcon(*icon);
}
}  // namespace

int main(int count, char** words) {
  app::StartOptions options;
  options.engine.dataFolder = PlayersFolder();
  options.engine.title = core::SudokuProjectSettings().appName;
  options.engine.isOffscreen = false;
  options.engine.isStepped = false;
  std::string fault;
  if (!app::ReadStartOptions({words + 1, words + count}, options, fault)) {
    std::fputs(fault.c_str(), stderr);
    return 2;
  }
  if (!options.engine.isOffscreen && !HasDisplay()) {
    std::fputs("There is no display here; sudoku-drive plays without one.\n", stderr);
    return 1;
  }
  engine::Engine engine(options.engine);
  if (!engine.GetWindow().MakeCurrent()) return 1;  // it has said why
  ShowIcon(engine);
  if (!app::StartGame(engine, options)) return 2;
  engine.Run();
}
