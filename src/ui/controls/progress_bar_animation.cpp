#include "ui/controls/progress_bar_animation.h"

#include "engine/motion/animate.h"
#include "engine/scene/node.h"

namespace ui {

namespace {
float GetFraction(int seconds, int total) {
  return total > 0 ? static_cast<float>(seconds) / static_cast<float>(total) : 1;
}
}  // namespace

void ProgressBarAnimation::OnEnable() {
  if (_isAnimationPlaying && !_secondsTimer.IsActive() && !_fillAnimation.IsActive()) StartAnimation();
}

void ProgressBarAnimation::OnDisable() {
  KillTweens();
}

void ProgressBarAnimation::Play(int totalSeconds, int startSeconds) {
  _currentSeconds = startSeconds;
  _totalSeconds = totalSeconds;
  _target->SetProgress(GetFraction(startSeconds, totalSeconds), std::to_string(startSeconds));
  if (!_isAnimationPlaying && _target->node().IsActive()) StartAnimation();
}

void ProgressBarAnimation::StartAnimation() {
  KillTweens();
  _secondsTimer = engine::MakeSequence(*this);
  _secondsTimer.AppendInterval(1).AppendCallback([this] { Tick(); });
  _secondsTimer.SetLoops(-1).SetUnscaled();
  AnimateRemainingFill();
  _isAnimationPlaying = true;
}

void ProgressBarAnimation::AnimateRemainingFill() {
  const int remainingSeconds = _totalSeconds - _currentSeconds;
  AnimateFill(GetFraction(_currentSeconds, _totalSeconds), static_cast<float>(remainingSeconds));
}

void ProgressBarAnimation::AnimateFill(float startFraction, float seconds) {
  _fillAnimation.Kill();
  _fillAnimation = engine::Animate(*this, startFraction, 1.0f, seconds, [this](float fillAmount) {
    _currentFill = fillAmount;
    if (_target) _target->SetProgressValue(fillAmount);
  });
  _fillAnimation.SetEase(engine::Ease::Linear);
}

void ProgressBarAnimation::Tick() {
  ++_currentSeconds;
  if (OnCurrentSeconds) OnCurrentSeconds(_currentSeconds);
  if (_target) _target->SetTextValue(std::to_string(_currentSeconds));
  if (_currentSeconds != _totalSeconds) return;
  if (_target) _target->SetProgressValue(1);
  Stop();
}

void ProgressBarAnimation::Stop() {
  _isAnimationPlaying = false;
  KillTweens();
}

void ProgressBarAnimation::KillTweens() {
  _secondsTimer.Kill();
  _fillAnimation.Kill();
}

void ProgressBarAnimation::UpdateCurrentValue(int currentSeconds) {
  _currentSeconds = currentSeconds;
  AnimateRemainingFill();
}

void ProgressBarAnimation::UpdateMaximumValue(int totalSeconds) {
  if (totalSeconds <= _totalSeconds) return;
  const float elapsedSeconds = _currentFill * static_cast<float>(_totalSeconds);
  _totalSeconds = totalSeconds;
  AnimateFill(_currentFill, static_cast<float>(totalSeconds) - elapsedSeconds);
}

}  // namespace ui
