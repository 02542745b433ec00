#include "features/seasons/screens/map/locker_controller.h"

#include <algorithm>
#include <array>

#include "engine/motion/animate.h"
#include "features/seasons/screens/flag_names.h"

namespace seasons {

void LockerController::Describe(engine::Fields& fields) {
  fields("text", _text);
  fields("group", _group);
  fields("shackle", _shackle);
  fields("closed", _closed);
  fields("open", _open);
  fields("riseTime", _riseTime);
  fields("slideTime", _slideTime);
  fields("fadeTime", _fadeTime);
  fields("easeMove", _easeMove);
  fields("easeAlpha", _easeAlpha);
}

void LockerController::Setup(bool isUnlocked, const std::string& text) {
  _text->SetText(text);
  SetState(isUnlocked, NotAnimated);
}

void LockerController::SetState(bool isUnlocked, bool isAnimated, OnStep onStep, ui::Action onDone) {
  if (IsOnAnimation()) return;
  const LockerState target = isUnlocked ? LockerState::Unlocked : LockerState::Locked;
  const auto finish = [this, target, isUnlocked, onDone = std::move(onDone)] {
    _group->SetAlpha(isUnlocked ? 0 : 1);
    _shackle->SetPosition(isUnlocked ? _open : _closed);
    _state = target;
    ui::Run(onDone);
  };
  if (_state == target || !isAnimated) return finish();
  Animate(isUnlocked, onStep, finish);
}

void LockerController::Animate(bool isUnlocked, const OnStep& onStep, ui::Action onDone) {
  const auto appendReport = [&](LockerAnimationState step) {
    _sequence.AppendCallback([onStep, step] {
      if (onStep) onStep(step);
    });
  };
  std::array steps{LockerAnimationState::ShackleMoveY, LockerAnimationState::ShackleMoveX,
                   LockerAnimationState::Alpha};
  if (!isUnlocked) std::ranges::reverse(steps);
  _state = LockerState::Animation;
  _sequence = engine::MakeSequence(*this);
  appendReport(LockerAnimationState::Start);
  for (const LockerAnimationState step : steps) {
    _sequence.Append(CreateStepAnimation(step, isUnlocked));
    appendReport(step);
  }
  _sequence.SetUnscaled().OnComplete(std::move(onDone));
}

engine::Tween LockerController::CreateStepAnimation(LockerAnimationState step, bool isUnlocked) {
  const base::Vec2 shacklePosition = isUnlocked ? _open : _closed;
  if (step == LockerAnimationState::ShackleMoveY)
    return engine::MoveYTo(*_shackle, shacklePosition.y, _riseTime).SetEase(_easeMove);
  if (step == LockerAnimationState::ShackleMoveX)
    return engine::MoveXTo(*_shackle, shacklePosition.x, _slideTime).SetEase(_easeMove);
  return engine::FadeTo(*_group, isUnlocked ? 0 : 1, _fadeTime).SetEase(_easeAlpha);
}

}  // namespace seasons
