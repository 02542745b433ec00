// The colours of the win screen: its ground, what scrolls away under, its main button and the board's shadow,
// by the kind of game and the theme.
#pragma once

#include <array>
#include <vector>

#include "engine/draw/gradient.h"
#include "engine/draw/image.h"
#include "menu/win/win_features.h"
#include "ui/controls/vard_button.h"

namespace menu {

struct WinScreenThemeSettings {
  bool IsBestScore = false;  // the score stands in place of the title
  bool BestScoreHasPreview = false;
};

struct WinScreenHelper {
  // The ground from top to middle, from there to the third, and what covers its lower end.
  using Colours = std::array<base::Colour, 4>;
  static Colours GetDefaultColors(bool dark);
  static Colours GetBestScoreNoPreviewColors(bool dark);
};

class WinScreenThemeView final : public engine::Component {
 public:
  // upper, lower, topOverlay, topGround, bottomOverlay, bottomGround, floor, nextButton, nextText, shadow
  void Describe(engine::Fields& fields) override;
  void SetupScreenMode(base::GameType gameType, const WinScreenThemeSettings& settings);

 private:
  void Apply(WinScreenHelper::Colours colours);
  void SetNextButton(base::Colour colour, std::optional<base::Colour> text);

  base::Ref<engine::Gradient> _bgTop;
  base::Ref<engine::Gradient> _bgBottom;
  base::Ref<engine::Image> _topGradient;
  base::Ref<engine::Image> _topGround;  // goes on above it
  base::Ref<engine::Image> _bottomGradient;
  base::Ref<engine::Image> _bottomGround;  // goes on below it, behind the buttons
  base::Ref<engine::Image> _floor;         // goes on below the lower ground
  base::Ref<ui::VardButton> _nextButton;
  base::Ref<engine::Graphic> _nextText;
  base::Ref<engine::Node> _shadow;
};

}  // namespace menu
