// The base class for the banners in the main menu.
#pragma once

#include <cstdint>

#include "engine/scene/component.h"
#include "engine/scene/node.h"

namespace menu {

struct BannerData {
  // If the banners have changed since the menu was last open, it scrolls to the one with the lowest value.
  std::uint32_t FocusPriority = 0;
  std::uint32_t Order = 0;  // the banner with the highest value comes first
};

// The priorities of all banners, in the order in which they appear on the strip.
struct BannerPriority {
  static constexpr BannerData DailyChallenge{40, 5};
  static constexpr BannerData Tournaments{20, 4};
  // The banner of the newest event has focus priority 10, and those of older events have 11, 12 and so on.
  static constexpr BannerData Events{10, 3};
  static constexpr BannerData LiveOps{30, 2};
  static constexpr BannerData MathPuzzle{50, 1};
};

class BannerBase : public engine::Component {
 public:
  virtual bool IsVisible() const { return node().IsSelfActive(); }
  virtual void InitHide() { node().SetActive(false); }
  virtual void ApplySize(base::Vec2 size) { node().SetSize(size); }

  BannerData Data;
  // When the banner's event starts, in Unix seconds. If `Order` is equal, the latest event comes first.
  std::uint32_t StartDate = 0;
  // The banner's position on the strip when a banner was last added. Removing a banner doesn't change it.
  std::uint32_t Index = 0;
};

}  // namespace menu
