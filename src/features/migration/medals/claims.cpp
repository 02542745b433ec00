#include "features/migration/medals/claims.h"

#include "base/collections.h"
#include "features/awards/old_data/medal_names.h"
#include "features/migration/medals/awards_lists.h"

namespace migration {

namespace {
constexpr int MaxSeasonsOfMedal = 20;
// The difference between a medal's award ids in two successive seasons. Larger than all ids in the tables, so
// that seasons don't overlap.
constexpr int IdsBetweenSeasons = 10'000;

bool IsRecurringOnIos(const std::string& medal) {
  return awards::MedalsManagerIos().GetMedalName(medal, 0) != medal;
}
}  // namespace

std::vector<int> GetAwardIds(const std::string& medal) {
  const bool isConvertedByAwardsFeature = awards::MedalsManagerAndroid().IsUniversalMedal(medal);
  if (isConvertedByAwardsFeature) return {};
  if (const auto androidAward = AwardsListAndroid::GetItem(medal)) return {androidAward->id};
  const auto iosAward = AwardsListIos::GetItem(medal);
  if (!iosAward) return {};
  const int seasons = IsRecurringOnIos(medal) ? MaxSeasonsOfMedal : 1;
  std::vector<int> ids;
  for (int season = 0; season < seasons; ++season) ids.push_back(iosAward->id + season * IdsBetweenSeasons);
  return ids;
}

std::vector<awards::ClaimAwardModel> MakeAwardClaims(std::span<const awards::SeasonMedalNewDTO> medals) {
  std::map<std::string, std::vector<int>> seasonsOfMedal;
  std::vector<awards::ClaimAwardModel> claims;
  for (const awards::SeasonMedalNewDTO& medal : medals) {
    std::vector<int>& wonSeasons = seasonsOfMedal[medal.medal];
    const bool isNewSeason = base::AddOnce(wonSeasons, medal.seasonId);
    if (!isNewSeason) continue;
    const std::vector<int> idsOfSuccessiveWins = GetAwardIds(medal.medal);
    const std::size_t earlierWins = wonSeasons.size() - 1;
    const bool hasAward = earlierWins < idsOfSuccessiveWins.size();
    if (hasAward) claims.push_back(awards::ToClaim(medal, idsOfSuccessiveWins[earlierWins]));
  }
  return claims;
}

}  // namespace migration
