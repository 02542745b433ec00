#include "features/ranks/screens/widget_parts.h"

#include <algorithm>

#include "engine/motion/animate.h"

namespace ranks {

// --- gain

void UserProgressWidgetNewXpCounter::Describe(engine::Fields& fields) {
  fields("text", _xpText);
  fields("place", _place);
  fields("group", _group);
}

void UserProgressWidgetNewXpCounter::SetXp(int xp) {
  _xp = xp;
  _xpText->SetText("+" + std::to_string(xp));
  node().SetActive(false);
}

void UserProgressWidgetNewXpCounter::Move(float startupDelay, ui::Action onComplete) {
  constexpr float StepDuration = 0.4f;
  constexpr float PauseDuration = 0.3f;
  if (_xp == 0) return ui::Run(onComplete);
  Stop();
  node().SetScale(0);
  _group->SetAlpha(0);
  node().SetActive(true);
  _sequence = engine::MakeSequence(*this);
  _sequence.AppendInterval(startupDelay)
      .Append(engine::ScaleTo(node(), 1, StepDuration).SetEase(engine::Ease::OutBack))
      .Join(engine::FadeTo(*_group, 1, StepDuration))
      .AppendInterval(PauseDuration)
      .Append(engine::MoveTo(node(), _place->Position(), StepDuration))
      .Join(engine::FadeTo(*_group, 0, StepDuration))
      .OnComplete(std::move(onComplete));
}

// --- progress bar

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
