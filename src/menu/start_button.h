// The main menu's button for starting a new level. It is less prominent if the player can also continue a
// saved level.
#pragma once

#include "engine/draw/image.h"
#include "engine/text/text.h"
#include "ui/controls/vard_button.h"
#include "ui/device/device_specific.h"

namespace menu {

class StartButton final : public ui::DeviceSpecificComponent {
 public:
  // Fields: text, shadow
  //   alone   the style if there is no "Continue" button
  //   second  the style if there is a "Continue" button
  void Describe(engine::Fields& fields) override;
  void OnFieldsChanged() override { ApplyStyle(); }

  void SetProminent(bool isProminent);
  base::Ref<ui::VardButton> Button() const { return node().Get<ui::VardButton>(); }

 protected:
  void OnAwake() override { ApplyStyle(); }
  void OnOrientationChanged(ui::VardScreenOrientation) override { ApplyStyle(); }  // the height depends on it

 private:
  struct Style {
    base::Colour Colour, PressedColour, TextColour;
    float ShadowBlur = 0;
    float ShadowDrop = 0;  // how far the shadow lies below the button
    ui::DeviceSpecificFloat Height;
    // Fields: colour, pressedColour, textColour, shadowBlur, shadowDrop, height
    void Describe(engine::Fields& fields);
  };
  void ApplyStyle();

  base::Ref<engine::Text> _text;
  base::Ref<engine::Image> _shadow;
  Style _prominentStyle;
  Style _secondaryStyle;
  bool _isProminent = true;
};

}  // namespace menu
