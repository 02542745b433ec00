// A burst or stream of small pictures: confetti, sparks.
#pragma once

#include <vector>

#include "engine/draw/graphic.h"
#include "engine/scene/fields.h"

namespace engine {

struct Range {
  float low = 0;
  float high = 0;
};

struct ParticleSettings {
  int burst = 0;            // born at once
  float rate = 0;           // born each second
  float length = 1;         // how long they are born
  Range lifetime{1, 1};     // seconds
  Range speed;              // local units a second
  Range direction{0, 360};  // degrees
  Range spin;               // degrees a second
  Range size{10, 10};
  Range sway;  // sideways swing, local units
  base::Vec2 gravity;
  std::vector<Colour> colours;
  std::vector<Asset<Picture>> pictures;
  float fadeOut = 0;  // the last part of a life, 0..1
  void Describe(Fields& fields);
};

class Particles final : public Graphic {
 public:
  void Describe(Fields& fields) override;
  void OnUpdate() override;
  void BuildMesh(Mesh& mesh) override;
  Texture* GetTexture() const override;

  void Play();
  void StopAndClear();
  bool IsPlaying() const;
  float TotalLength() const;  // until the last one has gone
  ParticleSettings settings;

 private:
  struct Particle {
    base::Vec2 position, velocity;
    float age, lifetime, angle, spin, size, sway, phase;
    Colour colour;
    int picture;
  };
  std::vector<Particle> _particles;
  float _time = -1;
  float _owed = 0;
};

}  // namespace engine
