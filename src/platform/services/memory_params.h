// How much memory the device has, for the analytics of devices.
#pragma once

#include <cstdint>
#include <optional>

namespace platform {

struct MemoryParams {
  std::int64_t available = 0;  // bytes
  std::int64_t total = 0;
  std::int64_t threshold = 0;  // below it the system ends what is in the background
  bool isLowMemory = false;
};

// None when the system doesn't say.
std::optional<MemoryParams> GetMemoryParams();

}  // namespace platform
