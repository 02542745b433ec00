// Base class for animations that are drawn over the score in the bar above the board.
#pragma once

#include "engine/scene/component.h"

namespace game {

class ScoreInGameBarAnimationView : public engine::Component {
 public:
  // Moves the animation to the score, which is either centred or right-aligned.
  virtual void SetScoreAnimationPosition(bool isCenter) = 0;
};

}  // namespace game
