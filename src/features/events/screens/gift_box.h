// Makes a gift box wobble at regular intervals.
#pragma once

#include "engine/motion/tween.h"
#include "engine/scene/component.h"

namespace events {

class CommonEventsGiftBox final : public engine::Component {
 public:
  // Fields:
  //   box                      the node that wobbles
  //   startAngle, targetAngle  in degrees
  //   delay                    seconds between two wobbles
  //   duration                 seconds per swing
  //   cycles                   number of swings per wobble
  //   point1, point2           control points of the easing curve
  void Describe(engine::Fields& fields) override;
  void OnEnable() override;
  void OnDisable() override;
  void SetStartAngle(float angle);

 private:
  base::Ref<engine::Node> _box;
  float _startAngle = 9;
  float _targetAngle = 12;
  float _delay = 3;
  float _duration = 0.1f;
  int _cycles = 6;
  base::Vec2 _curvePoint1{0.42f, 0};
  base::Vec2 _curvePoint2{0.58f, 1};
  engine::Sequence _wobble;
};

}  // namespace events
