// The name of a month in stored data, headers and file names: "5_2024", without a leading zero.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "base/date_time.h"

namespace daily {

std::string ToDateStringBackend(base::DateTime date);
std::optional<base::DateTime> FromDateStringBackend(std::string_view key);  // the first day of that month

base::DateTime FirstDayOf(base::DateTime date);
int DaysInMonthOf(base::DateTime date);
int MonthDifference(base::DateTime first, base::DateTime second);  // positive when `first` is later

}  // namespace daily
