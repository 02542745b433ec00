// All particle systems of a node and below it, played as one effect: a burst, a trail, confetti.
//
//   <node name="burst"> <ParticleEffect/> <node> <Particles …/> </node> <node> <Particles …/> </node> </node>
#pragma once

#include <vector>

#include "engine/motion/tween.h"
#include "engine/scene/component.h"
#include "engine/scene/node.h"

namespace engine {
class Image;
class Particles;
}  // namespace engine

namespace ui {

class ParticleEffect : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // object (active only while it plays; may be left out)

  void Play();
  // After the pause all of it fades away and is cleared.
  void PlayAndFade(float pause, float fadeTime);
  void Stop();  // no more are born; the others live on
  void Clear();
  bool IsPlaying() const;
  float Length() const;  // until the last particle is gone

  // Particles are born on the opaque parts of that image, which the effect's node then covers.
  void SetShape(const engine::Image& image);
  void SetEmission(float perSecond);

 protected:
  base::Ref<engine::Node> _object;

 private:
  std::vector<engine::Particles*> Systems() const;
  void SetStrength(float strength);

  engine::Tween _fade;
};

}  // namespace ui
