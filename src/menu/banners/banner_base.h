// A place on the strip of banners: a child of its content that the strip sizes and puts in order.
#pragma once

#include <cstdint>

#include "engine/scene/component.h"
#include "engine/scene/node.h"

namespace menu {

struct BannerData {
  std::uint32_t FocusPriority = 0;  // the strip turns to the smallest
  std::uint32_t Order = 0;          // the largest stands first
};

// All kinds of banner, in the order of the strip.
struct BannerPriority {
  static constexpr BannerData DailyChallenge{40, 5};
  static constexpr BannerData Tournaments{20, 4};
  static constexpr BannerData Events{10, 3};  // the newest; older ones have the focus 11, 12, …
  static constexpr BannerData LiveOps{30, 2};
  static constexpr BannerData MathPuzzle{50, 1};
};

class BannerBase : public engine::Component {
 public:
  virtual bool IsVisible() const { return node().IsSelfActive(); }
  virtual void InitHide() { node().SetActive(false); }
  virtual void ApplySize(base::Vec2 size) { node().SetSize(size); }

  BannerData Data;
  std::uint32_t StartDate = 0;  // Unix seconds; of equal orders the later stands first
  std::uint32_t Index = 0;      // its position when a banner was last added; written by the strip
};

}  // namespace menu
