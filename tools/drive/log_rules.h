// Which entries of the log a run without faults never has.
#pragma once

#include <algorithm>

#include "base/runtime.h"

namespace drive {

inline bool IsFailure(const base::LogEntry& entry) {
  // The game only warns of a missing picture, text, character or window, and goes on.
  constexpr std::string_view PlacesOfMissingContent[]{"Assets.Find", "[Localization]", "Fonts.FontFor",
                                                      "WindowsByRecord.Open"};
  if (entry.kind == base::LogKind::Warning)
    return std::ranges::count(PlacesOfMissingContent, entry.place) > 0;
  return entry.kind == base::LogKind::Error || entry.kind == base::LogKind::Exception;
}

}  // namespace drive
