// The base class of all banners on the strip in the main menu. The strip sets their sizes and positions.
#pragma once

#include <cstdint>

#include "engine/scene/component.h"
#include "engine/scene/node.h"

namespace menu {

struct BannerData {
  std::uint32_t FocusPriority = 0;  // the strip first scrolls to the banner with the lowest value
  std::uint32_t Order = 0;          // the banner with the highest value comes first
};

// The priorities of all banners. They are listed in the order of the strip.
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
  // When the banner's event starts, in Unix seconds. If several banners have the same `Order`, the latest
  // start comes first.
  std::uint32_t StartDate = 0;
  // The banner's position on the strip. The strip updates it when a banner is added, but not when one is
  // removed.
  std::uint32_t Index = 0;
};

}  // namespace menu
