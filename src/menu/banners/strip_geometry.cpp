/*
 * Turns the screen width, the banner count and the settings into banner sizes, the content width
 * and scroll offsets. The number of banners that the screen holds at once decides the padding, the
 * valid positions and the offsets. Nothing is cached, so a result fits the fields as they are at
 * the call.
 */
#include "menu/banners/strip_geometry.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/fields.h"

namespace menu {

void BannerScrollSettings::Describe(engine::Fields& fields) {
  fields("padding", PaddingHorizontal);
  fields("spacing", Spacing);
  fields("dynamic", DynamicReferencedBannersCount);
  fields("count", ReferencedBannersCount);
  fields("maxCount", MaxReferencedBannersCount);
  fields("width", BannerPreferredWidthHorizontal);
  fields("height", BannerHeight);
  fields("scale", Scale);
}

int StripGeometry::GetTargetScreenBannerCount() const {
  if (!Settings.DynamicReferencedBannersCount) return Settings.ReferencedBannersCount;
  // n banners need only n - 1 gaps, so one extra spacing is added before dividing. With Width 420,
  // padding 16, spacing 10 and a preferred width of 180, 398 / 190 gives 2 banners.
  const float availableWidth = Width + Settings.Spacing - 2 * static_cast<float>(Settings.PaddingHorizontal);
  const float bannerWidth = std::max(Settings.BannerPreferredWidthHorizontal + Settings.Spacing, 1.0f);
  return std::clamp(static_cast<int>(availableWidth / bannerWidth), 0,
                    std::max(Settings.MaxReferencedBannersCount, 0));
}

base::Vec2 StripGeometry::GetBannerSize() const {
  const float halfWidth = (Width - 2 * static_cast<float>(Settings.PaddingHorizontal) - Settings.Spacing) / 2;
  return {std::max(std::min(Settings.BannerPreferredWidthHorizontal, halfWidth), 0.0f),
          Settings.BannerHeight};
}

float StripGeometry::GetTotalWidth(int bannerCount) const {
  return GetBannerSize().x * static_cast<float>(bannerCount) +
         Settings.Spacing * static_cast<float>(bannerCount - 1);
}

float StripGeometry::Padding() const {
  const float centredPadding = (Width - GetTotalWidth(GetTargetScreenBannerCount())) / 2;
  return std::trunc(std::max(static_cast<float>(Settings.PaddingHorizontal), centredPadding));
}

float StripGeometry::ContentWidth() const {
  return IsScrollActive() ? GetTotalWidth(Count) + 2 * Padding() : Width;
}

float StripGeometry::GetBannerStart(int bannerIndex) const {
  return (ContentWidth() - GetTotalWidth(Count)) / 2 +
         (GetBannerSize().x + Settings.Spacing) * static_cast<float>(bannerIndex);
}

int StripGeometry::ClampPosition(int position) const {
  // With 5 banners and 2 on the screen, positions run from 1 to 4. With fewer banners than the
  // screen holds, the result is the first position, which may lie beyond the last index.
  const int firstPosition = std::max(GetTargetScreenBannerCount() - 1, 0);
  return position < firstPosition ? firstPosition : std::min(position, std::max(Count - 1, firstPosition));
}

// The visible banners are centred on the screen, so that the edges of both neighbours show that the strip
// continues on either side. At its ends, the strip is aligned with its margin instead.
float StripGeometry::GetScrollOffset(int position) const {
  const float maxOffset = std::max(ContentWidth() - Width, 0.0f);
  if (position >= Count - 1) return maxOffset;
  const int visibleCount = GetTargetScreenBannerCount();
  const int firstVisible = std::max(position + 1 - visibleCount, 0);
  const float sideMargin = (Width - GetTotalWidth(visibleCount)) / 2;
  // With the sizes from the example in GetTargetScreenBannerCount and 5 banners, the margin is 25,
  // and positions 1 to 4 give the offsets 0, 190, 380 and 570.
  return std::clamp(GetBannerStart(firstVisible) - sideMargin, 0.0f, maxOffset);
}

int StripGeometry::FindNearestPosition(float offset) const {
  int nearest = ClampPosition(0);
  // The comparison is strict, so a tie keeps the lower position.
  for (int position = nearest + 1; position < Count; ++position)
    if (std::abs(GetScrollOffset(position) - offset) < std::abs(GetScrollOffset(nearest) - offset))
      nearest = position;
  return nearest;
}

}  // namespace menu
