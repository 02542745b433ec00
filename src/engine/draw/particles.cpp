/*
 * Simulates particles in the node's local coordinates and draws them as quads or short strokes.
 * Play clears the old state, starts the clock and emits the burst. After that, OnUpdate moves the
 * existing particles, adds new ones, and ends the effect when no particle is left and emission has
 * stopped. _time doubles as the playing flag, whereas _isEmitting only tells whether a stream
 * still adds particles, so an effect can go on playing after Stop. Fading, growing and swinging
 * are computed from a particle's age while the mesh is built and aren't stored.
 */
#include "engine/draw/particles.h"

#include <algorithm>
#include <numbers>

#include "engine/content/assets.h"
#include "engine/draw/picture.h"
#include "engine/draw/texture.h"
#include "engine/scene/node.h"

namespace engine {

namespace {
constexpr float SwingsPerSecond = 0.8f;
constexpr float RelativeStrokeHeight = 0.6f;  // relative to the width, for particles without a picture
// At four vertices for each picture, this makes 40000 vertices, which the 16-bit indices of a mesh
// can still address.
constexpr std::size_t MaxParticles = 10000;
constexpr int MaxAttemptsInShape = 16;
// Must be negative, because IsPlaying tests for a time of at least 0.
constexpr float NotPlaying = -1;  // the time of an effect that has ended

float ToRadians(float degrees) {
  return degrees * std::numbers::pi_v<float> / 180;
}

// Returns a factor for the opacity or size of a particle. It rises from 0 to 1 in the first part of the
// particle's lifetime, and falls back to 0 in the last part.
float GetEnvelope(float lifeFraction, float riseFraction, float fallFraction) {
  // A fraction of 0 switches its part off and avoids a division by zero. With a rise of 0.25, a
  // particle at 0.125 of its lifetime gets 0.5. If both parts overlap, the smaller factor wins.
  return std::min({1.0f, riseFraction > 0 ? lifeFraction / riseFraction : 1,
                   fallFraction > 0 ? (1 - lifeFraction) / fallFraction : 1});
}

void AddPictureQuad(Mesh& mesh, const Picture& picture, base::Vec2 centre, float degrees, float width,
                    std::uint32_t rgba) {
  const float height = width * picture.Pixels().height / picture.Pixels().width;
  // The corners below lie at -1 and 1, so the scale is half of the size.
  const base::Affine transform = base::Affine::FromPlacement(centre, degrees, {width / 2, height / 2});
  const base::Vec2 topLeft = picture.TextureRegion().Min();  // texture coordinates begin at the top
  const base::Vec2 bottomRight = picture.TextureRegion().Max();
  mesh.AddQuad({Vertex{transform.Apply({-1, -1}), {topLeft.x, bottomRight.y}, rgba},
                Vertex{transform.Apply({-1, 1}), topLeft, rgba},
                Vertex{transform.Apply({1, 1}), {bottomRight.x, topLeft.y}, rgba},
                Vertex{transform.Apply({1, -1}), bottomRight, rgba}});
}
}  // namespace

// The names are the attributes used in markup, so renaming one breaks existing data. "colour" and
// "picture" fill whole lists.
void ParticleSettings::Describe(Fields& fields) {
  fields("burst", burst);
  fields("rate", rate);
  fields("perDistance", perDistance);
  fields("length", length);
  fields("loops", loops);
  fields("playsWhenShown", playsWhenShown);
  fields("unscaled", unscaled);
  fields("trails", trails);
  fields("area", area);
  fields("lifetime", lifetime);
  fields("speed", speed);
  fields("direction", direction);
  fields("angle", angle);
  fields("spin", spin);
  fields("size", size);
  fields("sway", sway);
  fields("gravity", gravity);
  fields("drag", drag);
  fields("colour", colours);
  fields("picture", pictures);
  fields("fadeIn", fadeIn);
  fields("fadeOut", fadeOut);
  fields("growIn", growIn);
  fields("shrinkOut", shrinkOut);
}

void Particles::Describe(Fields& fields) {
  Graphic::Describe(fields);
  settings.Describe(fields);
}

// The first picture that is loaded decides the texture for the entire mesh. BuildMesh leaves out
// particles whose picture lies in another one.
Texture* Particles::GetTexture() const {
  for (const Asset<Picture>& picture : settings.pictures)
    if (const Picture* first = picture.Get()) return &first->GetTexture();
  return nullptr;
}

void Particles::OnEnable() {
  Graphic::OnEnable();
  if (settings.playsWhenShown) Play();
}

void Particles::Play() {
  StopAndClear();
  // This must follow StopAndClear, which marks the effect as not playing.
  _time = 0;
  _pendingParticles = 0;
  _isEmitting = settings.rate > 0 || settings.perDistance > 0;
  // Without this, the first update would treat all movement since the last effect as a path to
  // fill with particles.
  _previousPosition = node().WorldPosition();
  Emit(settings.burst);
}

void Particles::Stop() {
  // _time keeps running, so OnUpdate still moves the remaining particles and ends the effect after
  // the last one.
  _isEmitting = false;
}

void Particles::StopAndClear() {
  _time = NotPlaying;
  _particles.clear();
  InvalidateMesh();
}

float Particles::TotalLength() const {
  // Counts the longest possible lifetime. With lifetimes from 1.8 to 2.6 and a length of 1, a
  // burst alone takes 2.6 seconds, and a stream 3.6.
  return settings.lifetime.y + (settings.rate > 0 || settings.perDistance > 0 ? settings.length : 0);
}

// --- creation

void Particles::SetShape(Picture* picture) {
  _shape = picture;
}

bool Particles::IsInShape(base::Vec2 fraction) const {
  if (!_shape) return true;
  const base::Rect& pixels = _shape->Pixels();
  return _shape->GetTexture().IsOpaqueAt(static_cast<int>(pixels.x + fraction.x * pixels.width),
                                         static_cast<int>(pixels.y + (1 - fraction.y) * pixels.height));
}

// Chooses a random position for a new particle, as fractions of the rectangle's width and height.
base::Vec2 Particles::ChooseRelativeStartPosition() const {
  base::Random& random = engine().GetRuntime().random;
  base::Vec2 fraction;
  for (int attempt = 0; attempt < MaxAttemptsInShape; ++attempt) {
    fraction = {random.Range(0.0f, 1.0f), random.Range(0.0f, 1.0f)};
    if (IsInShape(fraction)) break;
  }
  // Rounding gives exactly 0 or 1, which CreateParticle relies on when it compares with 0 to find
  // the lower edge.
  if (settings.area == ParticleArea::TopAndBottom) fraction.y = std::round(fraction.y);
  return fraction;
}

// Creates a particle at a random position, moved by `offset`.
Particles::Particle Particles::CreateParticle(base::Vec2 offset) const {
  base::Random& random = engine().GetRuntime().random;
  const auto chooseFrom = [&](base::Vec2 range) { return random.Range(range.x, range.y); };
  const auto chooseIndex = [&](const auto& list) { return random.Range(0, static_cast<int>(list.size())); };
  const base::Rect area = node().LocalRect();
  const base::Vec2 fraction = ChooseRelativeStartPosition();
  Particle particle;
  particle.position = area.Min() + area.Size() * fraction + offset;
  const float direction = ToRadians(chooseFrom(settings.direction));
  particle.velocity = base::Vec2{std::cos(direction), std::sin(direction)} * chooseFrom(settings.speed);
  if (settings.area == ParticleArea::TopAndBottom && fraction.y == 0) particle.velocity.y *= -1;
  // AddParticle divides by the lifetime, so it must not be 0.
  particle.lifetime = std::max(chooseFrom(settings.lifetime), 0.001f);
  particle.angle = chooseFrom(settings.angle);
  particle.spin = chooseFrom(settings.spin);
  particle.size = chooseFrom(settings.size);
  particle.sway = chooseFrom(settings.sway);
  // A random part of a full swing, so that particles of the same age don't sway in step.
  particle.phase = chooseFrom({0, 1});
  if (!settings.colours.empty())
    particle.colour = settings.colours[static_cast<std::size_t>(chooseIndex(settings.colours))];
  if (!settings.pictures.empty()) particle.picture = chooseIndex(settings.pictures);
  return particle;
}

// `toPreviousPosition` leads from the node's current position to its position in the previous frame, or is
// zero if the effect leaves no trail. New particles are distributed along this path, so that the trail of a
// fast node has no gaps.
void Particles::Emit(int count, base::Vec2 toPreviousPosition) {
  for (int i = 0; i < count && _particles.size() < MaxParticles; ++i) {
    // A count of 4 gives 0, 0.25, 0.5 and 0.75. The path's far end is left out, because the
    // previous frame's path began there.
    const float pathFraction = static_cast<float>(i) / static_cast<float>(count);
    const Particle particle = CreateParticle(toPreviousPosition * pathFraction);
    // A particle whose picture isn't available is dropped, as opposed to one with index -1, which
    // is meant to be a plain rectangle.
    const bool isPictureMissing = particle.picture >= 0 && !FindPicture(particle);
    if (!isPictureMissing) _particles.push_back(particle);
  }
}

// --- movement and drawing

void Particles::Move(float seconds, base::Vec2 offset) {
  // The exponential makes drag independent of the frame rate: two half steps multiply to the same
  // factor as one full step.
  const float speedFactor = std::exp(-settings.drag * seconds);
  for (Particle& particle : _particles) {
    particle.age += seconds;
    particle.velocity = particle.velocity * speedFactor + settings.gravity * seconds;
    particle.position += particle.velocity * seconds + offset;
    particle.angle += particle.spin * seconds;
  }
  std::erase_if(_particles, [](const Particle& particle) { return particle.age >= particle.lifetime; });
}

void Particles::EmitContinuously(float elapsed, float distance, base::Vec2 toPreviousPosition) {
  // Only the part of the frame before the end of `length` counts. With a length of 1, a time of
  // 0.98 and a frame of 0.05 seconds, that is 0.02 seconds.
  const float emittingSeconds = settings.loops ? elapsed : std::clamp(settings.length - _time, 0.0f, elapsed);
  _pendingParticles += settings.rate * emittingSeconds + settings.perDistance * distance;
  Emit(static_cast<int>(_pendingParticles), toPreviousPosition);
  // Keeps the fraction for later frames. A rate of 30 at 60 frames per second adds 0.5 each time,
  // so a particle appears in every second frame.
  _pendingParticles -= std::floor(_pendingParticles);
}

void Particles::OnUpdate() {
  if (!IsPlaying()) return;
  const float elapsed = settings.unscaled ? engine().UnscaledDeltaTime() : engine().DeltaTime();
  const base::Vec2 position = node().WorldPosition();
  const base::Vec2 worldMovement = position - _previousPosition;
  _previousPosition = position;
  // Particles are stored in local units, so the movement is converted as a vector, without the
  // node's translation.
  const base::Vec2 movement = node().WorldTransform().Inverse().ApplyVector(worldMovement);
  // Local positions follow the node by themselves. Shifting them back by its movement leaves them
  // behind in the world.
  const base::Vec2 toPreviousPosition = settings.trails ? -movement : base::Vec2{};
  // Existing particles move before new ones are added, because Emit already places the new ones
  // along the path and they would otherwise be shifted twice.
  Move(elapsed, toPreviousPosition);
  if (_isEmitting) EmitContinuously(elapsed, movement.Length(), toPreviousPosition);
  // Advances only now, because EmitContinuously needs the time at the start of the frame.
  _time += elapsed;
  if (!settings.loops && _time >= settings.length) _isEmitting = false;
  const bool hasEnded = _particles.empty() && !_isEmitting;
  if (hasEnded) _time = NotPlaying;
  InvalidateMesh();
}

const Picture* Particles::FindPicture(const Particle& particle) const {
  // `settings` is public, so the list can have become shorter since the particle was created.
  const bool hasPicture = particle.picture >= 0 && particle.picture < std::ssize(settings.pictures);
  return hasPicture ? settings.pictures[static_cast<std::size_t>(particle.picture)].Get() : nullptr;
}

void Particles::BuildMesh(Mesh& mesh) {
  const Texture* texture = GetTexture();
  for (const Particle& particle : _particles) {
    const Picture* picture = FindPicture(particle);
    const bool isPlain = particle.picture < 0;
    const bool hasRightTexture = picture && &picture->GetTexture() == texture;
    if (isPlain || hasRightTexture) AddParticle(mesh, particle, picture);
  }
}

void Particles::AddParticle(Mesh& mesh, const Particle& particle, const Picture* picture) const {
  // Stays below 1, because Move removes particles that have reached their lifetime.
  const float lifeFraction = particle.age / particle.lifetime;
  const float width = particle.size * GetEnvelope(lifeFraction, settings.growIn, settings.shrinkOut);
  Colour colour = GetColour() * particle.colour;
  colour.a *= GetEnvelope(lifeFraction, settings.fadeIn, settings.fadeOut);
  const float swing =
      std::sin((particle.age * SwingsPerSecond + particle.phase) * 2 * std::numbers::pi_v<float>);
  // The swing is added only for drawing, so it never builds up in the particle's position. At 0.8
  // swings per second, one takes 1.25 seconds.
  const base::Vec2 centre = particle.position + base::Vec2{particle.sway * swing, 0};
  if (picture)
    AddPictureQuad(mesh, *picture, centre, particle.angle, width, colour.ToRgba8());
  else
    AddPlainRectangle(mesh, centre, particle.angle, width, colour.ToRgba8());
}

void Particles::AddPlainRectangle(Mesh& mesh, base::Vec2 centre, float degrees, float width,
                                  std::uint32_t rgba) const {
  // Use a short stroke, because strokes have smooth edges at any angle. Its width is in world units.
  const base::Affine transform = base::Affine::FromPlacement(centre, degrees, {width / 2, 1});
  // A width of 10 on a node with a vertical world scale of 2 gives 10 * 0.6 * 2 = 12. A mirrored
  // node has a negative scale, hence the absolute value.
  const float strokeWidth = width * RelativeStrokeHeight * std::abs(node().WorldScale().y);
  mesh.strokes.push_back({.from = transform.Apply({-1, 0}),
                          .to = transform.Apply({1, 0}),
                          .width = strokeWidth,
                          .colourFrom = rgba,
                          .colourTo = rgba});
}

}  // namespace engine
