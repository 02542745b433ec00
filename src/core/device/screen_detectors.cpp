/*
 * Contains the rules that detectors and ScreenUtils share: phone types by aspect ratio, and
 * corrections to the safe area that the device reports.
 */
#include "core/device/screen_detectors.h"

#include <algorithm>
#include <cmath>

#include "engine/device/device.h"
#include "engine/engine.h"

namespace core {

TypeOfMobileDevice GetPhoneType(float aspect) {
  constexpr float TallAspect = 1.9f;
  // Exactly 16:9 is about 1.7778 and thus still a Phone5, while 1334 x 750 is about 1.7787 and a
  // Phone.
  constexpr double OldPhoneAspect = 1.778;  // 16:9
  if (aspect > TallAspect) return TypeOfMobileDevice::PhoneX;
  return static_cast<double>(aspect) > OldPhoneAspect ? TypeOfMobileDevice::Phone
                                                      : TypeOfMobileDevice::Phone5;
}

TypeOfMobileDevice DeviceTypeOnIos(std::string_view model, float aspect) {
  return model.find("iPad") != std::string_view::npos ? TypeOfMobileDevice::Tablet : GetPhoneType(aspect);
}

base::Rect SafeAreaAbove(float bottomPoints) {
  const engine::Device& device = engine::Engine::Current().GetDevice();
  base::Rect area = device.SafeArea();
  // With 34 pixels already free and 48 required, the area moves up by 14 and loses 14 in height,
  // so its top edge stays in place. If enough is free, nothing changes.
  const float addedMargin = std::max(static_cast<float>(device.PointsToPixels(bottomPoints)) - area.y, 0.0f);
  area.y += addedMargin;
  area.height -= addedMargin;
  return area;
}

base::Rect SafeAreaOnIos(base::Rect reported, base::Vec2 screen) {
  constexpr float TallestOldPhone = 1136, StatusBar = 32;
  // Only corrects areas that span the full height, with a tolerance for rounding. A height of 1136
  // becomes 1104, which frees the top because y starts at the bottom.
  if (screen.y > TallestOldPhone || std::abs(reported.height - screen.y) > 0.1f) return reported;
  return {0, 0, screen.x, screen.y - StatusBar};
}

}  // namespace core
