// Lets the player flip a switch by tapping anywhere in its row, or by swiping across it. Waits until the
// finger is lifted, because the player may only want to scroll the list.
#pragma once

#include "ui/controls/vard_toggle.h"

namespace ui {

class VardToggleReach final : public engine::Component,
                              public engine::IPointerUp,
                              public engine::IPointerClick {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: toggle, target (where a swipe must begin)
  void OnPointerUp(engine::Pointer& finger) override;
  void OnPointerClick(engine::Pointer& finger) override { _toggle->OnPointerDown(finger); }

 private:
  engine::Routine FollowDrag(engine::Pointer& finger);
  bool ShouldFlip(bool beganOnSwitch, base::Vec2 finalOffset, base::Vec2 largestOffset) const;

  base::Ref<VardToggle> _toggle;
  base::Ref<engine::Node> _target;
};

}  // namespace ui
