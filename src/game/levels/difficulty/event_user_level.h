// Determines how difficult an event is for this player.
#pragma once

#include "game/levels/difficulty/user_level_resolver.h"

namespace game {

class EventUserLevelResolverBase : public UserLevelResolverBase {
 public:
  // `difficultyResolver` counts the player's wins. If it is null, a default one is used.
  explicit EventUserLevelResolverBase(const UserLevelServices& services,
                                      std::unique_ptr<IDifficultyResolver> difficultyResolver = nullptr);
  virtual ~EventUserLevelResolverBase() = default;
  virtual base::LevelDifficulty GetUserLevel(int eventId);
};

// Chooses the difficulty of a seasonal event. It stays the same until GetUserLevel() is called for another
// event.
class LiveOpsUserLevelResolver final : public EventUserLevelResolverBase {
 public:
  using EventUserLevelResolverBase::EventUserLevelResolverBase;
  base::LevelDifficulty GetUserLevel(int eventId) override;
};

}  // namespace game
