// Where the advertisement at the lower edge stands, as AdsManager::SetBannerNormalizedRect takes it.
#pragma once

#include "core/device/screen_utils.h"
#include "engine/device/device.h"

namespace platform {

inline base::Rect BottomBannerRect(const engine::Device& device) {
  constexpr float Ratio = 5.0f / 32;  // height over width
  const auto height = static_cast<float>(device.Height());
  const float share = static_cast<float>(device.Width()) * Ratio / height;
  return {0, 1 - share - core::ScreenUtils::SafeArea().y / height, 1, share};
}

}  // namespace platform
