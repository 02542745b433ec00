// The particle effects of the holiday event's screen. They are drawn in front of the scene.
#pragma once

#include <span>

#include "engine/scene/layout.h"
#include "features/holiday/screens/scene_item.h"
#include "ui/effects/particle_effect.h"

namespace holiday {

// A particle effect that was designed for a given camera size, which is half the height of the view.
class EventPreparationComplexParticleSystem final : public ui::ParticleEffect {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: originalCameraSize, and those of ParticleEffect

  void SetScale(float cameraSize) { node().SetScale(cameraSize / _originalCameraSize); }
  // Divides the current number of particles per distance by the factor that SetScale() uses.
  void SetRate(float cameraSize);

 private:
  float _originalCameraSize = 5;
};

class EventPreparationParticleSystemsContainer final : public engine::Component {
 public:
  using Effect = EventPreparationComplexParticleSystem;
  using Effects = std::vector<Effect*>;

  void Describe(engine::Fields& fields) override;  // Fields: giftBox, lighting, trail and sparkle (templates)
  void Init(float cameraSize) { _cameraSize = cameraSize; }

  // All returned effects are scaled to the camera size.
  Effect& GetGiftBoxParticleSystem() const { return ScaleToCamera(*_giftBox); }
  Effect& GetLightingParticleSystem() const { return ScaleToCamera(*_lighting); }
  // GetTrailsParticleSystems() and GetItemsParticleSystems() reuse the effects from earlier calls, and only
  // create missing ones.
  Effects GetTrailsParticleSystems(std::size_t count);
  Effects GetItemsParticleSystems(std::span<EventPreparationItem* const> items);  // none for lights

 private:
  Effect& ScaleToCamera(Effect& effect) const;
  Effect& CreateTrail();
  Effect& GetOrCreateSparkle(std::size_t index);

  base::Ref<Effect> _giftBox;
  base::Ref<Effect> _lighting;
  engine::Template _trailTemplate;
  engine::Template _sparkleTemplate;
  Effects _trails;
  Effects _sparkles;
  float _cameraSize = 5;
};

}  // namespace holiday
