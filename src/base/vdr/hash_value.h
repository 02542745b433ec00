// Calculates the number by which a package stores a name. It is the same on every device, so it is also used
// elsewhere, for example for the ids of notifications.
#pragma once

#include <cstdint>
#include <string_view>

namespace base {

std::uint32_t HashValue(std::string_view name);

}  // namespace base
