#include "ui/controls/radial_progress_bar.h"

#include <cmath>

namespace ui {

void RadialProgressBar::Describe(engine::Fields& fields) {
  fields("background", _background);
  fields("bar", _loadingBar);
  fields("start", _startPivot);
  fields("end", _endPivot);
  fields("startDot", _dotStatic);
  fields("endDot", _dotDynamic);
  fields("origin", _origin);
  fields("clockwise", _isClockwise);
}

void RadialProgressBar::Setup() {
  _loadingBar->SetOrigin(static_cast<engine::Image::Origin>(_origin), _isClockwise);
  _startPivot->SetRotation(GetAngle(0));
  _endPivot->SetRotation(GetAngle(0));
}

float RadialProgressBar::GetAngle(float progress) const {
  return static_cast<float>(_origin * 90 + 180) + progress * (_isClockwise ? -360.0f : 360.0f);
}

void RadialProgressBar::SetProgress(float progress) {
  constexpr float VisualProgressLimit = 0.975f;
  if (progress > VisualProgressLimit && std::abs(progress - 1) > 0.0001f) progress = VisualProgressLimit;
  _loadingBar->SetFillAmount(progress);
  _endPivot->SetRotation(GetAngle(progress));
}

void RadialProgressBar::SetColor(base::Colour colour, bool isFront) {
  if (!isFront) return _background->SetColour(colour);
  for (engine::Image* image : {_loadingBar.Get(), _dotStatic.Get(), _dotDynamic.Get()})
    image->SetColour(colour);
}

}  // namespace ui
