// The file native/reports.jsonl in the save folder. It contains what the game reports to its publisher, such
// as analytics events and exceptions. Each report is a line with a JSON object, whose member "kind" is the
// type of the report. There is an empty line before each session.
#pragma once

#include <fstream>
#include <string>
#include <string_view>

#include "base/files.h"
#include "core/json/json_value.h"

namespace platform {

class ReportFile {
 public:
  // The beginning of the first report of each session.
  static constexpr std::string_view SessionStart = R"({"kind":"session")";
  static base::Path PathIn(const base::Path& saveFolder) { return saveFolder / "native" / "reports.jsonl"; }

  // Returns the path of the current user's home folder, or an empty string if it is unknown.
  static std::string GetHomeFolder();

  // Begins a new session. If the file is larger than 1 MB, only keeps the latest 500 kB of earlier reports.
  // Reports contain "~" instead of the path of the home folder.
  explicit ReportFile(const base::Path& path, std::string homeFolder = GetHomeFolder());

  void Write(std::string_view kind, core::Json::Object report);

 private:
  std::ofstream _file;
  std::string _homeFolder;
};

}  // namespace platform
