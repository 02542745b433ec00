// Repeatedly sweeps a band of light across a loading placeholder.
//
//   <use layout="layouts/controls/shimmer" size="72 12"> <Image radius="6"/> <Mask radius="6"/> </use>
#pragma once

#include "engine/scene/component.h"

namespace ui {

class Shimmer final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: band (anchored to the left edge), time, delay
  void OnEnable() override;
  void OnDisable() override;

 private:
  base::Ref<engine::Node> _band;
  float _duration = 1.2f;
  float _delay = 0.3f;
  engine::Sequence _animation;
};

}  // namespace ui
