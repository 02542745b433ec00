// Formats playing times for the leaderboard, such as "06:36,24", "01:00:00" (one hour) and "1:01:03:04" (more
// than a day).
#pragma once

#include <string>

#include "base/text.h"

namespace puzzle_of_the_day {

struct SudokuOfTheDayTimeFormatter {
  static std::string FormatTime(int milliseconds) {
    const int seconds = milliseconds / 1000, minutes = seconds / 60, hours = minutes / 60, days = hours / 24;
    if (days > 0)
      return base::Format("{0}:{1:00}:{2:00}:{3:00}", days, hours % 24, minutes % 60, seconds % 60);
    if (hours > 0) return base::Format("{0:00}:{1:00}:{2:00}", hours, minutes % 60, seconds % 60);
    return base::Format("{0:00}:{1:00},{2:00}", minutes, seconds % 60, milliseconds % 1000 / 10);
  }
};

}  // namespace puzzle_of_the_day
