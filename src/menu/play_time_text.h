#pragma once

#include <string>

#include "base/text.h"
#include "base/time_utils.h"

namespace menu {

// Returns the time in minutes and seconds, such as "182:06".
inline std::string PlayTimeText(float secondsPlayed) {
  const int seconds = base::RoundToSeconds(secondsPlayed);
  return base::Format("{0:00}:{1:00}", seconds / 60, seconds % 60);
}

}  // namespace menu
