#include "features/seasons/rules/live_ops_time.h"

#include <stdexcept>

#include "base/text.h"
#include "base/time_utils.h"

namespace seasons {

using core::LocalTime;

std::int64_t LiveOpsTimeManager::ToLiveOpsLong(LocalTime time) {
  return base::ToSecondsPrecision(time.ToDateTime());
}

std::optional<LocalTime> LiveOpsTimeManager::TryFromLiveopsLong(std::int64_t stamp) {
  const auto part = [stamp](std::int64_t unit) { return static_cast<int>(stamp / unit % 100); };
  try {
    return LocalTime(base::DateTime(static_cast<int>(stamp / 10'000'000'000), part(100'000'000),
                                    part(1'000'000), part(10'000), part(100), part(1)));
  } catch (const std::out_of_range&) {
    return std::nullopt;
  }
}

LocalTime LiveOpsTimeManager::FromLiveopsLong(std::int64_t stamp) {
  return TryFromLiveopsLong(stamp).value_or(Now());
}

int LiveOpsTimeManager::GetTime1s(LocalTime start) {
  return static_cast<int>(std::max((Now() - start).TotalSeconds(), 0.0));
}

std::optional<base::DateTime> ParseVersion(std::string_view version) {
  constexpr std::string_view Example = "2026-01-31T10:05:00Z";
  return version.size() == Example.size() ? base::ParseIsoDate(version) : std::nullopt;
}

int TimeVersionCompare(std::string_view versionOld, std::string_view versionNew) {
  if (versionOld.empty()) return versionNew.empty() ? 0 : 1;
  if (versionNew.empty()) return -1;
  const auto parse = [](std::string_view name, std::string_view version) {
    if (const auto time = ParseVersion(version)) return *time;
    throw std::invalid_argument(
        base::Format("{0} ({1}) can't be parsed by format yyyy-MM-ddTHH:mm:ssZ", name, version));
  };
  const base::DateTime before = parse("versionOld", versionOld);
  const base::DateTime after = parse("versionNew", versionNew);
  return (after > before) - (after < before);
}

}  // namespace seasons
