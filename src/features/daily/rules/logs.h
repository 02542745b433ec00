// Diagnostics of the daily challenge; see core/reports/log.h.
#pragma once

#include <string>

#include "core/reports/log.h"

namespace daily {

struct Logs {
  static constexpr std::string_view Tag = "[dailychallenge]";
  static bool IsLog() { return core::ELog::IsLog(Tag); }
};

}  // namespace daily
