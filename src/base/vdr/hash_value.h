// The number that stands for a name: resources of packages are found by it, and others use it where a
// text needs a number that is the same on every device.
#pragma once

#include <cstdint>
#include <string_view>

namespace base {

std::uint32_t HashValue(std::string_view name);

}  // namespace base
