// The list of the win screen: says how strongly its upper edge must be covered, and goes back to its top.
#pragma once

#include "engine/controls/scroll_view.h"

namespace menu {

class WinScreenScrollView final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override { fields("scroll", _scroll); }

  // White, with the strength as alpha. What fits can't be scrolled.
  base::Colour CalculateScrollGradientsAlpha() const;
  void SetScrollToStart();
  engine::ScrollView& Scroll() const { return *_scroll; }

 private:
  base::Ref<engine::ScrollView> _scroll;
};

}  // namespace menu
