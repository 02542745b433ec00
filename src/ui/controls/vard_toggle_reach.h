// Lets a finger turn a switch anywhere on its row. Unlike the switch it waits for the finger to lift, for
// that finger may have come to scroll the list. So it lies above the switch, and takes a push of its knob,
// too.
#pragma once

#include "ui/controls/vard_toggle.h"

namespace ui {

class VardToggleReach final : public engine::Component,
                              public engine::IPointerUp,
                              public engine::IPointerClick {
 public:
  void Describe(engine::Fields& fields) override;  // toggle, target (where a push begins)
  void OnPointerUp(engine::Pointer& finger) override;
  void OnPointerClick(engine::Pointer& finger) override { _toggle->OnPointerDown(finger); }

 private:
  engine::Routine FollowDrag(engine::Pointer& finger);

  base::Ref<VardToggle> _toggle;
  base::Ref<engine::Node> _target;
};

}  // namespace ui
