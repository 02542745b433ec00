// The menu's button for a new game: the one main button of the screen, unless there is a game to continue.
#pragma once

#include "engine/draw/image.h"
#include "engine/text/text.h"
#include "ui/controls/vard_button.h"
#include "ui/device/device_specific.h"

namespace menu {

class StartButton final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // text, shadow, alone, second (how it looks then)
  void OnFieldsChanged() override { Apply(); }
  void OnCreate() override { Apply(); }

  void SetAlone(bool isAlone);
  base::Ref<ui::VardButton> Button() const { return node().Get<ui::VardButton>(); }

 private:
  struct Look {
    base::Colour Colour, PressedColour, TextColour;
    float ShadowBlur = 0;
    float ShadowDrop = 0;  // by how much the shadow lies lower
    ui::DeviceSpecificFloat Height;
    // colour, pressedColour, textColour, shadowBlur, shadowDrop, height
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
