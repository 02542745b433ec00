/*
 * Classifies the device and computes the usable part of the screen from the current engine's
 * device. DeviceType and SafeArea first look for a ScreenDetectors instance and use its function
 * if it is set, otherwise the general rules apply. Nothing is cached, so each call reflects the
 * current size and detectors.
 */
#include "core/device/screen_utils.h"

#include "core/device/screen_detectors.h"
#include "core/services/project_context.h"
#include "engine/device/device.h"
#include "engine/engine.h"

namespace core {

namespace {
constexpr float SafePointsBottom = 16;

float GetAspect(float width, float height) {
  return std::max(width, height) / std::min(width, height);
}
const engine::Device& CurrentDevice() {
  return engine::Engine::Current().GetDevice();
}
}  // namespace

TypeOfMobileDevice GetDeviceType(int width, int height, float dotsPerInch) {
  const auto widthPixels = static_cast<float>(width);
  const auto heightPixels = static_cast<float>(height);
  constexpr float WidestPhoneAspect = 1.5f, SmallestTabletInches = 7.8f;
  const float aspect = GetAspect(widthPixels, heightPixels);
  const float diagonalInches =
      std::sqrt(widthPixels * widthPixels + heightPixels * heightPixels) / dotsPerInch;
  // Either condition is enough. A screen of 1200 x 1920 pixels at 280 dots per inch has an aspect
  // of 1.6, but its diagonal of about 8.1 inches makes it a tablet. A density of 0 makes the
  // diagonal infinite.
  const bool isTablet = aspect <= WidestPhoneAspect || diagonalInches >= SmallestTabletInches;
  return isTablet ? TypeOfMobileDevice::Tablet : GetPhoneType(aspect);
}

float GetScaleForExpandMode(base::Vec2 screen, base::Vec2 reference) {
  // The tighter dimension decides. For a reference of 375 x 667 and a screen of 750 x 1000, the
  // height gives about 1.5. The width would give 2, and the canvas would be 1334 pixels high.
  const bool isLessTall = GetAspect(screen.x, screen.y) < GetAspect(reference.x, reference.y);
  return isLessTall ? screen.y / reference.y : screen.x / reference.x;
}

TypeOfMobileDevice ScreenUtils::DeviceType() {
  const auto* detectors = ProjectContext::GetInstance<ScreenDetectors>();
  // A detector must not call DeviceType() or IsTablet() itself, because that would lead back here
  // endlessly.
  if (detectors && detectors->DeviceTypeDetector) return detectors->DeviceTypeDetector(ScreenAspect());
  const engine::Device& device = CurrentDevice();
  return GetDeviceType(device.Width(), device.Height(), device.Density());
}

float ScreenUtils::ScreenAspect() {
  const engine::Device& device = CurrentDevice();
  return GetAspect(static_cast<float>(device.Width()), static_cast<float>(device.Height()));
}

bool ScreenUtils::IsShortPhone() {
  // The limit is 720 / 375 = 1.92. A phone with 750 x 1334 pixels has about 1.78 and is short.
  return !IsTablet() && ScreenAspect() < 720 / PhoneReferenceResolution.x;
}

bool ScreenUtils::IsLandscape() {
  return CurrentDevice().Width() > CurrentDevice().Height();
}
int ScreenUtils::MinDimension() {
  return std::min(CurrentDevice().Width(), CurrentDevice().Height());
}

base::Rect ScreenUtils::SafeArea() {
  const auto* detectors = ProjectContext::GetInstance<ScreenDetectors>();
  // The same applies here: a detector may use SafeAreaAbove(), but not SafeArea().
  return detectors && detectors->SafeAreaDetector ? detectors->SafeAreaDetector()
                                                  : SafeAreaAbove(SafePointsBottom);
}

base::Rect ScreenUtils::ScaledSafeArea(base::Vec2 fullScreen) {
  const engine::Device& device = CurrentDevice();
  const base::Rect area = SafeArea();
  // Each axis has its own factor, so the result also fits a canvas whose proportions differ from
  // the screen's.
  const float scaleX = fullScreen.x / static_cast<float>(device.Width());
  const float scaleY = fullScreen.y / static_cast<float>(device.Height());
  return {area.x * scaleX, area.y * scaleY, area.width * scaleX, area.height * scaleY};
}

}  // namespace core
