// A banner on the strip in the main menu. The strip sets its size and position.
#pragma once

#include <cstdint>

#include "engine/scene/component.h"
#include "engine/scene/node.h"

namespace menu {

struct BannerData {
  std::uint32_t FocusPriority = 0;  // the strip first scrolls to the banner with the lowest value
  std::uint32_t Order = 0;          // the banner with the highest value comes first
};

// The priorities of all banners, in their order on the strip.
struct BannerPriority {
  static constexpr BannerData DailyChallenge{40, 5};
  static constexpr BannerData Tournaments{20, 4};
  // For the newest event. Older ones have the focus priorities 11, 12 and so on.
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
  std::uint32_t StartDate = 0;  // Unix seconds; if `Order` is equal, the latest start comes first
  // The position on the strip when a banner was last added. Set by the strip.
  std::uint32_t Index = 0;
};

}  // namespace menu
