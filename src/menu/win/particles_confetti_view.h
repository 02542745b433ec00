// Confetti that falls once from the top of the screen after a win.
#pragma once

#include <array>

#include "ui/effects/particle_effect.h"

namespace menu {

class ParticlesConfettiView final : public ui::ParticleEffect {
 public:
  void SetActive(bool isActive) { _object->SetActive(isActive); }
  // `corners` are the corners of the window in world coordinates.
  void UpdateCorners(const std::array<base::Vec2, 4>& corners) {
    _object->SetWorldPosition({_object->WorldPosition().x, corners[1].y});
  }
  void PlayConfetti(float duration) { PlayAndFade(duration, 0); }
  void CloseAllParticles() { Clear(); }
};

}  // namespace menu
