#include "ui/effects/particle_effect.h"

#include <algorithm>

#include "engine/draw/image.h"
#include "engine/draw/particles.h"
#include "engine/draw/picture.h"
#include "engine/motion/animate.h"

namespace ui {

void ParticleEffect::Describe(engine::Fields& fields) {
  fields.Optional("object", _object);
}

std::vector<engine::Particles*> ParticleEffect::Systems() const {
  return node().GetAllInChildren<engine::Particles>();
}

void ParticleEffect::SetStrength(float strength) {
  for (auto* system : Systems()) system->SetStateColour(base::Colour::White().WithAlpha(strength));
}

void ParticleEffect::Play() {
  _fade.Kill();
  if (_object) _object->SetActive(true);
  SetStrength(1);
  for (auto* system : Systems()) system->Play();
}

void ParticleEffect::PlayAndFade(float pause, float fadeTime) {
  Play();
  _fade = engine::Animate(*this, 1.0f, 0.0f, fadeTime, [this](float strength) { SetStrength(strength); });
  _fade.SetDelay(pause).SetEase(engine::Ease::Linear).OnComplete([this] { Clear(); });
}

void ParticleEffect::Stop() {
  for (auto* system : Systems()) system->Stop();
}

void ParticleEffect::Clear() {
  _fade.Kill();
  for (auto* system : Systems()) system->StopAndClear();
  if (_object) _object->SetActive(false);
}

bool ParticleEffect::IsPlaying() const {
  return std::ranges::any_of(Systems(), &engine::Particles::IsPlaying);
}

float ParticleEffect::Length() const {
  float length = 0;
  for (const auto* system : Systems()) length = std::max(length, system->TotalLength());
  return length;
}

void ParticleEffect::SetShape(const engine::Image& image) {
  const base::Rect place = image.node().BoundsIn(*node().Parent());
  node().SetSize(place.Size());
  node().SetLocalPosition(place.Min() + place.Size() * node().Pivot());
  for (auto* system : Systems()) system->SetShape(image.GetPicture());
}

void ParticleEffect::SetEmission(float perSecond) {
  for (auto* system : Systems()) system->settings.rate = perSecond;
}

}  // namespace ui
