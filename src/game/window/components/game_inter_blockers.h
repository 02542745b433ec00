// Delays an advertisement during a level until an animation has ended.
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
  // Raised when the advertisement may be shown.
  base::Signal<GameInterTriggerType> UnBlocked;

  void AddBlocker(IGameWindowAnimationBlocker& blocker) { _blockers.push_back(&blocker); }
  // Returns true if the advertisement has to wait. `UnBlocked` is raised when it may be shown.
  bool TrySubscribeToBlocker(GameInterTriggerType trigger);

 private:
  std::vector<IGameWindowAnimationBlocker*> _blockers;  // components of the same window
  GameInterTriggerType _triggerType = GameInterTriggerType::None;
  base::Subscription _blockerSubscription;
};

}  // namespace game
