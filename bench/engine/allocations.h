// How often memory was asked for: for frames that must not.
#pragma once

#include <cstddef>

std::size_t CountAllocations();
