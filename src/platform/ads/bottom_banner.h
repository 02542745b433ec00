// The banner advertisement at the lower edge of a window that is played in. It is never higher than the room
// that the window keeps for it, and shown while the window takes input.
//
//   _grid->SetBannerHeight(_banner.Place(node(), BottomBanner::RoomOnPhones));
#pragma once

#include <string_view>

#include "platform/ads/ads_manager.h"

namespace platform {

class BottomBanner {
 public:
  static constexpr float RoomOnPhones = 59;  // canvas units

  // The manager outlives it, and the placement is one of AdsPlacements.
  BottomBanner(AdsManager& ads, std::string_view placement) : _ads(ads), _placement(placement) {}

  // Answers how much of the room it takes: none where there are no banners. `window` fills its canvas.
  float Place(const engine::Node& window, float room);
  void Show();  // nothing before it has a place
  void Hide();

 private:
  AdsManager& _ads;
  std::string_view _placement;
  bool _isPlaced = false;
  bool _isShowing = false;
};

}  // namespace platform
