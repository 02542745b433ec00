// Returns how many times memory has been allocated with `new` so far.
#pragma once

#include <cstddef>

std::size_t CountAllocations();
