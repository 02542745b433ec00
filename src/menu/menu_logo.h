// The game's logo in the main menu: a picture and the game's name. It is smaller if the menu shows much
// else.
#pragma once

#include "ui/device/device_specific.h"

namespace menu {

class MenuLogo final : public ui::DeviceSpecificComponent {
 public:
  // Fields:
  //   mark: the picture
  //   name, nameRoom: the game's name, and the space that is reserved for it
  //   roomy, crowded, full: the sizes for a menu without banners, with banners, and with banners and a saved
  //   level
  void Describe(engine::Fields& fields) override;
  void Resize(bool hasBanners, bool hasSavedLevel);

 protected:
  void OnAwake() override { ApplySizes(); }
  void OnOrientationChanged(ui::VardScreenOrientation) override { ApplySizes(); }

 private:
  struct LogoSizes {
    ui::DeviceSpecificFloat Mark;
    ui::DeviceSpecificFloat Name;           // the font size
    void Describe(engine::Fields& fields);  // fields: mark, name
  };

  void ApplySizes();

  base::Ref<engine::LayoutElement> _mark;
  base::Ref<engine::LayoutElement> _nameSpace;
  base::Ref<engine::Node> _name;
  LogoSizes _roomySizes;
  LogoSizes _crowdedSizes;
  LogoSizes _fullSizes;
  const LogoSizes* _sizes = &_roomySizes;
};

}  // namespace menu
