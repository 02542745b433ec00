// The label "+60" that pops up over a cell, waits, and fades as it rises.
#pragma once

#include "engine/canvas/canvas.h"
#include "engine/text/text.h"

namespace score_animation {

class ScoreAnimationView final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // moving (with an OpacityGroup), text

  // For a cell in column `x` of `columns` that lies at `position` in the world.
  void UpdateState(int x, int columns, base::Vec2 position, int gain);
  base::Vec2 Place() const { return _place; }  // of that cell
  int Gain() const { return _gain; }
  void ShowAnimation();  // hides it in the end
  void StopAnimation();  // hides it at once

 private:
  base::Ref<engine::OpacityGroup> _moving;
  base::Ref<engine::Text> _text;
  base::Vec2 _place;
  int _gain = 0;
  engine::Sequence _sequence;
};

}  // namespace score_animation
