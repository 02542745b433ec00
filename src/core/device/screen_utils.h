// Determines the device type, and the part of the screen that layouts can use.
#pragma once

#include "base/geometry.h"

namespace core {

// Bit flags, so that several types can be combined.
enum class TypeOfMobileDevice { Phone = 1, Phone5 = 2, PhoneX = 4, Tablet = 8, All = 15 };

// Determines the device type from the aspect ratio and the diagonal. If the density is unknown (0), the
// device counts as a tablet.
TypeOfMobileDevice GetDeviceType(int width, int height, float dotsPerInch);

// Returns the factor by which a canvas of size `reference` must be scaled to fit on the screen completely.
// Both sizes must be in portrait orientation.
float GetScaleForExpandMode(base::Vec2 screen, base::Vec2 reference);

// Information about the device on which the game is running.
struct ScreenUtils {
  static constexpr base::Vec2 PhoneReferenceResolution{375, 667};
  static constexpr base::Vec2 TabletReferenceResolution{834, 1194};

  static TypeOfMobileDevice DeviceType();
  static bool IsTablet() { return DeviceType() == TypeOfMobileDevice::Tablet; }
  static float ScreenAspect();  // the longer side divided by the shorter one
  static bool IsShortPhone();   // less than 720 units high if scaled to a width of 375
  static bool IsLandscape();
  static int MinDimension();  // in pixels

  // Returns the part of the screen that layouts can use, in pixels with the origin at the bottom left. It
  // excludes the status bar and the area for gestures at the bottom.
  static base::Rect SafeArea();
  // Converts SafeArea() to the units of a canvas that covers the whole screen and has the size `fullScreen`.
  static base::Rect ScaledSafeArea(base::Vec2 fullScreen);
};

}  // namespace core
