// The scrolling list on the win screen, which contains the board and the widgets.
#pragma once

#include "engine/controls/scroll_view.h"

namespace menu {

class WinScreenScrollView final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override { fields("scroll", _scroll); }

  // Enables scrolling if the content doesn't fit on the screen. Returns white with the alpha value for the
  // overlay at the top of the list.
  base::Colour CalculateScrollGradientsAlpha();
  void SetScrollToStart();
  engine::ScrollView& Scroll() const { return *_scroll; }

 private:
  base::Ref<engine::ScrollView> _scroll;
};

}  // namespace menu
