#include "features/seasons/rules/live_ops_time.h"

#include <stdexcept>

#include "base/text.h"
#include "base/time_utils.h"

namespace seasons {

using core::LocalTime;

std::int64_t LiveOpsTimeManager::ToLiveOpsLong(LocalTime time) {
  return base::ToSecondsPrecision(time.ToDateTime());
}

std::optional<LocalTime> LiveOpsTimeManager::TryFromLiveopsLong(std::int64_t packedTime) {
  const auto getDigitPair = [packedTime](std::int64_t unit) {
    return static_cast<int>(packedTime / unit % 100);
  };
  const int year = static_cast<int>(packedTime / 10'000'000'000);
  const int month = getDigitPair(100'000'000), day = getDigitPair(1'000'000);
  const int hour = getDigitPair(10'000), minute = getDigitPair(100), second = getDigitPair(1);
  try {
    return LocalTime(base::DateTime(year, month, day, hour, minute, second));
  } catch (const std::out_of_range&) {
    return std::nullopt;
  }
}

LocalTime LiveOpsTimeManager::FromLiveopsLong(std::int64_t packedTime) {
  return TryFromLiveopsLong(packedTime).value_or(Now());
}

int LiveOpsTimeManager::GetTime1s(LocalTime start) {
  return static_cast<int>(std::max((Now() - start).TotalSeconds(), 0.0));
}

std::optional<base::DateTime> ParseVersion(std::string_view version) {
  constexpr std::string_view ExampleVersion = "2026-01-31T10:05:00Z";
  return version.size() == ExampleVersion.size() ? base::ParseIsoDate(version) : std::nullopt;
}

int TimeVersionCompare(std::string_view versionOld, std::string_view versionNew) {
  constexpr int NewIsLater = 1, NewIsEarlier = -1, AreEqual = 0;
  if (versionOld.empty()) return versionNew.empty() ? AreEqual : NewIsLater;
  if (versionNew.empty()) return NewIsEarlier;
  const auto parse = [](std::string_view name, std::string_view version) {
    if (const auto time = ParseVersion(version)) return *time;
    throw std::invalid_argument(
        base::Format("{0} ({1}) can't be parsed by format yyyy-MM-ddTHH:mm:ssZ", name, version));
  };
  const base::DateTime before = parse("versionOld", versionOld);
  const base::DateTime after = parse("versionNew", versionNew);
  if (after == before) return AreEqual;
  return after > before ? NewIsLater : NewIsEarlier;
}

}  // namespace seasons
