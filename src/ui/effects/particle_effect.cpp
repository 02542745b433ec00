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

std::vector<engine::Particles*> ParticleEffect::GetSystems() const {
  return node().GetAllInChildren<engine::Particles>();
}

void ParticleEffect::SetOpacity(float opacity) {
  for (auto* system : GetSystems()) system->SetStateColour(base::Colour::White().WithAlpha(opacity));
}

void ParticleEffect::Play() {
  _fade.Kill();
  if (_object) _object->SetActive(true);
  SetOpacity(1);
  for (auto* system : GetSystems()) system->Play();
}

void ParticleEffect::PlayAndFade(float delay, float fadeTime) {
  Play();
  _fade = engine::Animate(*this, 1.0f, 0.0f, fadeTime, [this](float opacity) { SetOpacity(opacity); });
  _fade.SetDelay(delay).SetEase(engine::Ease::Linear).OnComplete([this] { Clear(); });
}

void ParticleEffect::Stop() {
  for (auto* system : GetSystems()) system->Stop();
}

void ParticleEffect::Clear() {
  _fade.Kill();
  for (auto* system : GetSystems()) system->StopAndClear();
  if (_object) _object->SetActive(false);
}

bool ParticleEffect::IsPlaying() const {
  return std::ranges::any_of(GetSystems(), &engine::Particles::IsPlaying);
}

float ParticleEffect::Length() const {
  float length = 0;
  for (const auto* system : GetSystems()) length = std::max(length, system->TotalLength());
  return length;
}

void ParticleEffect::SetShape(const engine::Image& image) {
  const base::Rect imageBounds = image.node().BoundsIn(*node().Parent());
  node().SetSize(imageBounds.Size());
  node().SetLocalPosition(imageBounds.Min() + imageBounds.Size() * node().Pivot());
  for (auto* system : GetSystems()) system->SetShape(image.GetPicture());
}

void ParticleEffect::SetEmission(float perSecond) {
  for (auto* system : GetSystems()) system->settings.rate = perSecond;
}

}  // namespace ui
