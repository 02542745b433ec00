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
  fields("peek", Peek);
}

int StripGeometry::GetTargetScreenBannerCount() const {
  if (!Settings.DynamicReferencedBannersCount) return Settings.ReferencedBannersCount;
  const float room = Width + Settings.Spacing - 2 * static_cast<float>(Settings.PaddingHorizontal);
  const float each = std::max(Settings.BannerPreferredWidthHorizontal + Settings.Spacing, 1.0f);
  return std::clamp(static_cast<int>(room / each), 0, std::max(Settings.MaxReferencedBannersCount, 0));
}

float StripGeometry::FullBannerWidth() const {
  const float half = (Width - 2 * static_cast<float>(Settings.PaddingHorizontal) - Settings.Spacing) / 2;
  return std::min(Settings.BannerPreferredWidthHorizontal, half);
}

base::Vec2 StripGeometry::GetBannerSize() const {
  return {std::max(FullBannerWidth() - (IsScrollActive() ? Settings.Peek : 0), 0.0f), Settings.BannerHeight};
}

float StripGeometry::WidthOf(int banners, float each) const {
  return each * static_cast<float>(banners) + Settings.Spacing * static_cast<float>(banners - 1);
}

float StripGeometry::Padding() const {
  const float centred = (Width - WidthOf(GetTargetScreenBannerCount(), FullBannerWidth())) / 2;
  return std::trunc(std::max(static_cast<float>(Settings.PaddingHorizontal), centred));
}

float StripGeometry::ContentWidth() const {
  return IsScrollActive() ? WidthOf(Count, GetBannerSize().x) + 2 * Padding() : Width;
}

float StripGeometry::StartOf(int banner) const {
  const float each = GetBannerSize().x;
  return (ContentWidth() - WidthOf(Count, each)) / 2 + (each + Settings.Spacing) * static_cast<float>(banner);
}

int StripGeometry::Clamp(int position) const {
  const int first = std::max(GetTargetScreenBannerCount() - 1, 0);
  return position < first ? first : std::min(position, std::max(Count - 1, first));
}

// The visible banners are centred on the screen, except at both ends of the strip.
float StripGeometry::OffsetOf(int position) const {
  const float most = std::max(ContentWidth() - Width, 0.0f);
  if (position >= Count - 1) return most;
  const float each = GetBannerSize().x;
  const float beside = (Width - WidthOf(GetTargetScreenBannerCount(), each)) / 2;
  return std::clamp(StartOf(position) + each + beside - Width, 0.0f, most);
}

int StripGeometry::NearestPosition(float offset) const {
  int nearest = Clamp(0);
  for (int position = nearest + 1; position < Count; ++position)
    if (std::abs(OffsetOf(position) - offset) < std::abs(OffsetOf(nearest) - offset)) nearest = position;
  return nearest;
}

}  // namespace menu
