// For a platform that knows its device better than the figures tell. One is bound for the running game, and
// ScreenUtils asks what is set here before it decides by itself.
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

// The device's own, with at least that many points free at the bottom.
base::Rect SafeAreaAbove(float bottomPoints);

// For iOS, whose tablets are known by their model and whose oldest phones report no status bar.
TypeOfMobileDevice DeviceTypeOnIos(std::string_view model, float aspect);
base::Rect SafeAreaOnIos(base::Rect reported, base::Vec2 screen);  // all in pixels

}  // namespace core
