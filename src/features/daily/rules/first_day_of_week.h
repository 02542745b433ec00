// The first day of the week in each country.
#pragma once

#include <string_view>

#include "base/date_time.h"

namespace daily {

// If `country` is empty, the language decides. If both are empty, returns Sunday.
base::DayOfWeek FirstDayOfWeek(std::string_view language, std::string_view country);

}  // namespace daily
