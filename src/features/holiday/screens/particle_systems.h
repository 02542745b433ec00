// The particle effects of the screen. Its node lies over the scene, with its pivot in the field's middle.
#pragma once

#include <span>

#include "engine/scene/layout.h"
#include "features/holiday/screens/field.h"
#include "ui/effects/particle_effect.h"

namespace holiday {

class EventPreparationParticleSystemsContainer final : public engine::Component {
 public:
  using Effects = std::vector<ui::ParticleEffect*>;

  void Describe(engine::Fields& fields) override;  // giftBox, lighting; templates: trail, sparkle

  ui::ParticleEffect& GetGiftBoxParticleSystem() const { return *_giftBox; }
  ui::ParticleEffect& GetLightingParticleSystem() const { return *_lighting; }
  // Both hand out the same effects again at the next call, and make only those that are missing.
  Effects GetTrailsParticleSystems(std::size_t count);
  Effects GetItemsParticleSystems(
      std::span<EventPreparationItem* const> items);  // over each that is no light

 private:
  ui::ParticleEffect& Pooled(Effects& pool, const engine::Template& original, std::size_t index);

  base::Ref<ui::ParticleEffect> _giftBox;
  base::Ref<ui::ParticleEffect> _lighting;
  engine::Template _trail;
  engine::Template _sparkle;
  Effects _trails;
  Effects _sparkles;
};

}  // namespace holiday
