// A burst or stream of small pictures: confetti, sparks. They are born all over the rectangle of their node.
//
//   <Particles burst="60" lifetime="1.8 2.6" speed="40 160" direction="250 290" gravity="0 -240" size="5 9"/>
#pragma once

#include <vector>

#include "engine/draw/graphic.h"
#include "engine/scene/fields.h"

namespace engine {

class Picture;

struct ParticleSettings {
  int burst = 0;                         // born at once
  float rate = 0;                        // born each second
  float length = 1;                      // how long they are born
  base::Vec2 lifetime{1, 1};             // these are ranges: seconds
  base::Vec2 speed;                      // local units a second
  base::Vec2 direction{0, 360};          // degrees
  base::Vec2 spin;                       // degrees a second
  base::Vec2 size{10, 10};               // width
  base::Vec2 sway;                       // how far they swing to the sides
  base::Vec2 gravity;                    // no range: local units a second, each second
  std::vector<Colour> colours;           // one of them each; none: white
  std::vector<Asset<Picture>> pictures;  // parts of one texture; none: plain rectangles
  float fadeOut = 0;                     // over that last part of a life, 0..1
  void Describe(Fields& fields);
};

class Particles final : public Graphic {
 public:
  void Describe(Fields& fields) override;
  void OnUpdate() override;
  void BuildMesh(Mesh& mesh) override;
  Texture* GetTexture() const override;
  bool DrawsSomething() const override { return !_particles.empty() && Graphic::DrawsSomething(); }

  void Play();
  void StopAndClear();
  bool IsPlaying() const { return _time >= 0; }
  float TotalLength() const;  // until the last one has gone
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
    int picture = -1;  // in the settings, whose pictures may be unloaded at any time
  };
  void Bear(int count);
  void Add(Mesh& mesh, const Particle& particle, const Picture* picture) const;

  std::vector<Particle> _particles;
  float _time = -1;
  float _owed = 0;  // the part of a particle that the last steps left over
};

}  // namespace engine
