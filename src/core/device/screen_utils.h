// Determines the type of the device, and the part of the screen that layouts can use.
#pragma once

#include "base/geometry.h"

namespace core {

// The values are bits, so that a setting can contain several types.
enum class TypeOfMobileDevice { Phone = 1, Phone5 = 2, PhoneX = 4, Tablet = 8, All = 15 };

// Uses the ratio of the longer side to the shorter one, and the diagonal in inches. A screen without a
// density counts as a tablet.
TypeOfMobileDevice GetDeviceType(int width, int height, float dotsPerInch);

// Returns the factor by which a canvas of the size `reference` is enlarged so that all of it fits on the
// screen.
float GetScaleForExpandMode(base::Vec2 screen, base::Vec2 reference);

// Information about the device on which the game is running.
struct ScreenUtils {
  static constexpr base::Vec2 PhoneReferenceResolution{375, 667};
  static constexpr base::Vec2 TabletReferenceResolution{834, 1194};

  static TypeOfMobileDevice DeviceType();
  static bool IsTablet() { return DeviceType() == TypeOfMobileDevice::Tablet; }
  static float ScreenAspect();  // the longer side over the shorter one
  static bool IsShortPhone();   // less than 720 units high if it is 375 units wide
  static bool IsLandscape();
  static int MinDimension();  // in pixels

  // In pixels, with the origin at the bottom left. The area excludes the status bar, and the strip at the
  // bottom that the system uses for gestures.
  static base::Rect SafeArea();
  // Returns the safe area in the units of an object of the size `fullScreen` that covers the whole screen.
  static base::Rect ScaledSafeArea(base::Vec2 fullScreen);
};

}  // namespace core
