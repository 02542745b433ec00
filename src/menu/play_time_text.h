#pragma once

#include <string>

#include "base/text.h"
#include "base/time_utils.h"

namespace menu {

// Whole seconds, halves to even, in minutes however many: "182:06".
inline std::string PlayTimeText(float secondsPlayed) {
  const int seconds = base::RoundToSeconds(secondsPlayed);
  return base::Format("{0:00}:{1:00}", seconds / 60, seconds % 60);
}

}  // namespace menu
