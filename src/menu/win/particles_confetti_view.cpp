#include "menu/win/particles_confetti_view.h"

#include <algorithm>

namespace menu {

void ParticlesConfettiView::Describe(engine::Fields& fields) {
  fields("object", _particlesObject);
  fields("system", _particles);
}

float ParticlesConfettiView::Length() const {
  float length = 0;
  for (const auto& particles : _particles) length = std::max(length, particles->TotalLength());
  return length;
}

void ParticlesConfettiView::UpdateCorners(const std::array<base::Vec2, 4>& corners) {
  _particlesObject->SetWorldPosition({_particlesObject->WorldPosition().x, corners[1].y});
}

void ParticlesConfettiView::PlayConfetti(float duration) {
  _delayedStop.Kill();
  SetActive(true);  // the tablet may have been turned since the board set out
  _delayedStop = After(duration, [this] { CloseAllParticles(); });
  for (const auto& particles : _particles) particles->Play();
}

void ParticlesConfettiView::CloseAllParticles() {
  _delayedStop.Kill();
  for (const auto& particles : _particles) particles->StopAndClear();
  SetActive(false);
}

}  // namespace menu
