// Plays all particle systems on a node and its children as one effect, for example a burst or confetti.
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
  // Fields: object (optional; a node that Play activates and Clear deactivates)
  void Describe(engine::Fields& fields) override;

  void Play();
  // Plays the effect. After `delay` seconds, its particles fade out over `fadeTime` seconds and are removed.
  void PlayAndFade(float delay, float fadeTime);
  void Stop();  // creates no new particles; existing ones stay until they expire
  void Clear();
  bool IsPlaying() const;
  float Length() const;  // seconds until the last particle disappears

  // Makes particles appear on the opaque parts of `image`. Also moves and resizes the effect's node to cover
  // the image.
  void SetShape(const engine::Image& image);
  void SetEmission(float perSecond);

 protected:
  base::Ref<engine::Node> _object;

 private:
  std::vector<engine::Particles*> GetSystems() const;
  void SetOpacity(float opacity);

  engine::Tween _fade;
};

}  // namespace ui
