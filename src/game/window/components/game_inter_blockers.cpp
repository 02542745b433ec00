#include "game/window/components/game_inter_blockers.h"

#include <algorithm>

namespace game {

bool GameWindowInterAnimationBlockerController::TrySubscribeToBlocker(GameInterTriggerType trigger) {
  if (_waiting) return true;
  const auto blocking = std::ranges::find_if(_blockers, &IGameWindowAnimationBlocker::IsBlocking);
  if (blocking == _blockers.end()) return false;
  _triggerType = trigger;
  _waiting = (*blocking)->UnBlocked.Subscribe([this] {
    _waiting.Dispose();
    UnBlocked.Invoke(_triggerType);
  });
  return true;
}

}  // namespace game
