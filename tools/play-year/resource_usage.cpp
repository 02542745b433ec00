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
  // The days of the test are divided into four quarters. Each quarter is represented by this quantile of its
  // daily sizes: 0 is the smallest size, and 0.5 is the median.
  double quantile;
  // The allowed growth from the second quarter of the test to the last one. 0 means that any growth is
  // allowed.
  std::int64_t maxGrowth;
};
// Values for `quantile`. Memory is compared by the smallest size, because memory use depends on the open
// screens. Files are compared by the median size, because events add and remove files all the time.
constexpr double Smallest = 0, Median = 0.5;
#ifdef __SANITIZE_ADDRESS__
// 0 allows any growth, because most of the resident memory belongs to the address sanitizer.
constexpr std::int64_t MaxResidentGrowth = 0;
#else
constexpr std::int64_t MaxResidentGrowth = 64 * Megabyte;
#endif
// These limits are low enough to detect one leaked picture per week, or one package per month that is never
// deleted.
constexpr Metric Metrics[]{{"heap", &ResourceUsage::heap, Smallest, 6 * Megabyte},
                           {"resident", &ResourceUsage::resident, Smallest, MaxResidentGrowth},
                           {"downloads", &ResourceUsage::downloads, Median, 4 * Megabyte},
                           {"preferences", &ResourceUsage::preferences, Median, 40 * Kilobyte},
                           {"saves", &ResourceUsage::saves, Median, 0}};

std::int64_t MeasureHeap() {
#ifdef __SANITIZE_ADDRESS__
  return static_cast<std::int64_t>(__sanitizer_get_current_allocated_bytes());
#else
  const struct mallinfo2 heap = mallinfo2();
  return static_cast<std::int64_t>(heap.uordblks + heap.hblkhd);
#endif
}

std::int64_t MeasureResidentMemory() {
  std::int64_t allPages = 0, residentPages = 0;
  std::ifstream("/proc/self/statm") >> allPages >> residentPages;
  return residentPages * sysconf(_SC_PAGESIZE);
}

// Returns the size of a file or folder. Ignores files that another thread deletes in the meantime.
std::int64_t MeasureOnDisk(const base::Path& path) {
  std::error_code error;
  const auto fileSize = std::filesystem::file_size(path, error);
  const bool isFile = !error;
  if (isFile) return static_cast<std::int64_t>(fileSize);
  std::int64_t folderSize = 0;
  for (const auto& entry : std::filesystem::directory_iterator(path, error))
    folderSize += MeasureOnDisk(entry.path());
  return folderSize;
}

// Returns the smallest or median daily size in one quarter of the test, depending on `metric`. Quarters are
// numbered from 0 to 3.
std::int64_t CalculateSizeQuantile(std::span<const ResourceUsage> days, const Metric& metric,
                                   std::size_t quarterOfTest) {
  const std::size_t firstDay = days.size() * quarterOfTest / 4;
  const std::size_t endDay = days.size() * (quarterOfTest + 1) / 4;
  std::vector<std::int64_t> sizes;
  for (const ResourceUsage& day : days.subspan(firstDay, endDay - firstDay))
    sizes.push_back(day.*metric.size);
  if (sizes.empty()) return 0;
  std::ranges::sort(sizes);
  return sizes[static_cast<std::size_t>(metric.quantile * static_cast<double>(sizes.size()))];
}
}  // namespace

ResourceUsage ResourceUsage::Measure(const base::Path& playersFolder) {
  const base::Path files = playersFolder / "files";
  return {.heap = MeasureHeap(),
          .resident = MeasureResidentMemory(),
          .downloads = MeasureOnDisk(playersFolder / "VardimontData") + MeasureOnDisk(files / "vgas_cache"),
          .preferences = MeasureOnDisk(files / "preferences.json"),
          .saves = MeasureOnDisk(files / "save")};
}

std::string FindGrowth(std::span<const ResourceUsage> days) {
  if (days.size() < DaysToLevelOff) return {};
  for (const Metric& metric : Metrics) {
    constexpr std::size_t SecondQuarter = 1, LastQuarter = 3;
    const std::int64_t growth =
        CalculateSizeQuantile(days, metric, LastQuarter) - CalculateSizeQuantile(days, metric, SecondQuarter);
    if (metric.maxGrowth > 0 && growth > metric.maxGrowth)
      return base::Format("keeps growing: {0}, by {1} KB since the second quarter", metric.name,
                          growth / Kilobyte);
  }
  return {};
}

std::string DescribeQuarters(std::span<const ResourceUsage> days) {
  std::string lines;
  for (const Metric& metric : Metrics) {
    lines += base::Format("{0}, {1} size in KB of each quarter:", metric.name,
                          metric.quantile == Smallest ? "smallest" : "median");
    for (std::size_t quarter = 0; quarter < 4; ++quarter)
      lines += base::Format(" {0}", CalculateSizeQuantile(days, metric, quarter) / Kilobyte);
    std::int64_t largestSize = 0;
    for (const ResourceUsage& day : days) largestSize = std::max(largestSize, day.*metric.size);
    lines += base::Format(", largest {0}\n", largestSize / Kilobyte);
  }
  return lines;
}

}  // namespace year
