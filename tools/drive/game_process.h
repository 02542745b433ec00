// A game that is started, killed and started again within one program, with all that outlives it: the
// player's files and the time.
#pragma once

#include <functional>
#include <optional>

#include "app/start_options.h"
#include "tools/drive/driver.h"

namespace drive {

class GameProcess {
 public:
  GameProcess(base::Path folder, base::DateTime utc) : _folder(std::move(folder)), _now(utc) {}

  // With this folder and this time, unless the options name others. `prepare` is called before the game
  // starts; no frame passes. Throws when the options can't be followed.
  using Prepare = std::function<void(engine::Engine&, app::StartOptions&)>;
  void Start(app::StartOptions options, const Prepare& prepare);
  // Nothing gets to save. Throws, and leaves the game running, when the files can't be copied for that.
  void Kill();
  // For a kill that finds the game in the midst of something: the next one leaves the files as they are now.
  void KeepFiles();
  bool AreFilesKept() const { return _areFilesKept; }
  void Quit();  // in order
  bool IsRunning() const { return _engine.has_value(); }

  // These two throw unless it is running.
  engine::Engine& Engine();
  std::string Run(std::string_view command);  // of the driver

  // A running game is in the background for so long.
  void Later(double seconds);
  base::DateTime Now() const;       // UTC
  void SetNow(base::DateTime utc);  // between two starts
  const base::Path& Folder() const { return _folder; }

 private:
  void End();
  base::Path KeptFolder() const { return _folder / "before-the-kill"; }

  base::Path _folder;
  base::DateTime _now;
  base::TimeSpan _deviceAhead;  // a clock that was set wrong stays so
  bool _areFilesKept = false;
  std::optional<engine::Engine> _engine;
  std::optional<Driver> _driver;
};

// New and empty, with a name that nobody else has.
base::Path MakePassingFolder(const std::string& program);

// For players' files that nobody asked to keep.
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
