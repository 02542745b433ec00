// Creates decompression bombs: small packages that unpack to gigabytes.
#pragma once

#include <string>

#include "base/random.h"

namespace fuzz {

// Replaces about half of the package's resources with many megabytes of text. Often also adds thousands of
// resources with the same text. Returns the input unchanged if it isn't a package.
std::string AddDecompressionBomb(std::string_view package, base::Random& random);

}  // namespace fuzz
