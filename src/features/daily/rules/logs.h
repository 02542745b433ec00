// Log tag and coloured log text for debugging the daily challenge. See core/reports/log.h.
#pragma once

#include <string>

#include "base/text_tags.h"
#include "core/reports/log.h"

namespace daily {

struct Logs {
  static constexpr std::string_view Tag = "[dailychallenge]";
  static bool IsLog() { return core::ELog::IsLog(Tag); }
};

struct DebugStringExtension {
  static std::string Red(std::string_view text) { return base::ToStringColorize(text, "red"); }
  static std::string Green(std::string_view text) { return base::ToStringColorize(text, "green"); }
  static std::string Yellow(std::string_view text) { return base::ToStringColorize(text, "yellow"); }
  static std::string Blue(std::string_view text) { return base::ToStringColorize(text, "blue"); }
  static std::string Pink(std::string_view text) { return base::ToStringColorize(text, "magenta"); }
  static std::string Orange(std::string_view text) { return base::ToStringColorize(text, "orange"); }
  static std::string Bold(std::string_view text) { return base::Format("<b>{0}</b>", text); }
};

}  // namespace daily
