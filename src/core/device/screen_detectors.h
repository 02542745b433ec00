// Platform-specific functions that determine the device type and the safe area. If one is set, ScreenUtils
// calls it instead of using its own calculation.
//
//   detectors.SafeAreaDetector = [] { return SafeAreaAbove(0); };
#pragma once

#include <functional>
#include <string_view>

#include "core/device/screen_utils.h"

namespace core {

struct ScreenDetectors {
  std::function<TypeOfMobileDevice(float aspect)> DeviceTypeDetector;
  std::function<base::Rect()> SafeAreaDetector;
};

// Returns the device's safe area, reduced if necessary to keep `bottomPoints` points free at the bottom.
base::Rect SafeAreaAbove(float bottomPoints);

// The calculations for iOS. Tablets are recognised by their model name. The oldest phones don't report their
// status bar, so its height is subtracted from the safe area.
TypeOfMobileDevice DeviceTypeOnIos(std::string_view model, float aspect);
base::Rect SafeAreaOnIos(base::Rect reported, base::Vec2 screen);  // all sizes are in pixels

}  // namespace core
