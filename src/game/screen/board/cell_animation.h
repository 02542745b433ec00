// What moves in a cell: the flash of a completed row or of a repeated digit, the pop of a digit that a hint
// placed, the fading of the whole cell. One flash at a time: a new one ends the last.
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
  // `flash` lies between background and digit and is seen only while it flashes.
  void Initialize(engine::Node& cell, engine::Text& digit, engine::Image& flash);

  // Swells for `time` after a delay, then fades twice as fast.
  void AnimateWithColor(float time, float delay, base::Colour colour);
  void StopAnimation();

  void AnimateHint();
  void ResetAnimationHint();

  void AnimateAlpha(float to, float time);

 private:
  base::Ref<engine::Node> _cell;
  base::Ref<engine::Text> _digit;
  base::Ref<engine::Image> _flash;
  engine::Tween _flashing;
  engine::Tween _fading;
  engine::Tween _popping;
};

}  // namespace game
