// Diagnostics of single modules, and a log that is kept for a report. Everything is written with base::Log.
//
//   if (ELog::IsLog("[liveops]")) base::LogInfo("[liveops]", "chosen: " + name);
#pragma once

#include <array>
#include <map>
#include <string>
#include <string_view>

#include "base/runtime.h"

namespace core {

// Which tags are switched on. Only a build with DEV_LOG asks; what players get writes none of them and, as
// callers test first, does not even build the texts.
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

// In numbered lines of `logLength` characters, for consoles that cut longer ones.
void LogLongStr(std::string_view longStr, std::string_view prefixTag, std::size_t logLength);

// Keeps what is logged while it lives.
class StringBuilderLog {
 public:
  StringBuilderLog();
  std::string GetLog() const;  // the worst first
  const std::string& GetLog(base::LogKind kind) const { return _lines.at(static_cast<std::size_t>(kind)); }

 private:
  std::array<std::string, 4> _lines;
  base::Subscription _logged;
};

}  // namespace core
