// For a platform that knows its device better than the figures tell. One is bound for the running game, and
// ScreenUtils asks what is set here before it decides by itself.
//
//   detectors.SafeAreaDetector = [] { return SafeAreaAbove(0); };
#pragma once

#include <functional>

#include "core/device/screen_utils.h"

namespace core {

struct ScreenDetectors {
  std::function<TypeOfMobileDevice(float aspect)> DeviceTypeDetector;
  std::function<base::Rect()> SafeAreaDetector;
};

// The device's own, with at least that many points free at the bottom.
base::Rect SafeAreaAbove(float bottomPoints);

}  // namespace core
