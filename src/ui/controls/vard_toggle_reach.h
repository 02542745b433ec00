// Lets a tap beside a switch, on its row, turn it. Unlike the switch it waits for the finger to lift, for
// that finger may have come to scroll the list.
#pragma once

#include "ui/controls/vard_toggle.h"

namespace ui {

class VardToggleReach final : public engine::Component, public engine::IPointerClick {
 public:
  void Describe(engine::Fields& fields) override { fields("toggle", _toggle); }
  void OnPointerClick(engine::Pointer& pointer) override { _toggle->OnPointerDown(pointer); }

 private:
  base::Ref<VardToggle> _toggle;
};

}  // namespace ui
