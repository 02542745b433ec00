// Widgets that appear one after another: each fades in while its content rises to its place.
#pragma once

#include <optional>
#include <span>

#include "engine/motion/tween.h"
#include "ui/views/widget_controller.h"

namespace ui {

struct CascadeTimes {
  float First = 0;  // until the first widget begins
  float Step = 0;   // from one to the next
  float Fade = 0.3f;
  float Rise = 0.3f;
  std::optional<base::Curve> Ease;
};

// Of one widget, which is transparent and lowered from this call on. Only Fade, Rise and Ease count.
engine::Sequence RevealWidget(AbstractWidgetController& widget, const CascadeTimes& times);
// Shows all of them at once, so that the list has its final height, and reveals them in turn.
engine::Sequence CascadeWidgets(engine::Component& owner, std::span<AbstractWidgetController* const> widgets,
                                const CascadeTimes& times);

}  // namespace ui
