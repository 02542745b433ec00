// Determines the device type, and the part of the screen that layouts can use.
#pragma once

#include "base/geometry.h"

namespace core {

// The values are bits, so a setting can combine several types.
enum class TypeOfMobileDevice { Phone = 1, Phone5 = 2, PhoneX = 4, Tablet = 8, All = 15 };

// Uses the screen's aspect ratio and its diagonal in inches. A screen with unknown density (0) counts as a
// tablet.
TypeOfMobileDevice GetDeviceType(int width, int height, float dotsPerInch);

// Returns the factor that scales a canvas of size `reference` so that all of it fits on the screen.
float GetScaleForExpandMode(base::Vec2 screen, base::Vec2 reference);

// Information about the device on which the game is running.
struct ScreenUtils {
  static constexpr base::Vec2 PhoneReferenceResolution{375, 667};
  static constexpr base::Vec2 TabletReferenceResolution{834, 1194};

  static TypeOfMobileDevice DeviceType();
  static bool IsTablet() { return DeviceType() == TypeOfMobileDevice::Tablet; }
  static float ScreenAspect();  // the longer side divided by the shorter one
  static bool IsShortPhone();   // would be less than 720 units high at a width of 375
  static bool IsLandscape();
  static int MinDimension();  // in pixels

  // Returns the area in pixels, with the origin at the bottom left. It excludes the status bar, and the strip
  // at the bottom that the system uses for gestures.
  static base::Rect SafeArea();
  // Returns the safe area in the units of a canvas that has the size `fullScreen` and covers the whole
  // screen.
  static base::Rect ScaledSafeArea(base::Vec2 fullScreen);
};

}  // namespace core
