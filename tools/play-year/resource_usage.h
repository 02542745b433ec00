// Measures how much memory and disk space the game uses, and checks that they don't keep growing.
#pragma once

#include <cstdint>
#include <span>
#include <string>

#include "base/files.h"

namespace year {

// The resources that the game uses at the end of one day, in bytes.
struct ResourceUsage {
  std::int64_t heap = 0;      // allocated and not yet freed
  std::int64_t resident = 0;  // physical memory of the whole process
  std::int64_t downloads = 0;
  std::int64_t preferences = 0;
  std::int64_t saves = 0;  // has no limit, because each played level is saved

  static ResourceUsage Measure(const base::Path& playersFolder);
};

// Compares the last quarter of the days with the second one. The first one is ignored, because caches are
// still growing then. Returns a description of what has grown too much, or an empty string. Checks nothing if
// there are fewer days than DaysToLevelOff.
constexpr std::size_t DaysToLevelOff = 120;
std::string FindGrowth(std::span<const ResourceUsage> days);

std::string DescribeQuarters(std::span<const ResourceUsage> days);

}  // namespace year
