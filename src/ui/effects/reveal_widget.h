// Fades in a widget while its content slides up into place.
#pragma once

#include <optional>

#include "engine/motion/tween.h"
#include "ui/views/widget_controller.h"

namespace ui {

struct RevealTimes {
  float Fade = 0.3f;
  float Rise = 0.3f;
  std::optional<base::Curve> Ease;
};

// Returns the animation. Its initial state is applied immediately, even if the animation starts later: the
// widget is transparent, and its content is slightly lower.
engine::Sequence RevealWidget(AbstractWidgetController& widget, const RevealTimes& times);

}  // namespace ui
