// Shows a banner advertisement at the bottom of a level's window, in the space that the window reserves for
// it. The window must call Show() and Hide().
//
//   _grid->SetBannerHeight(_banner.ReserveSpace(node(), BottomBanner::HeightOnPhones));
#pragma once

#include <string_view>

#include "platform/ads/ads_manager.h"

namespace engine {
class Node;
}

namespace platform {

class BottomBanner {
 public:
  static constexpr float HeightOnPhones = 59;  // canvas units

  // `ads` must outlive this object, and so must the characters of `placement`. Use one of AdsPlacements.
  BottomBanner(AdsManager& ads, std::string_view placement) : _ads(ads), _placement(placement) {}

  // Limits the banner's height to `reservedHeight`, in canvas units. Returns the height that the window must
  // keep free: `reservedHeight`, or 0 if there are no banners. The node `window` must fill its canvas.
  float ReserveSpace(const engine::Node& window, float reservedHeight);
  void Show();  // does nothing before ReserveSpace() has been called
  void Hide();

 private:
  AdsManager& _ads;
  std::string_view _placement;
  bool _hasSpace = false;
  bool _isShowing = false;
};

}  // namespace platform
