// The progress bar of the rank widget.
#pragma once

#include "engine/motion/tween.h"
#include "engine/scene/component.h"

namespace ranks {

class WidgetProgressBar final : public engine::Component {
 public:
  // Fields: fill, end (a marker, optional), zero (the bar's round left end, hidden at 0 %)
  void Describe(engine::Fields& fields) override;
  void SetProgress(float progress);  // from 0 to 1
  engine::Tween MoveProgress(float targetProgress, float duration, float delay = 0,
                             std::function<void(float)> onUpdate = {});
  void Stop() { _tween.Kill(); }

 private:
  base::Ref<engine::Node> _fill;
  base::Ref<engine::Node> _end;
  base::Ref<engine::Node> _zero;
  engine::Tween _tween;
  float _progress = 0;
};

}  // namespace ranks
