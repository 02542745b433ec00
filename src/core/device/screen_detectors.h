// Lets a platform replace the functions that determine the device type and the safe area (the part of the
// screen that isn't covered by a notch or by system bars).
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

// Distinguishes phones by their aspect ratio, which is the longer side divided by the shorter one.
TypeOfMobileDevice GetPhoneType(float aspect);

// Returns the device's safe area, but always leaves at least `bottomPoints` points free at the bottom.
base::Rect SafeAreaAbove(float bottomPoints);

// Determine the device type and the safe area on iOS. For the oldest phones, the status bar has to be
// subtracted from the reported safe area.
TypeOfMobileDevice DeviceTypeOnIos(std::string_view model, float aspect);
base::Rect SafeAreaOnIos(base::Rect reported, base::Vec2 screen);  // all sizes are in pixels

}  // namespace core
