// The button for a new level in the main menu. It looks less important if there is also a saved level to
// continue.
#pragma once

#include "engine/draw/image.h"
#include "engine/text/text.h"
#include "ui/controls/vard_button.h"
#include "ui/device/device_specific.h"

namespace menu {

class StartButton final : public engine::Component {
 public:
  // Fields: text, shadow, alone and second (the look without and with a saved level)
  void Describe(engine::Fields& fields) override;
  void OnFieldsChanged() override { Apply(); }
  void OnCreate() override { Apply(); }

  void SetAlone(bool isAlone);
  base::Ref<ui::VardButton> Button() const { return node().Get<ui::VardButton>(); }

 private:
  struct Look {
    base::Colour Colour, PressedColour, TextColour;
    float ShadowBlur = 0;
    float ShadowDrop = 0;  // how much lower the shadow is than the button
    ui::DeviceSpecificFloat Height;
    // Fields: colour, pressedColour, textColour, shadowBlur, shadowDrop, height
    void Describe(engine::Fields& fields);
  };
  void Apply();

  base::Ref<engine::Text> _text;
  base::Ref<engine::Image> _shadow;
  Look _alone;
  Look _second;
  bool _isAlone = true;
};

}  // namespace menu
