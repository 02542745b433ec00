#include "tools/play-year/resource_usage.h"

#include <malloc.h>
#include <unistd.h>

#include <algorithm>
#include <fstream>

#include "base/text.h"

#ifdef __SANITIZE_ADDRESS__
extern "C" std::size_t __sanitizer_get_current_allocated_bytes();
#endif

namespace year {

namespace {
constexpr std::int64_t Kilobyte = 1024, Megabyte = 1024 * Kilobyte;

struct Metric {
  const char* name;
  std::int64_t ResourceUsage::*size;
  // Which size of a quarter is compared with that of the other: 0 stands for the smallest, 0.5 for the
  // median.
  double rank;
  // The allowed growth from the second quarter to the last. 0 means that any growth is allowed.
  std::int64_t mayGrowBy;
};
// Memory use depends on the screens that were opened since the game started, so the smallest size in a
// quarter is compared. On the disk, the files of events appear and disappear, so the median is compared.
constexpr double Least = 0, Median = 0.5;
#ifdef __SANITIZE_ADDRESS__
// Don't check the growth of resident memory. Most of it belongs to the address sanitizer, which stores every
// call stack.
constexpr std::int64_t ResidentGrowth = 0;
#else
constexpr std::int64_t ResidentGrowth = 64 * Megabyte;
#endif
// These limits are low enough to notice one leaked picture per week, or one forgotten pack per month.
constexpr Metric Metrics[]{{"heap", &ResourceUsage::heap, Least, 6 * Megabyte},
                           {"resident", &ResourceUsage::resident, Least, ResidentGrowth},
                           {"downloads", &ResourceUsage::downloads, Median, 4 * Megabyte},
                           {"preferences", &ResourceUsage::preferences, Median, 40 * Kilobyte},
                           {"saves", &ResourceUsage::saves, Median, 0}};

std::int64_t HeapSize() {
#ifdef __SANITIZE_ADDRESS__
  return static_cast<std::int64_t>(__sanitizer_get_current_allocated_bytes());
#else
  const struct mallinfo2 heap = mallinfo2();
  return static_cast<std::int64_t>(heap.uordblks + heap.hblkhd);
#endif
}

std::int64_t ResidentSize() {
  std::int64_t allPages = 0, residentPages = 0;
  std::ifstream("/proc/self/statm") >> allPages >> residentPages;
  return residentPages * sysconf(_SC_PAGESIZE);
}

// Returns the size of a file or folder. Ignores missing files, because another thread may rename or delete
// some while this function runs.
std::int64_t SizeOnDisk(const base::Path& path) {
  std::error_code fault;
  if (const auto size = std::filesystem::file_size(path, fault); !fault)
    return static_cast<std::int64_t>(size);
  std::int64_t sum = 0;
  for (const auto& entry : std::filesystem::directory_iterator(path, fault)) sum += SizeOnDisk(entry.path());
  return sum;
}

std::int64_t SizeInQuarter(std::span<const ResourceUsage> days, const Metric& metric, std::size_t quarter) {
  std::vector<std::int64_t> sizes;
  for (std::size_t day = days.size() * quarter / 4; day < days.size() * (quarter + 1) / 4; ++day)
    sizes.push_back(days[day].*metric.size);
  std::ranges::sort(sizes);
  return sizes.empty() ? 0 : sizes[static_cast<std::size_t>(metric.rank * static_cast<double>(sizes.size()))];
}
}  // namespace

ResourceUsage ResourceUsage::Measure(const base::Path& playersFolder) {
  const base::Path files = playersFolder / "files";
  return {.heap = HeapSize(),
          .resident = ResidentSize(),
          .downloads = SizeOnDisk(playersFolder / "VardimontData") + SizeOnDisk(files / "vgas_cache"),
          .preferences = SizeOnDisk(files / "preferences.json"),
          .saves = SizeOnDisk(files / "save")};
}

std::string FindGrowth(std::span<const ResourceUsage> days) {
  if (days.size() < DaysToLevelOff) return {};
  for (const Metric& metric : Metrics) {
    const std::int64_t growth = SizeInQuarter(days, metric, 3) - SizeInQuarter(days, metric, 1);
    if (metric.mayGrowBy > 0 && growth > metric.mayGrowBy)
      return base::Format("keeps growing: {0}, by {1} KB since the second quarter", metric.name,
                          growth / Kilobyte);
  }
  return {};
}

std::string DescribeQuarters(std::span<const ResourceUsage> days) {
  std::string lines;
  for (const Metric& metric : Metrics) {
    lines += base::Format("{0}, {1} size in KB of each quarter:", metric.name,
                          metric.rank == Least ? "smallest" : "median");
    for (std::size_t quarter = 0; quarter < 4; ++quarter)
      lines += base::Format(" {0}", SizeInQuarter(days, metric, quarter) / Kilobyte);
    std::int64_t most = 0;
    for (const ResourceUsage& day : days) most = std::max(most, day.*metric.size);
    lines += base::Format(", largest {0}\n", most / Kilobyte);
  }
  return lines;
}

}  // namespace year
