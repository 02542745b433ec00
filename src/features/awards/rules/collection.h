// Functions that add awards to the player's collection and select awards from it. They only change the data
// in memory. Pointers to awards are valid until the next award is added.
#pragma once

#include <functional>
#include <span>

#include "features/awards/rules/award_time.h"
#include "features/awards/wire/award_models.h"
#include "features/awards/wire/messages.h"

namespace awards {

// An award that the player has just won, or that is imported.
struct ClaimAwardModel {
  std::uint32_t AwardId = 0;
  AwardType Type = AwardType::None;
  bool IsSyncRequired = false;  // must be reported to the user-profile server
  std::uint64_t ReceivedTime = UnixTimeNow();
  bool IsWatched = false;
};

template <class Model>
Model* FindAward(std::vector<Model>& awards, std::uint32_t id) {
  const auto found = std::ranges::find(awards, id, &AbstractAwardModel::AwardId);
  return found == awards.end() ? nullptr : &*found;
}

// Adds an award and returns it. Returns null if the player already has an award of this type with this id, or
// if the type is None.
AbstractAwardModel* ClaimAwardInternal(AwardsDataModel& savedAwards, const ClaimAwardModel& claim);

// Updates a cup's progress, and marks the cup as collected if both values are equal. Returns false if `award`
// is null or was already complete. `disableWatchedFlag` prevents the cup from being shown as new.
bool SetChallengeAwardValuesInternal(AwardChallengeModel* award, int currentValue, int requiredValue,
                                     bool disableWatchedFlag);

// Adds awards from the user-profile server, but never removes any. Returns true if anything has changed.
bool SyncRemoteAwardsToLocal(AwardsDataModel& savedAwards,
                             std::span<const UserAwardsResponseAwardModel> remote);

AwardsSyncData ExportCollected(const AwardsDataModel& savedAwards);
// Adds awards from another device. Returns those that must be reported to the user-profile server.
std::vector<AbstractAwardModel> ImportCollected(AwardsDataModel& savedAwards,
                                                const AwardsSyncData& collected);

// Returns all awards by id, except for id 0. If a cup and a medal have the same id, the result contains the
// medal.
std::map<std::uint32_t, AbstractAwardModel*> GetLocalAwardsAsDictionary(AwardsDataModel& savedAwards);

using MetaFinder = std::function<const AwardsCatalogAwardMetaModel*(std::uint32_t id)>;

// Returns the award with the highest weight from each set, followed by all awards that don't belong to a set.
// Awards that aren't in the catalogue are left out.
template <class Model>
std::vector<Model> HighestWeightFilter(const std::vector<Model>& awards, const MetaFinder& findMeta) {
  std::vector<Model> heaviest;
  std::vector<Model> withoutSet;
  std::map<std::uint32_t, std::size_t> indexBySet;
  for (const Model& award : awards) {
    const AwardsCatalogAwardMetaModel* meta = findMeta(award.AwardId);
    if (!meta) continue;
    if (meta->SetId == 0) {
      withoutSet.push_back(award);
      continue;
    }
    const auto [set, isFirst] = indexBySet.try_emplace(meta->SetId, heaviest.size());
    if (isFirst)
      heaviest.push_back(award);
    else if (meta->Weight > findMeta(heaviest[set->second].AwardId)->Weight)
      heaviest[set->second] = award;
  }
  heaviest.insert(heaviest.end(), withoutSet.begin(), withoutSet.end());
  return heaviest;
}

}  // namespace awards
