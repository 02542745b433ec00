// The state of the device's memory, which is reported to analytics.
#pragma once

#include <cstdint>
#include <optional>

namespace platform {

struct MemoryParams {
  std::int64_t available = 0;  // bytes
  std::int64_t total = 0;
  // If less memory than this is available, the system ends background applications.
  std::int64_t threshold = 0;
  bool isLowMemory = false;
};

// Returns std::nullopt if the system doesn't provide the values.
std::optional<MemoryParams> GetMemoryParams();

}  // namespace platform
