// Collects log messages, for example for a report.
#pragma once

#include <array>
#include <string>

#include "base/runtime.h"

namespace core {

// Collects everything that is logged while this object exists.
class StringBuilderLog {
 public:
  StringBuilderLog();
  std::string GetLog() const;  // the most severe entries first
  const std::string& GetLog(base::LogKind kind) const {
    return _linesByKind.at(static_cast<std::size_t>(kind));
  }

 private:
  std::array<std::string, 4> _linesByKind;  // the most severe kind last
  base::Subscription _logged;
};

}  // namespace core
