// Lets a platform replace the functions that determine the device type and the safe area, which is the part
// of the screen that isn't covered by a notch or by system bars. ScreenUtils calls the functions that are set
// here instead of its own.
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

// Returns the device's safe area, but always leaves at least `bottomPoints` points free at the bottom.
base::Rect SafeAreaAbove(float bottomPoints);

// Determine the device type and the safe area on iOS. Tablets are recognised by their model name. The oldest
// phones report a safe area that includes the status bar, so the height of the bar is subtracted.
TypeOfMobileDevice DeviceTypeOnIos(std::string_view model, float aspect);
base::Rect SafeAreaOnIos(base::Rect reported, base::Vec2 screen);  // all sizes are in pixels

}  // namespace core
