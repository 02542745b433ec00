#include "features/tutorial/animations/page_animation.h"

#include "engine/motion/animate.h"

namespace tutorial {

void BaseTutorialPageAnimation::Play() {
  Stop();
  _sequence = engine::MakeSequence(*this);
  AddSteps(_sequence);
}

void BaseTutorialPageAnimation::Stop() {
  _sequence.Kill();
  if (_finger) _finger->Reset();
}

void BaseTutorialPageAnimation::Reset() {
  Stop();
  ResetParts();
}

void AddFade(engine::Sequence& sequence, TimeRange period, engine::OpacityGroup& part, float alpha) {
  sequence.Insert(period.From, engine::FadeTo(part, alpha, period.Length()));
}

// --- ScaleObject

void ScaleObject::Describe(engine::Fields& fields) {
  fields("startScale", _startScale);
  fields("endScale", _endScale);
  fields("startPosition", _startPos);
  fields("endPosition", _endPos);
}

void ScaleObject::AddScaleAnimation(engine::Sequence& sequence, TimeRange period, bool needScale) {
  if (needScale) sequence.Insert(period.From, engine::ScaleTo(node(), _endScale, period.Length()));
  sequence.Insert(period.From, engine::MoveTo(node(), _endPos, period.Length()));
}

void ScaleObject::Reset() {
  node().SetScale(_startScale);
  node().SetPosition(_startPos);
}

// --- SelectionItem

void SelectionItem::Describe(engine::Fields& fields) {
  fields("group", _canvasGroup);
  fields("startSize", _startSize);
  fields("endSize", _endSize);
}

void SelectionItem::AddAnimation(engine::Sequence& sequence, TimeRange period) {
  AddFade(sequence, period, *_canvasGroup, 1);
  sequence.Insert(period.From, engine::SizeTo(node(), _endSize, period.Length()));
}

void SelectionItem::Reset() {
  node().SetSize(_startSize);
  _canvasGroup->SetAlpha(0);
}

// --- FingerObject

void FingerObject::Describe(engine::Fields& fields) {
  fields("group", _canvasGroup);
  fields("start", _startPosCursor);
  fields("defaultScale", _defaultScale);
  fields("pressedScale", _pressedScale);
}

void FingerObject::AddFadeAnimation(engine::Sequence& sequence, TimeRange period, float alpha) {
  AddFade(sequence, period, *_canvasGroup, alpha);
}

void FingerObject::AddMoveAnimation(engine::Sequence& sequence, TimeRange period,
                                    const engine::Node& target) {
  engine::Tween move = engine::Animate(*this, 0.0f, 1.0f, period.Length(), [this, &target](float progress) {
    node().SetLocalPosition(base::Lerp(_moveStart, GetCentre(target), progress));
  });
  sequence.Insert(period.From, move.OnStart([this] { _moveStart = node().LocalPosition(); }));
}

void FingerObject::AddScaleAnimation(engine::Sequence& sequence, TimeRange period, bool isPressed) {
  sequence.Insert(period.From,
                  engine::ScaleTo(node(), isPressed ? _pressedScale : _defaultScale, period.Length()));
}

void FingerObject::Reset() {
  _canvasGroup->SetAlpha(0);
  node().SetLocalPosition(_startPosCursor->LocalPosition());
  node().SetScale(_defaultScale);
}

base::Vec2 FingerObject::GetCentre(const engine::Node& target) const {
  return target.BoundsIn(*node().Parent()).Center();
}

}  // namespace tutorial
