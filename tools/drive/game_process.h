// Starts, kills and restarts the game within one process. The player's files and the game time are kept.
#pragma once

#include <functional>
#include <optional>

#include "app/start_options.h"
#include "tools/drive/driver.h"

namespace drive {

class GameProcess {
 public:
  GameProcess(base::Path folder, base::DateTime utc) : _folder(std::move(folder)), _now(utc) {}

  // Starts the game, but doesn't run any frames yet. Calls `prepare` before the game's services are created.
  // Throws an exception if the options are invalid.
  using Prepare = std::function<void(engine::Engine&, app::StartOptions&)>;
  void Start(app::StartOptions options, const Prepare& prepare);
  // Simulates the system killing the game, which gets no chance to save. Restores the player's files from the
  // last BackUpFiles(), if there was one. Throws an exception if the files can't be copied.
  void Kill();
  // Copies the player's files for the next Kill(). Call this in the middle of an operation to simulate a kill
  // at that moment.
  void BackUpFiles();
  bool HasBackup() const { return _hasBackup; }
  void Quit();  // closes the game normally
  bool IsRunning() const { return _engine.has_value(); }

  // Engine() and Run() throw an exception if the game isn't running.
  engine::Engine& Engine();
  std::string Run(std::string_view command);  // runs a command of Driver

  // Advances the time. If the game is running, it is in the background during this time.
  void SkipTime(double seconds);
  base::DateTime Now() const;       // UTC
  void SetNow(base::DateTime utc);  // throws an exception while the game is running
  const base::Path& Folder() const { return _folder; }

 private:
  void DestroyGame();
  void RestoreBackup();
  base::Path BackupFolder() const { return _folder / "before-the-kill"; }

  base::Path _folder;
  base::DateTime _now;
  // How far the device clock is ahead of the real time. It stays the same when the game is restarted.
  base::TimeSpan _deviceClockOffset;
  bool _hasBackup = false;
  std::optional<engine::Engine> _engine;
  std::optional<Driver> _driver;
};

// Creates an empty temporary folder with a unique name.
base::Path CreateTemporaryFolder(const std::string& program);

// A temporary folder for a player's files. It is deleted together with this object.
class TemporarySaveFolder {
 public:
  explicit TemporarySaveFolder(const std::string& program) : _path(CreateTemporaryFolder(program)) {}
  TemporarySaveFolder(const TemporarySaveFolder&) = delete;
  ~TemporarySaveFolder();
  const base::Path& Path() const { return _path; }

 private:
  base::Path _path;
};

}  // namespace drive
