// Returns how many times memory has been allocated with `new` so far. Benchmarks use it to check whether a
// frame allocates memory.
#pragma once

#include <cstddef>

std::size_t CountAllocations();
