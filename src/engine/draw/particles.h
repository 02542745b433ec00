// Draws a burst or a stream of small pictures, such as confetti or sparks. New particles appear at random
// positions in the node's rectangle.
//
//   <Particles burst="60" lifetime="1.8 2.6" speed="40 160" direction="250 290" gravity="0 -240" size="5 9"/>
//   <Particles loops="true" perDistance="0.1" trails="true" lifetime="0.4 0.4"/>      behind a moving node
#pragma once

#include <vector>

#include "base/enum_names.h"
#include "engine/draw/graphic.h"
#include "engine/scene/fields.h"

namespace engine {

class Picture;

// Where in the rectangle new particles appear.
enum class ParticleArea {
  Whole,
  // On the upper and lower edge. Particles on the lower edge start in the opposite vertical direction.
  TopAndBottom
};
constexpr auto NamesOf(ParticleArea) {
  return base::EnumNames<ParticleArea>(
      {{ParticleArea::Whole, "whole"}, {ParticleArea::TopAndBottom, "edges"}});
}

struct ParticleSettings {
  int burst = 0;          // number of particles at the start
  float rate = 0;         // new particles per second
  float perDistance = 0;  // new particles per unit that the node moves
  float length = 1;       // seconds during which new particles appear
  bool loops = false;     // new particles appear until Stop is called, regardless of `length`
  bool playsWhenShown = false;
  bool unscaled = false;  // ignores the time scale of the engine
  bool trails = false;    // particles stay behind when the node moves
  ParticleArea area = ParticleArea::Whole;

  // The following values are ranges. Each particle gets random values from them.
  base::Vec2 lifetime{1, 1};     // seconds
  base::Vec2 speed;              // local units per second
  base::Vec2 direction{0, 360};  // degrees
  base::Vec2 angle{0, 360};      // degrees, the initial rotation
  base::Vec2 spin;               // degrees per second
  base::Vec2 size{10, 10};       // width
  base::Vec2 sway;               // how far the particle swings to the left and right

  base::Vec2 gravity;                    // local units per second²
  float drag = 0;                        // the speed falls to 1/e in 1/drag seconds
  std::vector<Colour> colours;           // one is chosen for each particle; white if empty
  std::vector<Asset<Picture>> pictures;  // must belong to the same texture; plain rectangles if empty
  float fadeIn = 0;                      // this and the next three are fractions of the lifetime
  float fadeOut = 0;
  float growIn = 0;
  float shrinkOut = 0;
  void Describe(Fields& fields);
};

class Particles final : public Graphic {
 public:
  void Describe(Fields& fields) override;
  void OnEnable() override;
  void OnUpdate() override;
  void BuildMesh(Mesh& mesh) override;
  Texture* GetTexture() const override;
  bool DrawsSomething() const override { return !_particles.empty() && Graphic::DrawsSomething(); }

  void Play();
  void Stop();  // existing particles stay until their lifetime ends
  void StopAndClear();
  bool IsPlaying() const { return _time >= 0; }
  // Returns the number of seconds from Play until the last particle disappears. Only valid if `loops` is
  // false.
  float TotalLength() const;
  std::size_t Count() const { return _particles.size(); }
  // Lets new particles appear only where this picture, stretched over the rectangle, is opaque. If a few
  // random attempts find no opaque position, any position is used. Pass null to remove the restriction.
  void SetShape(Picture* picture);
  ParticleSettings settings;

 private:
  struct Particle {
    base::Vec2 position;
    base::Vec2 velocity;
    float age = 0;
    float lifetime = 1;
    float angle = 0;
    float spin = 0;
    float size = 1;
    float sway = 0;
    float phase = 0;
    Colour colour;
    int picture = -1;  // an index into the settings, because the pictures can be unloaded at any time
  };
  bool IsInShape(base::Vec2 fraction) const;
  base::Vec2 ChooseRelativeStartPosition() const;
  Particle CreateParticle(base::Vec2 offset) const;
  void Emit(int count, base::Vec2 toPreviousPosition = {});
  void EmitContinuously(float elapsed, float distance, base::Vec2 toPreviousPosition);
  void Move(float seconds, base::Vec2 offset);
  const Picture* FindPicture(const Particle& particle) const;
  void AddParticle(Mesh& mesh, const Particle& particle, const Picture* picture) const;
  void AddPlainRectangle(Mesh& mesh, base::Vec2 centre, float degrees, float width, std::uint32_t rgba) const;

  std::vector<Particle> _particles;
  base::Ref<Picture> _shape;
  base::Vec2 _previousPosition;  // the node's world position in the previous frame
  float _time = -1;
  float _pendingParticles = 0;  // the fraction of a particle that is left over from earlier frames
  bool _isEmitting = false;
};

}  // namespace engine
