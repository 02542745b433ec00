// How awards enter the player's collection and which of them count. All of this changes memory only; a
// pointer into the record holds until the next claim.
#pragma once

#include <functional>
#include <span>

#include "features/awards/wire/award_models.h"
#include "features/awards/wire/messages.h"

namespace awards {

template <class Model>
Model* FindAward(std::vector<Model>& awards, std::uint32_t id) {
  const auto found = std::ranges::find(awards, id, &AbstractAwardModel::AwardId);
  return found == awards.end() ? nullptr : &*found;
}

// The new award: a cup begins locked with 0 of 0, a medal is accepted at once. None when one of this kind and
// id is held already, or the kind is neither.
AbstractAwardModel* ClaimAwardInternal(AwardsDataModel& data, const ClaimAwardModel& claim);

// Fills a cup, and collects it when both values are equal. False when there is none or it was collected
// before. It shows as new only if the player saw it unfinished, and never with `disableWatchedFlag`.
bool SetChallengeAwardValuesInternal(AwardChallengeModel* award, int currentValue, int requiredValue,
                                     bool disableWatchedFlag);

// Adds what the user-profile service knows; takes nothing away. Answers whether anything has changed.
bool SyncRemoteAwardsToLocal(AwardsDataModel& data, std::span<const UserAwardsResponseAwardModel> remote);

AwardsSyncData ExportCollected(const AwardsDataModel& data);
// Answers the awards that the user-profile service must hear of.
std::vector<AbstractAwardModel> ImportCollected(AwardsDataModel& data, const AwardsSyncData& collected);

// Without id 0; of a cup and a medal with one id, the medal.
std::map<std::uint32_t, AbstractAwardModel*> GetLocalAwardsAsDictionary(AwardsDataModel& data);

// The heaviest of each set, in the order in which the sets were met, and then those without a set. An award
// that the catalogue doesn't know is left out.
using MetaOf = std::function<const AwardsCatalogAwardMetaModel*(std::uint32_t id)>;
template <class Model>
std::vector<Model> HighestWeightFilter(const std::vector<Model>& awards, const MetaOf& metaOf) {
  std::vector<Model> chosen;
  std::vector<Model> single;
  std::map<std::uint32_t, std::size_t> placeOfSet;
  for (const Model& award : awards) {
    const AwardsCatalogAwardMetaModel* meta = metaOf(award.AwardId);
    if (!meta) continue;
    if (meta->SetId == 0) {
      single.push_back(award);
      continue;
    }
    const auto [set, isFirst] = placeOfSet.try_emplace(meta->SetId, chosen.size());
    if (isFirst)
      chosen.push_back(award);
    else if (meta->Weight > metaOf(chosen[set->second].AwardId)->Weight)
      chosen[set->second] = award;
  }
  chosen.insert(chosen.end(), single.begin(), single.end());
  return chosen;
}

}  // namespace awards
