// Fades in a widget while its content slides up into place.
#pragma once

#include <optional>

#include "engine/motion/tween.h"
#include "game/flow/hooks/widget_controller.h"

namespace menu {

struct RevealTimes {
  float Fade = 0.3f;
  float Rise = 0.3f;
  std::optional<base::Curve> Ease;
};

// Returns the animation. The widget becomes transparent immediately, even if the animation starts later.
engine::Sequence RevealWidget(game::AbstractWidgetController& widget, const RevealTimes& times);

}  // namespace menu
