// Sets the colours of the win screen, which depend on the game type and the theme.
#pragma once

#include <array>
#include <vector>

#include "engine/draw/gradient.h"
#include "engine/draw/image.h"
#include "menu/win/win_features.h"
#include "ui/controls/vard_button.h"

namespace menu {

struct WinScreenThemeSettings {
  bool IsBestScore = false;  // whether the score replaces the title
  bool BestScoreHasPreview = false;
};

struct WinScreenHelper {
  // The background colours at the top, in the middle and at the bottom, and the colour behind the buttons.
  using Colours = std::array<base::Colour, 4>;
  static Colours GetDefaultColors(bool dark);
  static Colours GetBestScoreNoPreviewColors(bool dark);
};

class WinScreenThemeView final : public engine::Component {
 public:
  // Fields: upper, lower, topOverlay, topGround, bottomOverlay, bottomGround, floor, nextButton, nextText,
  // shadow
  void Describe(engine::Fields& fields) override;
  void SetupScreenMode(base::GameType gameType, const WinScreenThemeSettings& settings);

 private:
  void SetBackgroundColours(WinScreenHelper::Colours colours);
  void SetNextButton(base::Colour colour, std::optional<base::Colour> textColour);
  void SetShadowColour(base::Colour colour);

  base::Ref<engine::Gradient> _bgTop;
  base::Ref<engine::Gradient> _bgBottom;
  base::Ref<engine::Image> _topGradient;
  base::Ref<engine::Image> _fillAboveGradient;  // continues above the gradient
  base::Ref<engine::Image> _bottomGradient;
  base::Ref<engine::Image> _fillBelowGradient;    // continues below the gradient, behind the buttons
  base::Ref<engine::Image> _fillBelowBackground;  // continues below the lower background
  base::Ref<ui::VardButton> _nextButton;
  base::Ref<engine::Graphic> _nextText;
  base::Ref<engine::Node> _shadow;
};

}  // namespace menu
