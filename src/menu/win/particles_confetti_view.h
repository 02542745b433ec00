// Confetti that falls once from the upper edge. One system of particles for each shape of paper.
#pragma once

#include <vector>

#include "engine/draw/particles.h"
#include "engine/scene/node.h"

namespace menu {

class ParticlesConfettiView final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // object, system (list)

  float Length() const;  // until the last piece is gone
  void SetActive(bool isActive) { _particlesObject->SetActive(isActive); }
  void UpdateCorners(const std::array<base::Vec2, 4>& corners);  // of the window, in the world
  void PlayConfetti(float duration);
  void CloseAllParticles();

 private:
  base::Ref<engine::Node> _particlesObject;
  std::vector<base::Ref<engine::Particles>> _particles;
  engine::Tween _delayedStop;
};

}  // namespace menu
