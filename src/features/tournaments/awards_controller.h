// Grants the player awards (see `features/awards`) for trophies won in tournaments.
#pragma once

#include <span>

#include "features/awards/awards_manager.h"
#include "features/awards/wire/legacy_awards.h"
#include "features/tournaments/rules/tournament_event.h"

namespace tournaments {

awards::ClaimAwardModel GetClaimAwardModel(std::uint32_t awardId);
awards::AwardEvent CreateAward(const AchievementInfo& achievement, std::uint32_t awardId);

class TournamentsAwardsController {
 public:
  explicit TournamentsAwardsController(awards::AwardsManager& awards) : _awards(awards) {}

  void ApplyAchievements(std::span<const AchievementInfo> achievements);
  base::Signal<const awards::AwardEvent&> ApplyReward;

  engine::PictureRequest LoadMedalSprite(std::uint32_t medalId, awards::AwardResourceType type) {
    return _awards.SpriteRequest(medalId, type);
  }
  // Downloads the trophy pictures once the player has points, so that the popup at the end of the tournament
  // can show them even offline.
  void TryLoadTrophyAssets(const TournamentEvent& tournament);

 private:
  awards::AwardsManager& _awards;
};

}  // namespace tournaments
