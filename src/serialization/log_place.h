// The place that is logged for errors in containers, such as "VardSerializer.StyleData ()". Crash reports
// recognise the first part. The name of the record distinguishes the errors of different records.
#pragma once

#include <string>
#include <string_view>

#include "base/text.h"

namespace serialization {

inline constexpr std::string_view LogPlace = "VardSerializer";

inline std::string LogPlaceOf(std::string_view record) {
  return base::Format("{0}.{1} ()", LogPlace, record);
}

}  // namespace serialization
