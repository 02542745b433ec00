#include "platform/ads/bottom_banner.h"

#include <algorithm>

#include "core/device/screen_utils.h"
#include "engine/engine.h"
#include "engine/scene/node.h"

namespace platform {

float BottomBanner::ReserveSpace(const engine::Node& window, float maxHeight) {
  constexpr float HeightToWidth = 5.0f / 32;  // height / width
  const engine::Device& device = window.engine().GetDevice();
  const auto height = static_cast<float>(device.Height());
  const float heightFraction =
      std::min(static_cast<float>(device.Width()) * HeightToWidth / height, maxHeight / window.Size().y);
  _ads.SetBannerNormalizedRect(
      {0, 1 - heightFraction - core::ScreenUtils::SafeArea().y / height, 1, heightFraction});
  _hasSpace = true;
  return _ads.GetBannerHeight() > 0 ? maxHeight : 0;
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
