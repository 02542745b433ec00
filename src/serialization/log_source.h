// Names the source of serialization errors in the log, such as "VardSerializer.StyleData ()". Crash reports
// look for the first part. The record name tells the errors of different records apart.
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
