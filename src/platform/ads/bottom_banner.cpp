#include "platform/ads/bottom_banner.h"

#include <algorithm>

#include "core/device/screen_utils.h"
#include "engine/engine.h"
#include "engine/scene/node.h"

namespace platform {

float BottomBanner::ReserveSpace(const engine::Node& window, float reservedHeight) {
  constexpr float HeightToWidth = 5.0f / 32;  // height / width
  const engine::Device& device = window.engine().GetDevice();
  const auto screenHeight = static_cast<float>(device.Height());
  const float usualHeight = static_cast<float>(device.Width()) * HeightToWidth;
  const float heightFraction = std::min(usualHeight / screenHeight, reservedHeight / window.Size().y);
  const float bottomMarginFraction = core::ScreenUtils::SafeArea().y / screenHeight;
  _ads.SetBannerNormalizedRect(
      {.x = 0, .y = 1 - heightFraction - bottomMarginFraction, .width = 1, .height = heightFraction});
  _hasSpace = true;
  const bool hasBanners = _ads.GetBannerHeight() > 0;
  return hasBanners ? reservedHeight : 0;
}

void BottomBanner::Show() {
  if (!_hasSpace || _isShowing) return;
  _isShowing = true;
  _ads.ShowBanner(VardBannerPosition::bottom, _placement);
}

void BottomBanner::Hide() {
  _isShowing = false;
  _ads.HideBanner();
}

}  // namespace platform
