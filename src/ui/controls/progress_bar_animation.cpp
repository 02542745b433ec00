#include "ui/controls/progress_bar_animation.h"

#include "engine/motion/animate.h"
#include "engine/scene/node.h"

namespace ui {

namespace {
float FractionOf(int seconds, int total) {
  return total > 0 ? static_cast<float>(seconds) / static_cast<float>(total) : 1;
}
}  // namespace

void ProgressBarAnimation::OnEnable() {
  if (_isAnimationPlaying && !_ticker.IsActive() && !_fill.IsActive()) StartAnimation();
}

void ProgressBarAnimation::OnDisable() {
  KillTweens();
}

void ProgressBarAnimation::Play(int totalSeconds, int startSeconds) {
  _currentSeconds = startSeconds;
  _totalSeconds = totalSeconds;
  _target->SetProgress(FractionOf(startSeconds, totalSeconds), std::to_string(startSeconds));
  if (!_isAnimationPlaying && _target->node().IsActive()) StartAnimation();
}

void ProgressBarAnimation::StartAnimation() {
  KillTweens();
  _ticker = engine::MakeSequence(*this);
  _ticker.AppendInterval(1).AppendCallback([this] { Tick(); });
  _ticker.SetLoops(-1).SetUnscaled();
  FillFrom(FractionOf(_currentSeconds, _totalSeconds), static_cast<float>(_totalSeconds - _currentSeconds));
  _isAnimationPlaying = true;
}

void ProgressBarAnimation::FillFrom(float amount, float seconds) {
  _fill.Kill();
  _fill = engine::Animate(*this, amount, 1.0f, seconds, [this](float now) {
    _currentFill = now;
    if (_target) _target->SetProgressValue(now);
  });
  _fill.SetEase(engine::Ease::Linear);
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
  _ticker.Kill();
  _fill.Kill();
}

void ProgressBarAnimation::UpdateCurrentValue(int currentSeconds) {
  _currentSeconds = currentSeconds;
  FillFrom(FractionOf(_currentSeconds, _totalSeconds), static_cast<float>(_totalSeconds - _currentSeconds));
}

void ProgressBarAnimation::UpdateMaximumValue(int totalSeconds) {
  if (totalSeconds <= _totalSeconds) return;
  const float played = _currentFill * static_cast<float>(_totalSeconds);
  _totalSeconds = totalSeconds;
  FillFrom(_currentFill, static_cast<float>(totalSeconds) - played);
}

}  // namespace ui
