// How large banners are and where they stand, for a screen of some width and a number of banners. A position
// names the last banner that is wholly in view.
#pragma once

#include "base/geometry.h"

namespace engine {
class Fields;
}

namespace menu {

struct BannerScrollSettings {
  int PaddingHorizontal = 0;  // at least, at both ends
  float Spacing = 0;
  bool DynamicReferencedBannersCount = false;  // as many on a screen as fit, up to the maximum
  int ReferencedBannersCount = 2;
  int MaxReferencedBannersCount = 2;
  float BannerPreferredWidthHorizontal = 0;
  float BannerHeight = 0;
  // While there are more than fit, each is narrower by this: the next looks in and invites a swipe.
  float Peek = 0;
  // padding, spacing, dynamic, count, maxCount, width, height, peek
  void Describe(engine::Fields& fields);
  friend bool operator==(const BannerScrollSettings&, const BannerScrollSettings&) = default;
};

struct StripGeometry {
  BannerScrollSettings Settings;
  float Width = 0;  // of the screen
  int Count = 0;    // of the banners

  int GetTargetScreenBannerCount() const;
  bool IsScrollActive() const { return GetTargetScreenBannerCount() < Count; }
  base::Vec2 GetBannerSize() const;
  float Padding() const;
  float ContentWidth() const;
  float StartOf(int banner) const;  // from the content's left edge; those that all fit stand in the middle

  int Clamp(int position) const;
  float OffsetOf(int position) const;  // how far the content is scrolled there
  int NearestPosition(float offset) const;
  friend bool operator==(const StripGeometry&, const StripGeometry&) = default;

 private:
  float FullBannerWidth() const;
  float WidthOf(int banners, float each) const;
};

}  // namespace menu
