// Defines which log entries count as failures when a tool or a test plays the game.
#pragma once

#include <algorithm>

#include "base/runtime.h"

namespace drive {

inline bool IsFailure(const base::LogEntry& entry) {
  // The game only logs a warning if a picture, text, character or window is missing. That is a failure, too.
  constexpr std::string_view PlacesOfMissingContent[]{"Assets.Find", "[Localization]", "Fonts.FontFor",
                                                      "WindowsByRecord.Open"};
  if (entry.kind == base::LogKind::Warning)
    return std::ranges::count(PlacesOfMissingContent, entry.source) > 0;
  return entry.kind == base::LogKind::Error || entry.kind == base::LogKind::Exception;
}

}  // namespace drive
