// Packages that are small and unpack to gigabytes.
#pragma once

#include <string>

#include "base/random.h"

namespace fuzz {

// The package with half of its resources, and often thousands more, pointing at one text of many megabytes.
// What is no package stays as it is.
std::string WithBomb(std::string_view package, base::Random& random);

}  // namespace fuzz
