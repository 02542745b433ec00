// Counts seconds up to a total and fills a progress ring accordingly.
//
//   _counter->Play(60, 30);  // shows half a ring and "30", then "31", …
//   _counter->OnCurrentSeconds = [this](int seconds) { … };
#pragma once

#include <functional>

#include "engine/motion/tween.h"
#include "engine/scene/component.h"
#include "engine/scene/fields.h"
#include "ui/controls/rounded_progress_bar.h"

namespace ui {

class ProgressBarAnimation final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override { fields("target", _target); }
  // Continues an animation that was interrupted when the node was hidden.
  void OnEnable() override;
  void OnDisable() override;

  void Play(int totalSeconds, int startSeconds);
  void Stop();
  std::function<void(int seconds)> OnCurrentSeconds;

  // Currently unused
  bool IsPlay() const { return _isAnimationPlaying; }
  void UpdateCurrentValue(int currentSeconds);
  void UpdateMaximumValue(int totalSeconds);  // can only increase the total

 private:
  void StartAnimation();
  void AnimateRemainingFill();
  void AnimateFill(float startFraction, float seconds);
  void Tick();
  void KillTweens();

  base::Ref<RoundedProgressBar> _target;
  engine::Sequence _secondsTimer;
  engine::Tween _fillAnimation;
  int _currentSeconds = 0;
  int _totalSeconds = 0;
  bool _isAnimationPlaying = false;
  float _currentFill = 0;
};

}  // namespace ui
