// The new total in the bar: when the label has risen, a copy pops up in place of the score and gives way to
// it again.
#pragma once

#include "engine/canvas/canvas.h"
#include "engine/text/text.h"
#include "game/screen/bar/score_in_game_bar_animation_view.h"

namespace score_animation {

class BarScoreAnimation final : public game::ScoreInGameBarAnimationView {
 public:
  void Describe(engine::Fields& fields) override;  // copy (with an OpacityGroup), text
  // The bar's own score, which it stands in for.
  void Initialize(engine::Node& score);

  // `write` is called while the bar's own score can't be seen; never, if it is stopped before.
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
