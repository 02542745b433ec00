// What kind of device this is, and where its screen is free. Layouts ask all the time; the answers follow
// from the device's figures alone.
#pragma once

#include "base/geometry.h"

namespace core {

// Flags, so that a setting can name several.
enum class TypeOfMobileDevice { Phone = 1, Phone5 = 2, PhoneX = 4, Tablet = 8, All = 15 };

// By the longer side over the shorter one and the diagonal in inches. A screen without a density is a tablet.
TypeOfMobileDevice GetDeviceType(int width, int height, float dotsPerInch);

// How much larger a canvas of this size is drawn so that all of it fits the screen.
float GetScaleForExpandMode(base::Vec2 screen, base::Vec2 reference);

// Of the running game's device.
struct ScreenUtils {
  static constexpr base::Vec2 PhoneReferenceResolution{375, 667};
  static constexpr base::Vec2 TabletReferenceResolution{834, 1194};

  static TypeOfMobileDevice DeviceType();
  static bool IsTablet() { return DeviceType() == TypeOfMobileDevice::Tablet; }
  static float ScreenAspect();  // the longer side over the shorter one
  static bool IsShortPhone();   // less than 720 units high where it is 375 wide
  static bool IsLandscape();
  static int MinDimension();  // pixels

  // Pixels from the bottom left: below the status bar, and clear of the strip that the system's gestures
  // take.
  static base::Rect SafeArea();
  // The same in the units of something that covers the whole screen.
  static base::Rect ScaledSafeArea(base::Vec2 fullScreen);
};

}  // namespace core
