// Counts the memory allocations made with `new`. Call CountAllocations() before and after the measured code.
#pragma once

#include <cstddef>

std::size_t CountAllocations();
