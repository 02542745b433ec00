// Base class for the animation of the score in the bar above the board. It is drawn over the score.
#pragma once

#include "engine/scene/component.h"

namespace game {

class ScoreInGameBarAnimationView : public engine::Component {
 public:
  // Moves the animation to the text of the score, which is either centred or aligned to the right.
  virtual void SetScoreAnimationPosition(bool isCenter) = 0;
};

}  // namespace game
