// Reports how much disk space is available for downloads.
#pragma once

#include <cstdint>

namespace seasons {

class IStorageInfoProvider {
 public:
  virtual ~IStorageInfoProvider() = default;
  virtual std::int64_t GetAvailableSpace() const = 0;  // bytes
};

}  // namespace seasons
