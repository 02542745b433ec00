// Lets a platform determine the type of the device and the safe area in its own way. If a function is set
// here, ScreenUtils uses it instead of its own calculation.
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

// Returns the safe area of the device, reduced so that at least `bottomPoints` points at the bottom stay
// free.
base::Rect SafeAreaAbove(float bottomPoints);

// For iOS, where tablets are recognised by their model, and the oldest phones don't report their status bar.
TypeOfMobileDevice DeviceTypeOnIos(std::string_view model, float aspect);
base::Rect SafeAreaOnIos(base::Rect reported, base::Vec2 screen);  // all sizes are in pixels

}  // namespace core
