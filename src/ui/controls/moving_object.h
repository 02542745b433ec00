// Slides a node vertically into place when it first appears.
#pragma once

#include "engine/motion/animate.h"
#include "engine/scene/component.h"
#include "engine/scene/fields.h"
#include "engine/scene/node.h"

namespace ui {

class MovingObject final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override {
    fields("delay", _delay);
    fields("time", _time);
    fields("offset", _offset);
    fields("curve", _curve);
  }
  // The node is shifted at once, so it waits at the offset position during the delay.
  void OnStart() override {
    // The layout's position is the target, so read it before the shift. From y = 100, the default
    // offset puts the node at 400, and it slides back to 100.
    const float finalY = node().LocalPosition().y;
    node().SetLocalPosition(node().LocalPosition() + base::Vec2{0, _offset});
    engine::MoveLocalYTo(node(), finalY, _time).SetDelay(_delay).SetEase(_curve).SetUnscaled();
  }

 private:
  float _delay = 0.3f;
  float _time = 1;
  float _offset = 300;
  base::Curve _curve{0.25f, 0.1f, 0.25f, 1};
};

}  // namespace ui
