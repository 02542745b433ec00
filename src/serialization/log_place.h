// The place in the log of all that goes wrong with a container. The crash reports know it.
#pragma once

#include <string_view>

namespace serialization {

inline constexpr std::string_view LogPlace = "VardSerializer";

}  // namespace serialization
