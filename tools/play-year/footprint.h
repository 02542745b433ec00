// The room that the game takes in memory and on the disk, and whether that levels off.
#pragma once

#include <cstdint>
#include <span>
#include <string>

#include "base/files.h"

namespace year {

// In bytes.
struct Footprint {
  std::int64_t heap = 0;      // allocated and not freed
  std::int64_t resident = 0;  // of the whole process
  std::int64_t downloads = 0;
  std::int64_t preferences = 0;
  std::int64_t saves = 0;  // these grow with every game, as they should

  static Footprint Measure(const base::Path& playersFolder);
};

// What is still growing, or nothing. The first quarter is left to the caches, and fewer days than this say
// nothing: it takes two months to see every kind of event.
constexpr std::size_t DaysToLevelOff = 120;
std::string FindGrowth(std::span<const Footprint> days);

std::string DescribeQuarters(std::span<const Footprint> days);

}  // namespace year
