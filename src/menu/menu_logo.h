// The sizes of the game's mark and name in the menu: they shrink for banners.
#pragma once

#include "ui/device/device_specific.h"

namespace menu {

class MenuLogo final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // mark, nameRoom, name, roomy, crowded (their sizes then)
  void OnCreate() override { SetCrowded(false); }
  void SetCrowded(bool isCrowded);

 private:
  struct Sizes {
    ui::DeviceSpecificFloat Mark;
    ui::DeviceSpecificFloat Name;           // of the font
    void Describe(engine::Fields& fields);  // mark, name
  };

  base::Ref<engine::LayoutElement> _mark;
  base::Ref<engine::LayoutElement> _nameRoom;
  base::Ref<engine::Node> _name;
  Sizes _roomy;
  Sizes _crowded;
};

}  // namespace menu
