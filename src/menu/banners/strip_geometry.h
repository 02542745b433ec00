// Calculates the layout of the banner strip in the main menu. `position` always means the scroll position,
// which is the index of the last banner that is completely visible.
#pragma once

#include "base/geometry.h"

namespace engine {
class Fields;
}

namespace menu {

struct BannerScrollSettings {
  int PaddingHorizontal = 0;  // the minimum margin at both ends
  float Spacing = 0;
  // If true, the strip shows as many banners as fit into the width, up to MaxReferencedBannersCount.
  bool DynamicReferencedBannersCount = false;
  int ReferencedBannersCount = 2;
  int MaxReferencedBannersCount = 2;
  float BannerPreferredWidthHorizontal = 0;
  float BannerHeight = 0;
  float Scale = 1;  // enlarges the whole strip. All other lengths are multiplied by it
  // Fields: padding, spacing, dynamic, count, maxCount, width, height, scale
  void Describe(engine::Fields& fields);
  friend bool operator==(const BannerScrollSettings&, const BannerScrollSettings&) = default;
};

struct StripGeometry {
  BannerScrollSettings Settings;
  float Width = 0;  // the width of the screen, divided by Settings.Scale
  int Count = 0;    // the number of banners

  int GetTargetScreenBannerCount() const;
  bool IsScrollActive() const { return GetTargetScreenBannerCount() < Count; }
  base::Vec2 GetBannerSize() const;
  float Padding() const;
  float ContentWidth() const;
  // Returns the banner's distance from the left edge of the content.
  float GetBannerStart(int bannerIndex) const;

  int ClampPosition(int position) const;
  float GetScrollOffset(int position) const;
  int FindNearestPosition(float offset) const;
  friend bool operator==(const StripGeometry&, const StripGeometry&) = default;

 private:
  float GetTotalWidth(int bannerCount) const;
};

}  // namespace menu
