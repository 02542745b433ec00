// A burst or stream of small pictures: confetti, sparks. They are born all over the rectangle of their node.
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

// Where in the rectangle they are born.
enum class ParticleArea {
  Whole,
  Edges  // on the upper and the lower one; on the lower one their direction is upside down
};
constexpr auto NamesOf(ParticleArea) {
  return base::EnumNames<ParticleArea>({{ParticleArea::Whole, "whole"}, {ParticleArea::Edges, "edges"}});
}

struct ParticleSettings {
  int burst = 0;          // born at once
  float rate = 0;         // born each second
  float perDistance = 0;  // born for each unit that the node moves
  float length = 1;       // how long they are born
  bool loops = false;     // until Stop instead
  bool playsWhenShown = false;
  bool unscaled = false;  // also while the game is paused
  bool trails = false;    // they stay where they were born when the node moves
  ParticleArea area = ParticleArea::Whole;

  base::Vec2 lifetime{1, 1};     // these are ranges: seconds
  base::Vec2 speed;              // local units a second
  base::Vec2 direction{0, 360};  // degrees
  base::Vec2 angle{0, 360};      // degrees, at birth
  base::Vec2 spin;               // degrees a second
  base::Vec2 size{10, 10};       // width
  base::Vec2 sway;               // how far they swing to the sides

  base::Vec2 gravity;                    // local units a second, each second
  float drag = 0;                        // the speed falls to 1/e in 1/drag seconds
  std::vector<Colour> colours;           // one of them each; none: white
  std::vector<Asset<Picture>> pictures;  // parts of one texture; none: plain rectangles
  float fadeIn = 0;                      // over that first or last part of a life, 0..1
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
  void Stop();  // no more are born
  void StopAndClear();
  bool IsPlaying() const { return _time >= 0; }
  float TotalLength() const;  // until the last one has gone
  std::size_t Count() const { return _particles.size(); }
  // They are born only where this picture, stretched over the rectangle, is opaque. None: anywhere.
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
    int picture = -1;  // in the settings, whose pictures may be unloaded at any time
  };
  bool IsInShape(base::Vec2 share) const;
  base::Vec2 ChooseBirthplace() const;
  void Emit(int count, base::Vec2 wayBack = {});
  void Move(float seconds, base::Vec2 by);
  void Add(Mesh& mesh, const Particle& particle, const Picture* picture) const;

  std::vector<Particle> _particles;
  base::Ref<Picture> _shape;
  base::Vec2 _lastPlace;  // of the node in the world
  float _time = -1;
  float _owed = 0;  // the part of a particle that the last steps left over
  bool _isEmitting = false;
};

}  // namespace engine
