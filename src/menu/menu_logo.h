// The game's logo in the main menu: a picture and the game's name. It is smaller if the menu has banners.
#pragma once

#include "ui/device/device_specific.h"

namespace menu {

class MenuLogo final : public ui::DeviceSpecificComponent {
 public:
  // Fields:
  //   mark: the picture
  //   name, nameRoom: the game's name, and the space that is reserved for it
  //   roomy, crowded: the sizes for a menu without banners, and for one with banners
  void Describe(engine::Fields& fields) override;
  void SetHasBanners(bool hasBanners);

 protected:
  void OnAwake() override { SetHasBanners(false); }
  void OnOrientationChanged(ui::VardScreenOrientation) override { SetHasBanners(_hasBanners); }

 private:
  struct LogoSizes {
    ui::DeviceSpecificFloat Mark;
    ui::DeviceSpecificFloat Name;           // the font size
    void Describe(engine::Fields& fields);  // fields: mark, name
  };

  base::Ref<engine::LayoutElement> _mark;
  base::Ref<engine::LayoutElement> _nameSpace;
  base::Ref<engine::Node> _name;
  LogoSizes _sizesWithoutBanners;
  LogoSizes _sizesWithBanners;
  bool _hasBanners = false;
};

}  // namespace menu
