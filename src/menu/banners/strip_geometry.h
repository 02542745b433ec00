// Calculates the sizes and positions of banners from the width of the screen and the number of banners. A
// position on the strip is the index of the last banner that is completely visible.
#pragma once

#include "base/geometry.h"

namespace engine {
class Fields;
}

namespace menu {

struct BannerScrollSettings {
  int PaddingHorizontal = 0;  // minimum margin at both ends
  float Spacing = 0;
  // If true, the number of visible banners is as high as the width allows, up to the maximum.
  bool DynamicReferencedBannersCount = false;
  int ReferencedBannersCount = 2;
  int MaxReferencedBannersCount = 2;
  float BannerPreferredWidthHorizontal = 0;
  float BannerHeight = 0;
  // If not all banners fit on the screen, each one is narrower by this value. Part of the next banner is then
  // visible, which invites the player to swipe.
  float Peek = 0;
  // Fields: padding, spacing, dynamic, count, maxCount, width, height, peek
  void Describe(engine::Fields& fields);
  friend bool operator==(const BannerScrollSettings&, const BannerScrollSettings&) = default;
};

struct StripGeometry {
  BannerScrollSettings Settings;
  float Width = 0;  // width of the screen
  int Count = 0;    // number of banners

  int GetTargetScreenBannerCount() const;
  bool IsScrollActive() const { return GetTargetScreenBannerCount() < Count; }
  base::Vec2 GetBannerSize() const;
  float Padding() const;
  float ContentWidth() const;
  // Measured from the left edge of the content. If all banners fit on the screen, they are centred.
  float StartOf(int banner) const;

  int Clamp(int position) const;
  float OffsetOf(int position) const;  // scroll offset for this position
  int NearestPosition(float offset) const;
  friend bool operator==(const StripGeometry&, const StripGeometry&) = default;

 private:
  float FullBannerWidth() const;
  float WidthOf(int banners, float each) const;
};

}  // namespace menu
