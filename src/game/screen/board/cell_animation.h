// Animates a cell. It can flash in a colour, let a digit grow when a hint places it, and fade in or out.
#pragma once

#include "base/colour.h"
#include "engine/motion/tween.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

namespace game {

class CellAnimation {
 public:
  // `flash` is drawn between the background and the digit. It is transparent except during a flash.
  void Initialize(engine::Node& cell, engine::Text& digit, engine::Image& flash);

  // Waits for `delay` seconds, fades the colour in over `time` seconds, and fades it out in half that time.
  void AnimateWithColor(float time, float delay, base::Colour colour);
  void StopAnimation();

  void AnimateHint();
  void ResetAnimationHint();

  void AnimateAlpha(float to, float time);

 private:
  base::Ref<engine::Node> _cell;
  base::Ref<engine::Text> _digit;
  base::Ref<engine::Image> _flash;
  engine::Tween _flashAnimation;
  engine::Tween _fadeAnimation;
  engine::Tween _hintAnimation;
};

}  // namespace game
