#include "features/croco/screens/scene/animated_piece.h"

namespace croco {

void AnimatedPiece::OnCreate() {
  for (auto* runner : node().GetAllInChildren<CrocoQuestAnimationRunner>())
    Listen(runner->CueReached, [this](const std::string& key) {
      if (!OnCue(key) && !RaiseEvent(key)) PlaySoundId(key);
    });
}

bool AnimatedPiece::RaiseEvent(std::string_view eventKey, ClipVariation variation) {
  auto* events = node().Get<CrocoQuestEngineEventsInvoker>();
  return events && events->InvokeEventByKey(eventKey, variation);
}

void AnimatedPiece::PlaySoundId(std::string_view id) const {
  if (_playSound) _playSound(id);
}

}  // namespace croco
