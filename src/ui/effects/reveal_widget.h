// Lets a widget appear: it fades in while its content moves up to its normal position.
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

// This call immediately makes the widget transparent and moves its content down.
engine::Sequence RevealWidget(AbstractWidgetController& widget, const RevealTimes& times);

}  // namespace ui
