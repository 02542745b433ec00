// The particle effects of the screen. Its node lies over the scene, with its pivot in the field's middle.
#pragma once

#include <span>

#include "engine/scene/layout.h"
#include "features/holiday/screens/field.h"
#include "ui/effects/particle_effect.h"

namespace holiday {

// An effect that was made for one size of the camera, which is half the height of its view.
class EventPreparationComplexParticleSystem final : public ui::ParticleEffect {
 public:
  void Describe(engine::Fields& fields) override;  // and: originalCameraSize

  void SetScale(float cameraSize) { node().SetScale(cameraSize / _originalCameraSize); }
  void SetRate(float cameraSize);  // divides what is born for each unit of its way, again with each call

 private:
  float _originalCameraSize = 5;
};

class EventPreparationParticleSystemsContainer final : public engine::Component {
 public:
  using Effect = EventPreparationComplexParticleSystem;
  using Effects = std::vector<Effect*>;

  void Describe(engine::Fields& fields) override;  // giftBox, lighting; templates: trail, sparkle
  void Init(float cameraSize) { _cameraSize = cameraSize; }

  // Each is scaled to the camera.
  Effect& GetGiftBoxParticleSystem() const { return Scaled(*_giftBox); }
  Effect& GetLightingParticleSystem() const { return Scaled(*_lighting); }
  // Both hand out the same effects again at the next call, and make only those that are missing.
  Effects GetTrailsParticleSystems(std::size_t count);
  Effects GetItemsParticleSystems(std::span<EventPreparationItem* const> items);  // none for a light

 private:
  Effect& Scaled(Effect& effect) const;
  Effect& MakeTrail();

  base::Ref<Effect> _giftBox;
  base::Ref<Effect> _lighting;
  engine::Template _trail;
  engine::Template _sparkle;
  Effects _trails;
  Effects _sparkles;
  float _cameraSize = 5;
};

}  // namespace holiday
