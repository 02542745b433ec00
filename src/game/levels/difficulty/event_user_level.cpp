#include "game/levels/difficulty/event_user_level.h"

namespace game {

using base::LevelDifficulty;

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
  if (skills.UserSkillThisEvent().EventId != eventId)
    skills.SetUserSkillThisEvent({eventId, EventUserLevelResolverBase::GetUserLevel(eventId)});
  return skills.UserSkillThisEvent().UserLevel;
}

}  // namespace game
