#include "ui/effects/shimmer.h"

#include "engine/motion/animate.h"
#include "engine/scene/fields.h"
#include "engine/scene/node.h"

namespace ui {

void Shimmer::Describe(engine::Fields& fields) {
  fields("band", _band);
  fields("time", _duration);
  fields("delay", _delay);
}

void Shimmer::OnEnable() {
  const auto moveBand = [this](float progress) {
    _band->SetX(base::Lerp(-_band->Size().x, node().Size().x, progress));
  };
  moveBand(0);
  _band->SetActive(true);
  _animation = engine::MakeSequence(*this);
  _animation
      .Insert(_delay, engine::Animate(*this, 0.0f, 1.0f, _duration, moveBand).SetEase(engine::Ease::Linear))
      .SetLoops(-1);
}

void Shimmer::OnDisable() {
  _animation.Kill();
  if (_band) _band->SetActive(false);
}

}  // namespace ui
