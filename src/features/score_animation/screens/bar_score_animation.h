// The animation of a new total score in the bar. A copy of the score appears with the new value, while the
// score itself is invisible. It starts when the label over the cell has already been visible for a moment.
#pragma once

#include "engine/canvas/canvas.h"
#include "engine/text/text.h"
#include "game/screen/bar/score_in_game_bar_animation_view.h"

namespace score_animation {

class BarScoreAnimation final : public game::ScoreInGameBarAnimationView {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: copy (with an OpacityGroup), text
  // `score` is the text in the bar that is hidden during the animation.
  void Initialize(engine::Node& score);

  // `write` is called while the score in the bar is invisible. It isn't called if the animation is stopped
  // before.
  void ShowAnimation(int newScoreValue, std::function<void()> write);
  void StopAnimation() { _sequence.Kill(); }
  void ResetAnimation();
  void SetScoreAnimationPosition(bool isCenter) override;

 private:
  base::Ref<engine::OpacityGroup> _copy;
  base::Ref<engine::Text> _text;
  base::Ref<engine::OpacityGroup> _score;
  engine::Sequence _sequence;
};

}  // namespace score_animation
