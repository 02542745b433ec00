// Lets a gift hop, fly to a place, bounce, shake, swell and burst.
#pragma once

#include "engine/draw/graphic.h"
#include "ui/effects/particle_effect.h"

namespace holiday {

class EventPreparationGiftBoxAnimation final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // graphic (a list), speed

  // It begins wherever the gift is when it plays, and leaves it transparent.
  engine::Sequence GetSequence(const engine::Node& target, ui::ParticleEffect& burst);
  void ResetColor();

 private:
  std::vector<base::Ref<engine::Graphic>> _graphics;
  float _speed = 0.59f;
};

}  // namespace holiday
