// The animated copy of the score in the bar above a level.
#pragma once

#include "engine/scene/component.h"

namespace game {

class ScoreInGameBarAnimationView : public engine::Component {
 public:
  // It lies on the score, in the middle or at the right edge of its place.
  virtual void SetScoreAnimationPosition(bool isCenter) = 0;
};

}  // namespace game
