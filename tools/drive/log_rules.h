// Defines which log entries count as failures when a tool or a test plays the game.
#pragma once

#include <algorithm>

#include "base/runtime.h"

namespace drive {

inline bool IsFailure(const base::LogEntry& entry) {
  // If content is missing, the game only logs a warning. Treat these warnings as failures, too.
  constexpr std::string_view PlacesOfMissingContent[]{"Assets.Find", "[Localization]", "Fonts.FontFor",
                                                      "WindowsByRecord.Open"};
  if (entry.kind == base::LogKind::Warning)
    return std::ranges::count(PlacesOfMissingContent, entry.source) > 0;
  return entry.kind == base::LogKind::Error || entry.kind == base::LogKind::Exception;
}

}  // namespace drive
