#include "engine/draw/particles.h"

#include <algorithm>
#include <numbers>

#include "engine/content/assets.h"
#include "engine/draw/picture.h"
#include "engine/scene/node.h"

namespace engine {

namespace {
constexpr float SwaysASecond = 0.8f;
constexpr float PlainHeight = 0.6f;  // of the width of one without a picture
constexpr std::size_t Most = 10000;

float ToRadians(float degrees) {
  return degrees * std::numbers::pi_v<float> / 180;
}
}  // namespace

void ParticleSettings::Describe(Fields& fields) {
  fields("burst", burst);
  fields("rate", rate);
  fields("length", length);
  fields("lifetime", lifetime);
  fields("speed", speed);
  fields("direction", direction);
  fields("spin", spin);
  fields("size", size);
  fields("sway", sway);
  fields("gravity", gravity);
  fields("colour", colours);
  fields("picture", pictures);
  fields("fadeOut", fadeOut);
}

void Particles::Describe(Fields& fields) {
  Graphic::Describe(fields);
  settings.Describe(fields);
}

Texture* Particles::GetTexture() const {
  for (const Asset<Picture>& picture : settings.pictures)
    if (const Picture* first = picture.Get()) return &first->GetTexture();
  return nullptr;
}

void Particles::Play() {
  StopAndClear();
  _time = 0;
  _owed = 0;
  Bear(settings.burst);
}

void Particles::StopAndClear() {
  _time = -1;
  _particles.clear();
  MarkMesh();
}

float Particles::TotalLength() const {
  return settings.lifetime.y + (settings.rate > 0 ? settings.length : 0);
}

void Particles::Bear(int count) {
  base::Random& random = engine().GetRuntime().random;
  const auto choose = [&](base::Vec2 range) { return random.Range(range.x, range.y); };
  const base::Rect area = node().LocalRect();
  for (int i = 0; i < count && _particles.size() < Most; ++i) {
    Particle particle;
    particle.position = {choose({area.x, area.x + area.width}), choose({area.y, area.y + area.height})};
    const float direction = ToRadians(choose(settings.direction));
    particle.velocity = base::Vec2{std::cos(direction), std::sin(direction)} * choose(settings.speed);
    particle.lifetime = std::max(choose(settings.lifetime), 0.001f);
    particle.angle = choose({0, 360});
    particle.spin = choose(settings.spin);
    particle.size = choose(settings.size);
    particle.sway = choose(settings.sway);
    particle.phase = choose({0, 1});
    const auto pick = [&](const auto& list) { return random.Range(0, static_cast<int>(list.size())); };
    if (!settings.colours.empty())
      particle.colour = settings.colours[static_cast<std::size_t>(pick(settings.colours))];
    if (!settings.pictures.empty()) {
      particle.picture = pick(settings.pictures);
      if (!settings.pictures[static_cast<std::size_t>(particle.picture)].Get()) continue;
    }
    _particles.push_back(particle);
  }
}

void Particles::OnUpdate() {
  if (!IsPlaying()) return;
  const float step = engine().DeltaTime();
  for (Particle& particle : _particles) {
    particle.age += step;
    particle.velocity += settings.gravity * step;
    particle.position += particle.velocity * step;
    particle.angle += particle.spin * step;
  }
  std::erase_if(_particles, [](const Particle& particle) { return particle.age >= particle.lifetime; });
  const float born = std::clamp(settings.length - _time, 0.0f, step);
  _time += step;
  _owed += settings.rate * born;
  Bear(static_cast<int>(_owed));
  _owed -= std::floor(_owed);
  if (_particles.empty() && (settings.rate <= 0 || _time >= settings.length)) _time = -1;
  MarkMesh();
}

void Particles::BuildMesh(Mesh& mesh) {
  const Texture* texture = GetTexture();
  for (const Particle& particle : _particles) {
    const auto index = static_cast<std::size_t>(particle.picture);
    const Picture* picture = index < settings.pictures.size() ? settings.pictures[index].Get() : nullptr;
    if (particle.picture < 0 || (picture && &picture->GetTexture() == texture)) Add(mesh, particle, picture);
  }
}

void Particles::Add(Mesh& mesh, const Particle& particle, const Picture* picture) const {
  const float left = 1 - particle.age / particle.lifetime;
  Colour colour = GetColour() * particle.colour;
  if (settings.fadeOut > 0) colour.a *= std::min(1.0f, left / settings.fadeOut);
  const std::uint32_t rgba = colour.ToRgba8();
  const float swing =
      std::sin((particle.age * SwaysASecond + particle.phase) * 2 * std::numbers::pi_v<float>);
  const base::Vec2 middle = particle.position + base::Vec2{particle.sway * swing, 0};

  if (!picture) {  // a short stroke, for those have smooth edges at any angle
    const base::Affine place = base::Affine::Place(middle, particle.angle, {particle.size / 2, 1});
    const float width = particle.size * PlainHeight * std::abs(node().WorldScale().y);
    mesh.strokes.push_back({place.Apply({-1, 0}), place.Apply({1, 0}), width, rgba, rgba});
    return;
  }
  const base::Rect& pixels = picture->Pixels();
  const base::Vec2 low = picture->PartOfTexture().Min();
  const base::Vec2 high = picture->PartOfTexture().Max();
  const float height = particle.size * pixels.height / pixels.width;
  const base::Affine place = base::Affine::Place(middle, particle.angle, {particle.size / 2, height / 2});
  mesh.AddQuad({Vertex{place.Apply({-1, -1}), {low.x, high.y}, rgba}, Vertex{place.Apply({-1, 1}), low, rgba},
                Vertex{place.Apply({1, 1}), {high.x, low.y}, rgba},
                Vertex{place.Apply({1, -1}), high, rgba}});
}

}  // namespace engine
