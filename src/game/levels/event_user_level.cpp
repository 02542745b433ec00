/*
 * Turns the player's skill into the numbers that events work with. A resolver works out a
 * difficulty from the completed games, and the seasonal one keeps that result for one event at a
 * time. The segment resolver then combines the converted difficulty, as the last digit, with a
 * digit for the outcome of the start event.
 */
#include "game/levels/event_user_level.h"

#include "game/levels/level_data_utils.h"

namespace game {

using base::LevelDifficulty;

int LiveOpsDifficultyConverter::ToLiveOps(LevelDifficulty difficulty) {
  // The enum has a gap after Expert, so the shift changes its sign there: Expert is 3 and becomes
  // 4, but Legend is 8 and becomes 7. Values in the gap or below Easy give 1.
  const int value = static_cast<int>(difficulty);
  if (difficulty >= LevelDifficulty::Evil) return value - 1;
  return difficulty >= LevelDifficulty::Easy && difficulty <= LevelDifficulty::Expert ? value + 1 : 1;
}

LevelDifficulty LiveOpsDifficultyConverter::FromLiveOps(int number) {
  const std::int64_t wideNumber = number;  // avoid an overflow, because the number comes from a server
  return static_cast<LevelDifficulty>(number <= ToLiveOps(LevelDifficulty::Expert) ? wideNumber - 1
                                                                                   : wideNumber + 1);
}

EventUserLevelResolverBase::EventUserLevelResolverBase(
    const UserLevelServices& services, std::unique_ptr<IDifficultyResolver> difficultyResolver)
    : UserLevelResolverBase(services, difficultyResolver
                                          ? std::move(difficultyResolver)
                                          : services.DifficultyResolvers.GetDefaultResolver()) {}

LevelDifficulty EventUserLevelResolverBase::GetUserLevel(int /*eventId*/) {
  return UserLevelResolverBase::GetUserLevel(GetCompletedGames(), UserSkillType::Lo);
}

LevelDifficulty LiveOpsUserLevelResolver::GetUserLevel(int eventId) {
  UserSkillDataSerializationController& skills = Services().Skills;
  // Only one event is stored, so another id replaces it. The call must stay qualified: a plain
  // GetUserLevel() is virtual and would enter this method again.
  if (skills.UserSkillThisEvent().EventId != eventId)
    skills.SetUserSkillThisEvent({eventId, EventUserLevelResolverBase::GetUserLevel(eventId)});
  return skills.UserSkillThisEvent().UserLevel;
}

// The lambda holds a reference, so `difficulties` must outlive the resolver. A later change of the
// default difficulty takes effect at the next call.
EventSegmentResolverBase::EventSegmentResolverBase(const ILiveOpsStartEvent* startEvent,
                                                   const LevelDataUtils& difficulties)
    : EventSegmentResolverBase(startEvent,
                               [&difficulties] { return difficulties.ClassicDefaultDifficulty; }) {}

int EventSegmentResolverBase::GetSegmentPrimaryNumber() const {
  const LiveOpsEventState state = _startEvent ? _startEvent->StartEventState() : LiveOpsEventState::Idle;
  if (state == LiveOpsEventState::Won) return 2;
  // Lost (30) and Missed (50) are tested one by one, because Won (40) lies between them.
  return state == LiveOpsEventState::Lost || state == LiveOpsEventState::Missed ? 1 : 0;
}

}  // namespace game
