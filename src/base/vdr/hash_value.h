// Calculates the hash that identifies a resource in a package. It depends only on the resource's name and is
// the same on every device, so it is also used for other purposes, such as notification ids.
#pragma once

#include <cstdint>
#include <string_view>

namespace base {

std::uint32_t HashValue(std::string_view name);

}  // namespace base
