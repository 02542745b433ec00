// Colours, timings and easing curves that are the same in all themes.
#pragma once

#include "base/colour.h"
#include "base/geometry.h"

namespace ui {

// Holds compile-time constants that are used without an instance and that no palette can override,
// so a theme change doesn't affect them.
struct DesignConstants {
  static constexpr base::Curve CurveFadeOut{0.64f, 0.04f, 0.35f, 1};

  // Currently unused:
  static constexpr base::Colour VardBlue = base::Colour::FromRgb(0x2E86ED);
  // A fixed colour, independent of ThemeState::Sepia, whose colours come from the palette file.
  static constexpr base::Colour Sepia = base::Colour::FromRgb(0xF4EAD9);
  static constexpr base::Colour VardRed = base::Colour::FromRgb(0xFF3B30);
  static constexpr base::Colour VardGray2 = base::Colour::FromRgb(0xADB6C2);
  static constexpr base::Colour VardGray3 = base::Colour::FromRgb(0xC3CBD5);
  static constexpr base::Colour VardDarkBlue = base::Colour::FromRgb(0x344861);

  // in seconds
  static constexpr float HeartDelayBetween = 0.1f;
  static constexpr float HeartDecreaseDelay = 0;
  // Losing and gaining a heart have separate constants, so one can be retimed without the other,
  // although their values are equal now.
  static constexpr float HeartDecreaseDuration = 0.3f;
  static constexpr float HeartIncreaseDelay = 0;
  static constexpr float HeartIncreaseDuration = 0.3f;
  static constexpr float HintCounterDelay = 0;
  static constexpr float HintCounterDuration = 0.2f;

  static constexpr base::Curve CurveLivesBar{0.23f, 1.25f, 0.54f, 1.5f};
  static constexpr base::Curve CurveHintCounter{0.55f, 0.05f, 0.67f, 0.19f};
  static constexpr base::Curve CurveSplashScreenIconStart{0.25f, 0.1f, 0.25f, 1};
  // Equal to CurveSplashScreenIconStart at present, but a change to one doesn't carry over to the
  // other.
  static constexpr base::Curve CurveSplashScreenIconFadeOut{0.25f, 0.1f, 0.25f, 1};
};

}  // namespace ui
