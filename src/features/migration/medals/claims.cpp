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
  if (awards::MedalsManagerAndroid().IsUniversalMedal(medal)) return {};
  if (const auto award = AwardsListAndroid::GetItem(medal)) return {award->id};
  const auto award = AwardsListIos::GetItem(medal);
  if (!award) return {};
  const int seasons = IsRecurringOnIos(medal) ? MaxSeasonsOfMedal : 1;
  std::vector<int> ids;
  for (int season = 0; season < seasons; ++season) ids.push_back(award->id + season * IdsBetweenSeasons);
  return ids;
}

std::vector<awards::ClaimAwardModel> MakeAwardClaims(std::span<const awards::SeasonMedalNewDTO> medals) {
  std::map<std::string, std::vector<int>> seasonsOfMedal;
  std::vector<awards::ClaimAwardModel> claims;
  for (const awards::SeasonMedalNewDTO& medalRow : medals) {
    const std::vector<int> ids = GetAwardIds(medalRow.medal);
    std::vector<int>& seasons = seasonsOfMedal[medalRow.medal];
    const bool isNewSeason = base::AddOnce(seasons, medalRow.seasonId);
    if (!isNewSeason) continue;
    const std::size_t seasonIndex = seasons.size() - 1;
    const bool hasAward = seasonIndex < ids.size();
    if (hasAward) claims.push_back(awards::ToClaim(medalRow, ids[seasonIndex]));
  }
  return claims;
}

}  // namespace migration
