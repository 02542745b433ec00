#include "features/ranks/screens/widget_progress_bar.h"

#include <algorithm>

#include "engine/motion/animate.h"
#include "engine/scene/fields.h"
#include "engine/scene/node.h"

namespace ranks {

void WidgetProgressBar::Describe(engine::Fields& fields) {
  fields("fill", _fill);
  fields.Optional("end", _end);
  fields("zero", _zero);
}

// Uses anchors, so that the bar can be resized later.
void WidgetProgressBar::SetProgress(float progress) {
  _progress = std::clamp(progress, 0.0f, 1.0f);
  _fill->SetAnchors({{0, 0}, {_progress, 1}});
  _zero->SetActive(_progress != 0);
  if (!_end) return;
  _end->SetActive(_progress != 0);
  _end->SetAnchors({{_progress, 0.5f}, {_progress, 0.5f}});
}

engine::Tween WidgetProgressBar::MoveProgress(float targetProgress, float duration, float delay,
                                              std::function<void(float)> onUpdate) {
  Stop();
  _tween = engine::Animate(*this, _progress, targetProgress, duration,
                           [this, onUpdate = std::move(onUpdate)](float progress) {
                             SetProgress(progress);
                             if (onUpdate) onUpdate(_progress);
                           });
  return _tween.SetDelay(delay);
}

}  // namespace ranks
