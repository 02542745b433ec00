#include "core/saves/data_path_provider.h"

#include "base/runtime.h"
#include "core/reports/error_handler.h"

namespace core {

namespace {
void ReportStay(std::string_view name, std::string_view reason) {
  const std::string error = std::string(name) + ": " + std::string(reason);
  base::LogWarning("[SaveData]", error);
  SendAnalyticsEvent("sd_fail", {{"error", error}});
}

bool Exists(const base::Path& path, std::filesystem::file_type kind) {
  std::error_code error;
  return std::filesystem::status(path, error).type() == kind;
}

// Moves a database's log files, which contain its latest changes.
bool MoveLogs(const base::Path& from, const base::Path& to) {
  bool areMoved = true;
  for (const char* ending : {"-wal", "-shm"}) {
    const base::Path log = base::Path(from) += ending;
    if (base::FileExists(log)) areMoved &= base::MoveFileOver(log, base::Path(to) += ending);
  }
  return areMoved;
}
}  // namespace

DataPathProvider::DataPathProvider(base::Path oldFolder, base::Path folder)
    : _oldFolder(std::move(oldFolder)), _folder(std::move(folder)) {
  base::MakeFolder(_folder);
}

base::Path DataPathProvider::Find(std::string_view name, Kind kind) const {
  const base::Path old = _oldFolder / name;
  base::Path path = _folder / name;
  if (!Exists(old, kind)) return path;
  if (Exists(path, kind)) {
    ReportStay(name, "Target exist at two places.");
    return old;
  }
  base::MakeFolder(path.parent_path());
  // Move the logs first, and the file itself last. If the game is killed in between, the next start moves the
  // rest.
  std::error_code error = std::make_error_code(std::errc::io_error);
  if (MoveLogs(old, path)) std::filesystem::rename(old, path, error);
  if (!error) return path;
  MoveLogs(path, old);
  ReportStay(name, error.message());
  return old;
}

}  // namespace core
