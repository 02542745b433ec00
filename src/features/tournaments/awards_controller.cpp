/*
 * Turns tournament achievements into claimed awards and reward events, and downloads trophy
 * thumbnails ahead of time; both paths read award ids from text and skip those that don't parse as
 * numbers.
 */
#include "features/tournaments/awards_controller.h"

#include "base/number_text.h"
#include "base/time_utils.h"

namespace tournaments {

awards::ClaimAwardModel GetClaimAwardModel(std::uint32_t awardId) {
  constexpr bool isSyncRequired = true;
  return {awardId, awards::AwardType::Event, isSyncRequired};
}

awards::AwardEvent CreateAward(const AchievementInfo& achievement, std::uint32_t awardId) {
  awards::AwardEvent award;
  award.award_type = awards::AwardType::Event;
  award.award_id = awardId;
  award.id = achievement.id;
  award.received_timestamp = base::ToSecondsPrecision(achievement.claimed_date);
  award.state = awards::AwardState::Accepted;
  award.EventState = awards::AwardEventState::Collected;
  award.EventType = awards::AwardEventType::Tournaments;
  return award;
}

void TournamentsAwardsController::ApplyAchievements(std::span<const AchievementInfo> achievements) {
  for (const AchievementInfo& achievement : achievements) {
    const auto awardId = base::ParseNumber<std::uint32_t>(achievement.award_id);
    // A skipped achievement raises no error, and the rest of the list is still processed.
    if (!awardId || achievement.medal == TrophyType::None) continue;
    // The claim comes first, so the subscribers of ApplyReward run after the awards manager has
    // been told.
    _awards.ClaimAward(GetClaimAwardModel(*awardId));
    ApplyReward.Invoke(CreateAward(achievement, *awardId));
  }
}

void TournamentsAwardsController::TryLoadTrophyAssets(const TournamentEvent& tournament) {
  const auto& trophies = tournament.Info().trophies;
  const bool canWinTrophy = !tournament.Silent() && tournament.LocalTotalScore() > 0;
  if (!trophies || !canWinTrophy) return;
  for (const TournamentTrophyResponse& trophy : *trophies) {
    // Text that isn't a number becomes 0, so it's skipped in the same way as an id of "0".
    const std::uint32_t awardId = base::ParseNumber<std::uint32_t>(trophy.award).value_or(0);
    if (awardId != 0) _awards.CacheSprite(awardId, awards::AwardResourceType::Thumbnail);
  }
}

}  // namespace tournaments
