// The backgrounds of the banner and the postcard screen: a gradient in two of the event's colours, or a plain
// background.
#pragma once

#include <optional>
#include <string>

#include "engine/draw/gradient.h"
#include "ui/themes/themed_components.h"

namespace seasons {

class LiveOpsThemedGradientBase : public ui::ThemedComponent {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: keyTop, keyBottom

 protected:
  struct Colours {
    base::Colour top;
    base::Colour bottom;
  };
  // Returns std::nullopt if either colour is missing.
  std::optional<Colours> GetColors(const ui::ThemeManager& themes) const;

 private:
  std::string _gradientKeyTop = "lo_in_gradient_top";
  std::string _gradientKeyBottom = "lo_in_gradient_bottom";
};

class LiveOpsBannerGradient final : public LiveOpsThemedGradientBase {
 public:
  // Fields: image, gradient, solidStateKey, solidColorKey; plus those of the base class
  void Describe(engine::Fields& fields) override;

 private:
  void OnApply(const ui::ThemeManager& themes) override;

  base::Ref<engine::Image> _image;
  base::Ref<engine::Gradient> _gradient;
  std::string _solidColorStateKey = "lo_in_banner_solid_color";
  std::string _solidColorKey = "lo_in_banner_solid_color";
};

// Two gradients, one above the other. The event's top colour is in the middle, where they meet, and the
// event's bottom colour is at both ends.
class LiveOpsPostcardGradient final : public LiveOpsThemedGradientBase {
 public:
  // Fields: solid, top, bottom, solidStateKey, solidSpriteKey; plus those of the base class
  void Describe(engine::Fields& fields) override;

 private:
  void OnApply(const ui::ThemeManager& themes) override;

  base::Ref<engine::Image> _solidBg;
  base::Ref<engine::Gradient> _gradientTop;
  base::Ref<engine::Gradient> _gradientBottom;
  std::string _solidStateKey = "lo_in_postcard_bg_solid";
  std::string _solidSpriteKey = "lo_postcard_bg";
};

}  // namespace seasons
