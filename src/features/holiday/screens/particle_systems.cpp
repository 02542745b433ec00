#include "features/holiday/screens/particle_systems.h"

namespace holiday {

namespace {
constexpr float SparksForEachSquareUnit = 0.0005f;  // a second
}

void EventPreparationParticleSystemsContainer::Describe(engine::Fields& fields) {
  fields("giftBox", _giftBox);
  fields("lighting", _lighting);
  fields("trail", _trail);
  fields("sparkle", _sparkle);
}

ui::ParticleEffect& EventPreparationParticleSystemsContainer::Pooled(Effects& pool,
                                                                     const engine::Template& original,
                                                                     std::size_t index) {
  while (pool.size() <= index) pool.push_back(&original.Make<ui::ParticleEffect>(node()));
  return *pool[index];
}

EventPreparationParticleSystemsContainer::Effects
EventPreparationParticleSystemsContainer::GetTrailsParticleSystems(std::size_t count) {
  Effects trails;
  while (trails.size() < count) trails.push_back(&Pooled(_trails, _trail, trails.size()));
  return trails;
}

EventPreparationParticleSystemsContainer::Effects
EventPreparationParticleSystemsContainer::GetItemsParticleSystems(
    std::span<EventPreparationItem* const> items) {
  Effects sparkles;
  for (const EventPreparationItem* item : items) {
    if (item->IsLight()) continue;
    ui::ParticleEffect& sparkle = Pooled(_sparkles, _sparkle, sparkles.size());
    sparkle.SetShape(item->Image());
    sparkle.SetEmission(item->PictureSize().x * item->PictureSize().y * SparksForEachSquareUnit);
    sparkles.push_back(&sparkle);
  }
  return sparkles;
}

}  // namespace holiday
