/*
 * Holds back one trigger until the first active blocker it finds raises its signal, then passes
 * that trigger on.
 */
#include "game/window/components/game_inter_blockers.h"

#include <algorithm>

namespace game {

bool GameWindowInterAnimationBlockerController::TrySubscribeToBlocker(GameInterTriggerType trigger) {
  // A second trigger during the wait also gets true, but only the first is raised.
  if (_blockerSubscription) return true;
  const auto activeBlocker = std::ranges::find_if(_blockers, &IGameWindowAnimationBlocker::IsBlocking);
  if (activeBlocker == _blockers.end()) return false;
  _triggerType = trigger;
  _blockerSubscription = (*activeBlocker)->UnBlocked.Subscribe([this] {
    _blockerSubscription.Dispose();
    UnBlocked.Invoke(_triggerType);
  });
  return true;
}

}  // namespace game
