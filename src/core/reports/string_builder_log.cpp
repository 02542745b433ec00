#include "core/reports/string_builder_log.h"

#include <ranges>

namespace core {

StringBuilderLog::StringBuilderLog()
    : _logged(base::Runtime::Current().logged.Subscribe([this](const base::LogEntry& entry) {
        _linesByKind[static_cast<std::size_t>(entry.kind)] += entry.source + ": " + entry.message + "\n";
      })) {}

std::string StringBuilderLog::GetLog() const {
  std::string mostSevereFirst;
  for (const std::string& lines : std::views::reverse(_linesByKind)) mostSevereFirst += lines;
  return mostSevereFirst;
}

}  // namespace core
