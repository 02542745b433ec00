// Animates a gift that crouches, flies to a target, hops, shakes, grows and bursts.
#pragma once

#include "engine/draw/graphic.h"
#include "ui/effects/particle_effect.h"

namespace holiday {

class EventPreparationGiftBoxAnimation final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: graphic (a list), speed

  // The animation starts wherever the gift is when the sequence is played. At the end, the gift is
  // transparent.
  engine::Sequence GetSequence(const engine::Node& target, ui::ParticleEffect& burst);
  void ResetColor();

 private:
  std::vector<base::Ref<engine::Graphic>> _graphics;
  float _speed = 0.59f;
};

}  // namespace holiday
