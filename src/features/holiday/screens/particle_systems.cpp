#include "features/holiday/screens/particle_systems.h"

#include "engine/draw/particles.h"

namespace holiday {

namespace {
constexpr float SparksForEachSquareUnit = 0.0005f;  // per second
}

void EventPreparationComplexParticleSystem::Describe(engine::Fields& fields) {
  ParticleEffect::Describe(fields);
  fields("originalCameraSize", _originalCameraSize);
}

void EventPreparationComplexParticleSystem::SetRate(float cameraSize) {
  for (auto* system : node().GetAllInChildren<engine::Particles>())
    system->settings.perDistance /= cameraSize / _originalCameraSize;
}

void EventPreparationParticleSystemsContainer::Describe(engine::Fields& fields) {
  fields("giftBox", _giftBox);
  fields("lighting", _lighting);
  fields("trail", _trailTemplate);
  fields("sparkle", _sparkleTemplate);
}

EventPreparationComplexParticleSystem& EventPreparationParticleSystemsContainer::ScaleToCamera(
    Effect& effect) const {
  effect.SetScale(_cameraSize);
  return effect;
}

// The larger the camera's view, the fewer particles a trail has. The first trail is denser than the others,
// for which the number is reduced a second time.
EventPreparationComplexParticleSystem& EventPreparationParticleSystemsContainer::CreateTrail() {
  const bool isFirst = _trails.empty();
  Effect& trail = _trailTemplate.Make<Effect>(node());
  trail.SetRate(_cameraSize);
  if (!isFirst) trail.SetRate(_cameraSize);
  return trail;
}

EventPreparationParticleSystemsContainer::Effects
EventPreparationParticleSystemsContainer::GetTrailsParticleSystems(std::size_t count) {
  while (_trails.size() < count) _trails.push_back(&CreateTrail());
  Effects trails;
  while (trails.size() < count) trails.push_back(&ScaleToCamera(*_trails[trails.size()]));
  return trails;
}

EventPreparationComplexParticleSystem& EventPreparationParticleSystemsContainer::GetOrCreateSparkle(
    std::size_t index) {
  while (_sparkles.size() <= index) _sparkles.push_back(&_sparkleTemplate.Make<Effect>(node()));
  return *_sparkles[index];
}

EventPreparationParticleSystemsContainer::Effects
EventPreparationParticleSystemsContainer::GetItemsParticleSystems(
    std::span<EventPreparationItem* const> items) {
  Effects sparkles;
  for (const EventPreparationItem* item : items) {
    if (item->IsLightSource()) continue;
    Effect& sparkle = ScaleToCamera(GetOrCreateSparkle(sparkles.size()));
    sparkle.SetShape(item->Image());
    // The node's scale must enlarge the particles, but not the area that they cover.
    const float particleScale = sparkle.node().Scale().x;
    const base::Vec2 unscaledSize = sparkle.node().Size() / particleScale;
    sparkle.node().SetSize(unscaledSize);
    sparkle.SetEmission(item->PictureSize().x * item->PictureSize().y * SparksForEachSquareUnit);
    sparkles.push_back(&sparkle);
  }
  return sparkles;
}

}  // namespace holiday
