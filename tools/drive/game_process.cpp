#include "tools/drive/game_process.h"

#include <unistd.h>

#include "app/start_game.h"
#include "core/services/project_context.h"
#include "engine/draw/renderer.h"
#include "engine/web/web.h"
#include "servers/frame/built_in_servers.h"
#include "tools/drive/hand.h"

namespace drive {

namespace {
// Copies a file, or a folder with everything in it. `to` may be inside `from`. Skips files that another
// thread deletes in the meantime. Returns false if something can't be copied.
bool CopyFileOrFolder(const base::Path& from, const base::Path& to) {
  std::error_code error;
  if (std::filesystem::is_directory(from, error)) {
    if (!std::filesystem::create_directory(to, error)) return false;
    for (const auto& entry : std::filesystem::directory_iterator(from, error)) {
      const bool isDestination = entry.path() == to;
      if (!isDestination && !CopyFileOrFolder(entry.path(), to / entry.path().filename())) return false;
    }
  } else {
    std::filesystem::copy_file(from, to, error);
  }
  const bool wasDeletedMeanwhile =
      error == std::errc::no_such_file_or_directory && !std::filesystem::is_symlink(from);
  return !error || wasDeletedMeanwhile;
}

// Returns the system's folder for temporary files, or /tmp if that doesn't exist.
base::Path FindSystemTemporaryFolder() {
  std::error_code error;
  const base::Path folder = std::filesystem::temp_directory_path(error);
  return error ? "/tmp" : folder;
}

// Moves all files and folders from one folder to another, except `excluded`.
void MoveContent(const base::Path& from, const base::Path& to, const base::Path& excluded) {
  for (const auto& entry : std::filesystem::directory_iterator(from))
    if (entry.path() != excluded) std::filesystem::rename(entry.path(), to / entry.path().filename());
}
}  // namespace

void GameProcess::Start(app::StartOptions options, const Prepare& prepare) {
  if (_engine) throw std::logic_error("the game is already running: call Kill or Quit first");
  if (options.engine.dataFolder.empty()) options.engine.dataFolder = _folder;
  if (!options.engine.now) options.engine.now = _now;
  _driver.emplace(_engine.emplace(options.engine));
  _engine->GetRenderer().DrawOnlyForScreenshots(true);
  _engine->GetWeb().KeepSentRequests();
  prepare(*_engine, options);
  if (!app::StartGame(*_engine, options)) throw std::runtime_error("the game did not start");
  if (auto* servers = core::ProjectContext::GetInstance<servers::BuiltInServers>())
    servers->deviceClockOffset = _deviceClockOffset;
}

// Simulates a kill by destroying the game and restoring the backup. This undoes everything that the game has
// written since the backup, including files that it saves while it is destroyed.
void GameProcess::Kill() {
  if (!_hasBackup) BackUpFiles();
  if (!_hasBackup)
    throw std::runtime_error("the player's files can't be copied, so killing the game would lose them");
  _hasBackup = false;
  DestroyGame();
  RestoreBackup();
}

// Deletes nothing until all files have been restored, because this program may itself be killed.
void GameProcess::RestoreBackup() {
  const base::Path discardedFiles = BackupFolder() / "after-the-kill";
  std::filesystem::create_directory(discardedFiles);
  MoveContent(_folder, discardedFiles, BackupFolder());
  MoveContent(BackupFolder(), _folder, discardedFiles);
  std::filesystem::remove_all(BackupFolder());
}

void GameProcess::BackUpFiles() {
  std::error_code ignored;
  std::filesystem::remove_all(BackupFolder(), ignored);
  _hasBackup = base::MakeFolder(_folder) && CopyFileOrFolder(_folder, BackupFolder());
  if (!_hasBackup) std::filesystem::remove_all(BackupFolder(), ignored);
}

void GameProcess::Quit() {
  Engine().Quit();
  DestroyGame();
}

void GameProcess::DestroyGame() {
  _now = Engine().GetRuntime().clock->UtcNow();
  if (const auto* servers = core::ProjectContext::GetInstance<servers::BuiltInServers>())
    _deviceClockOffset = servers->deviceClockOffset;
  _driver.reset();
  _engine.reset();
}

engine::Engine& GameProcess::Engine() {
  if (!_engine) throw std::logic_error("the game is not running");
  return *_engine;
}

std::string GameProcess::Run(std::string_view command) {
  Engine();
  return _driver->Run(command);
}

void GameProcess::SkipTime(double seconds) {
  if (_engine)
    SpendTimeInBackground(*_engine, seconds);
  else
    _now = _now.AddSeconds(seconds);
}

base::DateTime GameProcess::Now() const {
  return _engine ? _engine->GetRuntime().clock->UtcNow() : _now;
}

void GameProcess::SetNow(base::DateTime utc) {
  if (_engine) throw std::logic_error("SetNow can only be called while the game is not running");
  _now = utc;
}

base::Path CreateTemporaryFolder(const std::string& program) {
  std::string name = (FindSystemTemporaryFolder() / (program + ".XXXXXX")).string();
  std::ignore = mkdtemp(name.data());  // if this fails, the game still runs, but can't save
  return name;
}

TemporarySaveFolder::~TemporarySaveFolder() {
  std::error_code ignored;
  std::filesystem::remove_all(_path, ignored);
}

}  // namespace drive
