// Where all that goes wrong with a container stands in the log: "VardSerializer.StyleData ()". The crash
// reports know the beginning, and tell the failures of one record from those of another by the rest.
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
