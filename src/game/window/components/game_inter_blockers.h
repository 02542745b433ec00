// What an advertisement in the middle of a level has to wait for, such as the celebration of a record.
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
  // With what was asked for meanwhile; of several requests the first one counts.
  base::Signal<GameInterTriggerType> UnBlocked;

  void AddBlocker(IGameWindowAnimationBlocker& blocker) { _blockers.push_back(&blocker); }
  // Whether somebody blocks: then `UnBlocked` tells when it may come.
  bool TrySubscribeToBlocker(GameInterTriggerType trigger);

 private:
  std::vector<IGameWindowAnimationBlocker*> _blockers;  // components of the same window
  GameInterTriggerType _triggerType = GameInterTriggerType::None;
  base::Subscription _waiting;
};

}  // namespace game
