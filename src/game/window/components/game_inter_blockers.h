// Makes an advertisement during a level wait for something else, for example for the animation of a new best
// score.
#pragma once

#include <vector>

#include "game/window/window_features.h"

namespace game {

class IGameWindowAnimationBlocker {
 public:
  virtual ~IGameWindowAnimationBlocker() = default;
  virtual bool IsBlocking() const = 0;
  base::Signal<> UnBlocked;
};

class GameWindowInterAnimationBlockerController {
 public:
  // Raised when the waiting is over. Passes the trigger of the first advertisement that had to wait.
  base::Signal<GameInterTriggerType> UnBlocked;

  void AddBlocker(IGameWindowAnimationBlocker& blocker) { _blockers.push_back(&blocker); }
  // Returns true if the advertisement has to wait. In this case, `UnBlocked` is raised later.
  bool TrySubscribeToBlocker(GameInterTriggerType trigger);

 private:
  std::vector<IGameWindowAnimationBlocker*> _blockers;  // components of the same window
  GameInterTriggerType _triggerType = GameInterTriggerType::None;
  base::Subscription _waiting;
};

}  // namespace game
