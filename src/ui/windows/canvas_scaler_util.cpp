/*
 * Chooses one of four reference sizes from the device profile and the current screen shape, and
 * gives it to the canvas on the same node, if there is one.
 */
#include "ui/windows/canvas_scaler_util.h"

#include "engine/canvas/canvas.h"
#include "engine/engine.h"

namespace ui {

void CanvasScalerUtil::Describe(engine::Fields& fields) {
  fields("phone", _phone);
  fields("phoneLandscape", _phoneLandscape);
  fields("tablet", _tablet);
  fields("tabletLandscape", _tabletLandscape);
}

void CanvasScalerUtil::ApplyReferenceResolution() {
  auto* canvas = node().Get<engine::Canvas>();
  if (!canvas) return;
  const engine::Device& device = engine().GetDevice();
  // A square screen counts as portrait.
  const bool isLandscape = device.Width() > device.Height();
  if (device.Profile().isTablet)
    canvas->SetReference(isLandscape ? _tabletLandscape : _tablet);
  else
    canvas->SetReference(isLandscape ? _phoneLandscape : _phone);
}

}  // namespace ui
