#include "game/levels/difficulty/event_segments.h"

#include "game/levels/difficulty/level_data_utils.h"

namespace game {

using base::LevelDifficulty;

int LiveOpsDifficultyConverter::ToLiveOps(LevelDifficulty difficulty) {
  const int value = static_cast<int>(difficulty);
  if (difficulty >= LevelDifficulty::Evil) return value - 1;
  return difficulty >= LevelDifficulty::Easy && difficulty <= LevelDifficulty::Expert ? value + 1 : 1;
}

LevelDifficulty LiveOpsDifficultyConverter::FromLiveOps(int number) {
  const std::int64_t wideNumber = number;  // avoid an overflow, because the number comes from a server
  return static_cast<LevelDifficulty>(number <= ToLiveOps(LevelDifficulty::Expert) ? wideNumber - 1
                                                                                   : wideNumber + 1);
}

EventSegmentResolverBase::EventSegmentResolverBase(const ILiveOpsStartEvent* startEvent,
                                                   const LevelDataUtils& difficulties)
    : EventSegmentResolverBase(startEvent,
                               [&difficulties] { return difficulties.ClassicDefaultDifficulty; }) {}

int EventSegmentResolverBase::GetSegmentPrimaryNumber() const {
  const LiveOpsEventState state = _startEvent ? _startEvent->StartEventState() : LiveOpsEventState::Idle;
  if (state == LiveOpsEventState::Won) return 2;
  return state == LiveOpsEventState::Lost || state == LiveOpsEventState::Missed ? 1 : 0;
}

}  // namespace game
