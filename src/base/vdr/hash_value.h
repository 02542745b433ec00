// Calculates the hash under which a package stores the name of a resource. It is the same on every device, so
// it also serves other purposes, such as the ids of notifications.
#pragma once

#include <cstdint>
#include <string_view>

namespace base {

std::uint32_t HashValue(std::string_view name);

}  // namespace base
