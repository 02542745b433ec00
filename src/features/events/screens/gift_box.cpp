#include "features/events/screens/gift_box.h"

#include "engine/motion/animate.h"
#include "engine/scene/fields.h"
#include "engine/scene/node.h"

namespace events {

void CommonEventsGiftBox::Describe(engine::Fields& fields) {
  fields("box", _box);
  fields("startAngle", _startAngle);
  fields("targetAngle", _targetAngle);
  fields("delay", _delay);
  fields("duration", _duration);
  fields("cycles", _cycles);
  fields("point1", _curvePoint1);
  fields("point2", _curvePoint2);
}

void CommonEventsGiftBox::OnEnable() {
  if (!_box) return;
  _box->SetRotation(_startAngle);
  const base::Curve easing{_curvePoint1.x, _curvePoint1.y, _curvePoint2.x, _curvePoint2.y};
  _wobble = engine::MakeSequence(*this);
  _wobble.AppendInterval(_delay);
  float direction = _startAngle >= 0 ? -1 : 1;
  for (int swing = 0; swing < _cycles; ++swing, direction = -direction)
    _wobble.Append(engine::RotateTo(*_box, direction * _targetAngle, _duration).SetEase(easing));
  _wobble.Append(engine::RotateTo(*_box, _startAngle, _duration).SetEase(easing));
  constexpr int forever = -1;
  _wobble.SetLoops(forever);
}

void CommonEventsGiftBox::OnDisable() {
  _wobble.Kill();
  if (_box) _box->SetRotation(_startAngle);
}

void CommonEventsGiftBox::SetStartAngle(float angle) {
  _startAngle = angle;
  if (!_wobble.IsActive()) return;
  OnDisable();
  OnEnable();
}

}  // namespace events
