// A widget appears: it fades in while its content rises to its place.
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

// The widget is transparent and lowered from this call on.
engine::Sequence RevealWidget(AbstractWidgetController& widget, const RevealTimes& times);

}  // namespace ui
