// Marks a node whose area a banner should cover. Currently unused.
#pragma once

#include "engine/scene/component.h"
#include "platform/ads/ads_manager.h"

namespace platform {

// Returns the node's rectangle in fractions of the screen size, measured from the upper left corner. If the
// left edge is in the right half of the screen, `x` is set to 0. If the node is narrower than half the
// screen, the width is set to 1.
base::Rect GetNativeAdPos(const engine::Node& node);

class BannerRectHandler final : public engine::Component {
 public:
  void Apply(AdsManager& ads) const { ads.SetBannerNormalizedRect(GetNativeAdPos(node())); }
};

}  // namespace platform
