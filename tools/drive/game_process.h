// Starts a game, kills it and starts it again within one program. The player's files and the time are kept in
// between.
#pragma once

#include <functional>
#include <optional>

#include "app/start_options.h"
#include "tools/drive/driver.h"

namespace drive {

class GameProcess {
 public:
  GameProcess(base::Path folder, base::DateTime utc) : _folder(std::move(folder)), _now(utc) {}

  // Uses the folder and the time of this object, unless the options specify others. Calls `prepare` before
  // the game's services are created, and runs no frame yet. Throws if the game can't start with these
  // options.
  using Prepare = std::function<void(engine::Engine&, app::StartOptions&)>;
  void Start(app::StartOptions options, const Prepare& prepare);
  // Ends the game without a chance to save, like a process that is killed. The files are then the same as
  // when KeepFiles was last called, or else as when Kill was called. Throws if the files can't be copied to
  // ensure this. The game then continues to run.
  void Kill();
  // Copies the files. The next Kill restores this copy. Call it in the middle of an operation to simulate a
  // kill at that moment.
  void KeepFiles();
  bool AreFilesKept() const { return _areFilesKept; }
  void Quit();  // closes the game normally
  bool IsRunning() const { return _engine.has_value(); }

  // Engine and Run throw if the game isn't running.
  engine::Engine& Engine();
  std::string Run(std::string_view command);  // runs a command of Driver

  // Advances the time. If the game is running, it is in the background meanwhile.
  void Later(double seconds);
  base::DateTime Now() const;       // UTC
  void SetNow(base::DateTime utc);  // throws while the game is running
  const base::Path& Folder() const { return _folder; }

 private:
  void End();
  base::Path KeptFolder() const { return _folder / "before-the-kill"; }

  base::Path _folder;
  base::DateTime _now;
  base::TimeSpan _deviceAhead;  // how far the device clock is ahead of the true time; also kept between runs
  bool _areFilesKept = false;
  std::optional<engine::Engine> _engine;
  std::optional<Driver> _driver;
};

// Creates an empty temporary folder with a unique name.
base::Path MakePassingFolder(const std::string& program);

// A temporary folder for the files of a player, which is deleted together with this object.
class PassingFolder {
 public:
  explicit PassingFolder(const std::string& program) : _path(MakePassingFolder(program)) {}
  PassingFolder(const PassingFolder&) = delete;
  ~PassingFolder();
  const base::Path& Path() const { return _path; }

 private:
  base::Path _path;
};

}  // namespace drive
