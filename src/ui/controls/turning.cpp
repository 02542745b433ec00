#include "ui/controls/turning.h"

#include <cmath>

#include "engine/engine.h"
#include "engine/motion/animate.h"
#include "engine/scene/node.h"

namespace ui {

void LoaderRotationAnimation::OnEnable() {
  node().SetRotation(0);
  _rotationAnimation = engine::RotateTo(node(), -360, _cycleTime);
  _rotationAnimation.SetEase(engine::Ease::Linear).SetLoops(-1).SetUnscaled();
}

void SteadyRotation::OnUpdate() {
  node().SetRotation(std::fmod(node().Rotation() + _degreePerSecond * engine().DeltaTime(), 360.0f));
}

void DynamicTimer::Describe(engine::Fields& fields) {
  fields("arrow", _arrowDynamic);
  fields("quarterDuration", _quarterDuration);
  fields("quarterDelay", _quarterDelay);
  fields("quarterEase", _quarterEase);
  fields("unscaled", _isIndependentUpdate);
}

void DynamicTimer::OnEnable() {
  _arrowDynamic->SetRotation(0);
  _tickAnimation = engine::MakeSequence(*this);
  for (const float clockwiseAngle : {-90.0f, -180.0f, -270.0f, 0.0f}) {
    engine::Tween quarterTurn =
        engine::RotateTo(*_arrowDynamic, clockwiseAngle, _quarterDuration, engine::Turn::ShortWay);
    quarterTurn.SetEase(_quarterEase);
    _tickAnimation.AppendInterval(_quarterDelay).Append(quarterTurn);
  }
  _tickAnimation.SetLoops(-1).SetUnscaled(_isIndependentUpdate);
}

}  // namespace ui
