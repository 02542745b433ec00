// Switches debug messages on for individual modules.
//
//   if (ELog::IsLog("[liveops]")) base::LogInfo("[liveops]", "chosen: " + name);
#pragma once

#include <map>
#include <string>
#include <string_view>

#include "base/runtime.h"

namespace core {

// Switches debug messages on and off by their tag, such as "[liveops]". Call IsLog() before you build an
// expensive message. In builds without DEV_LOG, it always returns false.
class ELog {
 public:
#ifdef DEV_LOG
  static bool IsLog(std::string_view tag);
#else
  static constexpr bool IsLog(std::string_view) {
    return false;
  }
#endif

  void SetLog(std::string tag, bool enabled) {
    _logs.insert_or_assign(std::move(tag), enabled);
  }
  bool IsLogEnabled(std::string_view tag) const {
    const auto log = _logs.find(tag);
    return log != _logs.end() && log->second;
  }

 private:
  std::map<std::string, bool, std::less<>> _logs;
};

// Logs the text in numbered parts of `logLength` characters, because some consoles cut off longer lines.
void LogLongStr(std::string_view longStr, std::string_view prefixTag, std::size_t logLength);

}  // namespace core
