// The running score: a cell earns points once, when it first holds its digit; fewer the longer the player
// waited, more when a row, column or box is complete with it.
#pragma once

#include "base/signal.h"

namespace game {

class IScoreHandler {
 public:
  virtual ~IScoreHandler() = default;
  virtual int Score() const = 0;
  virtual int CalcPoints() const = 0;  // what a right digit would earn now
  base::Signal<int> ScoreChanged;
};

}  // namespace game
