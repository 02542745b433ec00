// Builds the source name that is logged with serialization errors, such as "VardSerializer.StyleData ()".
// Crash reporting recognises these errors by the prefix "VardSerializer".
#pragma once

#include <string>
#include <string_view>

#include "base/text.h"

namespace serialization {

inline constexpr std::string_view LogSource = "VardSerializer";

inline std::string LogSourceOf(std::string_view record) {
  return base::Format("{0}.{1} ()", LogSource, record);
}

}  // namespace serialization
