// Lets the player tap anywhere in a row to change the switch in it. It covers the switch and also handles
// swipes over it. Unlike the switch, it waits until the finger is lifted, because the player may want to
// scroll the list.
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

  base::Ref<VardToggle> _toggle;
  base::Ref<engine::Node> _target;
};

}  // namespace ui
