// Reports how much disk space is available for the packs of seasonal events.
#pragma once

#include "features/seasons/host.h"
#include "platform/services/vard_utils.h"

namespace seasons {

class SudokuStorageInfoProvider final : public IStorageInfoProvider {
 public:
  explicit SudokuStorageInfoProvider(const platform::VardUtils& device) : _device(device) {}
  std::int64_t GetAvailableSpace() const override { return _device.GetAvailableDiskMemoryBytes(); }

 private:
  const platform::VardUtils& _device;
};

}  // namespace seasons
