// Sets the colours of the win screen, which depend on the game type and the theme.
#pragma once

#include "engine/draw/gradient.h"
#include "engine/draw/image.h"
#include "menu/win/win_features.h"
#include "ui/controls/vard_button.h"
#include "ui/effects/gradient_effects.h"

namespace menu {

struct WinScreenThemeSettings {
  bool IsBestScore = false;  // whether the score replaces the title
  bool BestScoreHasPreview = false;
};

struct WinScreenHelper {
  struct Colours {  // of the background
    base::Colour Top, Middle, Bottom, BehindButtons;
  };
  static Colours GetDefaultColors(bool dark);
  static Colours GetBestScoreNoPreviewColors(bool dark);
};

class WinScreenThemeView final : public engine::Component {
 public:
  // Fields: upper (list), lower (list), topOverlay, bottomOverlay, nextButton, nextText, shadow, water,
  // titleShade (list), landscape (list)
  void Describe(engine::Fields& fields) override;
  void SetupScreenMode(base::GameType gameType, const WinScreenThemeSettings& settings);

 private:
  void SetBackgroundColours(const WinScreenHelper::Colours& colours);
  void SetNextButton(base::Colour colour, std::optional<base::Colour> textColour);
  void SetShadowColour(base::Colour colour);
  // Draws the landscape in shades of `colour`, or in its own colours if that is std::nullopt.
  void SetLandscapeColour(std::optional<base::Colour> colour);

  // Each list contains the background and its copy, which covers the widgets behind the title.
  std::vector<base::Ref<ui::VardGradientMeshEffect>> _bgTop;
  std::vector<base::Ref<ui::VardGradientMeshEffect>> _bgBottom;
  base::Ref<engine::Image> _topGradient;
  base::Ref<engine::Image> _bottomGradient;
  base::Ref<ui::VardButton> _nextButton;
  base::Ref<engine::Graphic> _nextText;
  base::Ref<engine::Node> _shadow;
  base::Ref<engine::Gradient> _water;
  std::vector<base::Ref<engine::Image>> _titleShades;  // darken the bright sky behind a best score
  std::vector<base::Ref<engine::Node>> _landscape;     // contain the pictures of the hills and the bank
};

}  // namespace menu
