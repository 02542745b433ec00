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
// File by file, for another thread may rename one meanwhile.
void CopyFolder(const base::Path& from, const base::Path& to) {
  std::error_code ignored;
  std::filesystem::create_directories(to);
  for (const auto& entry : std::filesystem::directory_iterator(from, ignored))
    if (entry.is_directory(ignored))
      CopyFolder(entry.path(), to / entry.path().filename());
    else
      std::filesystem::copy_file(entry.path(), to / entry.path().filename(), ignored);
}

// The environment may name one that isn't there.
base::Path TemporaryFolder() {
  std::error_code isMissing;
  const base::Path named = std::filesystem::temp_directory_path(isMissing);
  return isMissing ? "/tmp" : named;
}
}  // namespace

void GameProcess::Start(app::StartOptions options, const Prepare& prepare) {
  if (_engine) throw std::logic_error("the game runs already: Kill or Quit it first");
  if (options.engine.dataFolder.empty()) options.engine.dataFolder = _folder;
  if (!options.engine.now) options.engine.now = _now;
  _driver.emplace(_engine.emplace(options.engine));
  _engine->GetRenderer().DrawOnlyWhenRead(true);
  _engine->GetWeb().KeepSentRequests();
  prepare(*_engine, options);
  if (!app::StartGame(*_engine, options)) throw std::runtime_error("the game did not start");
  if (auto* servers = core::ProjectContext::GetInstance<servers::BuiltInServers>())
    servers->deviceAhead = _deviceAhead;
}

// What the game writes while it is taken down is undone: the files are put back as they were before.
void GameProcess::Kill() {
  if (!_areFilesKept) KeepFiles();
  End();
  std::filesystem::remove_all(_folder);
  std::filesystem::rename(KeptFolder(), _folder);
  _areFilesKept = false;
}

void GameProcess::KeepFiles() {
  std::filesystem::remove_all(KeptFolder());
  CopyFolder(_folder, KeptFolder());
  _areFilesKept = true;
}

void GameProcess::Quit() {
  Engine().Quit();
  End();
}

void GameProcess::End() {
  _now = Engine().GetRuntime().clock->UtcNow();
  if (const auto* servers = core::ProjectContext::GetInstance<servers::BuiltInServers>())
    _deviceAhead = servers->deviceAhead;
  _driver.reset();
  _engine.reset();
}

engine::Engine& GameProcess::Engine() {
  if (!_engine) throw std::logic_error("the game does not run");
  return *_engine;
}

std::string GameProcess::Run(std::string_view command) {
  Engine();
  return _driver->Run(command);
}

void GameProcess::Later(double seconds) {
  if (_engine)
    GoAway(*_engine, seconds);
  else
    _now = _now.AddSeconds(seconds);
}

base::DateTime GameProcess::Now() const {
  return _engine ? _engine->GetRuntime().clock->UtcNow() : _now;
}

void GameProcess::SetNow(base::DateTime utc) {
  if (_engine) throw std::logic_error("SetNow is for the time between two starts");
  _now = utc;
}

PassingFolder::PassingFolder(const std::string& program)
    : _path(TemporaryFolder() / (program + "." + std::to_string(getpid()))) {}

PassingFolder::~PassingFolder() {
  std::error_code ignored;
  std::filesystem::remove_all(_path, ignored);
}

}  // namespace drive
