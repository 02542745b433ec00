// Month keys identify months in stored data, HTTP headers and file names. For example, "5_2024" is May 2024.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "base/date_time.h"

namespace daily {

std::string ToDateStringBackend(base::DateTime date);
// Returns the first day of the month, or std::nullopt if the key is invalid.
std::optional<base::DateTime> FromDateStringBackend(std::string_view key);

base::DateTime FirstDayOfMonth(base::DateTime date);
int DaysInMonthOf(base::DateTime date);
int MonthDifference(base::DateTime first, base::DateTime second);  // positive when `first` is later

}  // namespace daily
