#include "core/saves/data_path_provider.h"

#include "base/runtime.h"
#include "core/reports/error_handler.h"

namespace core {

namespace {
// Reports that a file or folder with saved data ("SD") couldn't be moved.
void SendSDMigrationFailed(const std::string& error) {
  base::LogWarning("[SaveData]", error);
  SendAnalyticsEvent("sd_fail", {{"error", error}});
}

bool HasFileType(const base::Path& path, std::filesystem::file_type fileType) {
  std::error_code error;
  return std::filesystem::status(path, error).type() == fileType;
}

// Moves a database's log files, which contain its latest changes.
bool MoveDatabaseLogs(const base::Path& from, const base::Path& to) {
  bool areMoved = true;
  for (const char* suffix : {"-wal", "-shm"}) {
    const base::Path oldLog = base::Path(from) += suffix;
    if (base::FileExists(oldLog)) areMoved &= base::MoveFileOver(oldLog, base::Path(to) += suffix);
  }
  return areMoved;
}

std::error_code MoveWithDatabaseLogs(const base::Path& from, const base::Path& to) {
  if (!MoveDatabaseLogs(from, to)) return std::make_error_code(std::errc::io_error);
  std::error_code error;
  std::filesystem::rename(from, to, error);
  return error;
}
}  // namespace

DataPathProvider::DataPathProvider(base::Path oldFolder, base::Path folder)
    : _oldFolder(std::move(oldFolder)), _folder(std::move(folder)) {
  base::MakeFolder(_folder);
}

base::Path DataPathProvider::MigrateAndGetPath(std::string_view name, FileType fileType) const {
  const base::Path oldPath = _oldFolder / name;
  base::Path newPath = _folder / name;
  if (!HasFileType(oldPath, fileType)) return newPath;
  if (HasFileType(newPath, fileType)) {
    SendSDMigrationFailed(std::string(name) + ": Target exist at two places.");
    return oldPath;
  }
  base::MakeFolder(newPath.parent_path());
  // Move the logs first, and the file itself last. If the game is killed in between, the next launch moves
  // the rest.
  const std::error_code error = MoveWithDatabaseLogs(oldPath, newPath);
  if (!error) return newPath;
  MoveDatabaseLogs(newPath, oldPath);
  SendSDMigrationFailed(std::string(name) + ": " + error.message());
  return oldPath;
}

}  // namespace core
