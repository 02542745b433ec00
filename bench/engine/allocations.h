// Returns how often memory has been allocated with `new`. This shows whether a frame allocates memory.
#pragma once

#include <cstddef>

std::size_t CountAllocations();
