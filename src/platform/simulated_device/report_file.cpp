#include "platform/simulated_device/report_file.h"

#include <cstdlib>

#include "base/runtime.h"
#include "base/terms/constants.h"
#include "base/text.h"
#include "base/time_utils.h"

namespace platform {

namespace {
void DeleteOldReportsFromLargeFile(const base::Path& path) {
  constexpr std::size_t MaxBytes = 1'000'000;  // enough for dozens of sessions
  std::error_code error;
  const std::uintmax_t size = std::filesystem::file_size(path, error);
  if (error || size <= MaxBytes) return;
  const std::string reports = base::ReadText(path).value_or("");
  const std::size_t lastDeletedLineEnd = reports.find('\n', reports.size() - MaxBytes / 2);
  std::ofstream(path) << std::string_view(reports).substr(lastDeletedLineEnd + 1);
}

// Some reports contain paths. Players may send this file to the developers, but the path of the home folder
// usually contains the player's name.
std::string HideHomeFolder(std::string text, const std::string& homeFolder) {
  const bool canContainName = homeFolder.size() > 1;
  return canContainName ? base::Replace(std::move(text), homeFolder, "~") : text;
}
}  // namespace

std::string ReportFile::GetHomeFolder() {
  const char* folder = std::getenv("HOME");
  return folder ? folder : "";
}

ReportFile::ReportFile(const base::Path& path, std::string homeFolder) : _homeFolder(std::move(homeFolder)) {
  DeleteOldReportsFromLargeFile(path);
  _file.open(path, std::ios::app);
  _file << '\n';  // the last session may have ended in the middle of a line
  const std::int64_t now = base::ToUnixTimestamp(base::Runtime::Current().clock->UtcNow());
  Write("session", {{"version", std::string(base::ModuleConstants::Version)}, {"time", now}});
}

void ReportFile::Write(std::string_view kind, core::Json::Object report) {
  report.emplace(report.begin(), "kind", std::string(kind));
  _file << HideHomeFolder(core::Json(std::move(report)).ToText(), _homeFolder) << std::endl;
}

}  // namespace platform
