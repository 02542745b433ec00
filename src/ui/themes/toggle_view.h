// A theme to choose, in its own colours: a small board, or the check mark once it is chosen.
#pragma once

#include "engine/controls/button.h"
#include "engine/scene/layout.h"
#include "ui/themes/palette.h"

namespace ui {

class ToggleView final : public engine::Toggle {
 public:
  void Describe(engine::Fields& fields) override;  // ground, board, cell (a template), checkmark
  void ShowPalette(const Palette& palette);

 protected:
  void OnValueShown(bool isOn, bool atOnce) override;

 private:
  base::Ref<engine::Graphic> _ground;
  base::Ref<engine::Node> _board;
  base::Ref<engine::Node> _checkmark;
  engine::Template _cell;  // a line around and, below it, the cell itself
};

}  // namespace ui
