/*
 * Turns claims, server responses and data from another device into entries in the lists of cups
 * and medals. New awards enter through ClaimAwardInternal, which refuses duplicates. A medal is
 * collected at once, while a cup starts locked and becomes collected in
 * SetChallengeAwardValuesInternal. SyncRemoteAwardsToLocal and ImportCollected therefore claim a
 * cup first and then complete it.
 */
#include "features/awards/rules/collection.h"

namespace awards {

namespace {
// Searches only the given list, so a cup and a medal may have the same id.
template <class CupOrMedal>
CupOrMedal* AddIfMissing(std::vector<CupOrMedal>& awards, const ClaimAwardModel& claim, AwardState state) {
  if (FindAward(awards, claim.AwardId)) return nullptr;
  return &awards.emplace_back(CupOrMedal{{.AwardId = claim.AwardId,
                                          .AwardTypeField = static_cast<int>(claim.Type),
                                          .AwardStateField = static_cast<int>(state),
                                          .ReceivedTimestamp = claim.ReceivedTime,
                                          .IsWatched = claim.IsWatched,
                                          .IsSyncRequired = claim.IsSyncRequired}});
}

// Completes a cup that the player has already collected, for example on another device. The number of days
// isn't transferred, so the cup's progress becomes 1 of 1.
bool CompleteCup(AwardsDataModel& savedAwards, std::uint32_t id) {
  constexpr int CurrentValue = 1;
  constexpr int RequiredValue = 1;
  constexpr bool DisableWatchedFlag = true;
  return SetChallengeAwardValuesInternal(FindAward(savedAwards.ChallengeModels, id), CurrentValue,
                                         RequiredValue, DisableWatchedFlag);
}

ClaimAwardModel CreateImportClaim(std::uint32_t id, AwardType type, std::uint64_t receivedTime) {
  return {
      .AwardId = id, .Type = type, .IsSyncRequired = true, .ReceivedTime = receivedTime, .IsWatched = true};
}
}  // namespace

AbstractAwardModel* ClaimAwardInternal(AwardsDataModel& savedAwards, const ClaimAwardModel& claim) {
  if (claim.Type == AwardType::Event)
    return AddIfMissing(savedAwards.EventModels, claim, AwardState::Accepted);
  // A cup is added as locked because its progress decides whether it is collected. If it were
  // accepted from the start, SetChallengeAwardValuesInternal wouldn't treat its completion as new.
  if (claim.Type == AwardType::Challenge)
    return AddIfMissing(savedAwards.ChallengeModels, claim, AwardState::Locked);
  return nullptr;
}

// Compares the stored values with the new ones before it overwrites them. A locked cup at 29 of 30
// that gets 30 of 30 becomes accepted, and is shown as new unless disableWatchedFlag is set. If 30
// of 30 arrives again, the function returns false, and the time of collection stays as it is.
bool SetChallengeAwardValuesInternal(AwardChallengeModel* award, int currentValue, int requiredValue,
                                     bool disableWatchedFlag) {
  if (!award) return false;
  const bool wasInProgress = award->RequiredValue != award->CurrentValue;  // false for a cup with 0 of 0 days
  const bool wasComplete = award->IsAccepted() && !wasInProgress;
  if (wasComplete) return false;
  const bool isNewlyCollected = currentValue == requiredValue && !award->IsAccepted();
  if (isNewlyCollected) {
    award->AwardStateField = static_cast<int>(AwardState::Accepted);
    award->ReceivedTimestamp = UnixTimeNow();
    award->IsSyncRequired = true;
    // A cup that goes straight from 0 of 0 to complete was never in progress here, so it counts as
    // watched.
    const bool isShownAsNew = !disableWatchedFlag && wasInProgress;
    award->IsWatched = !isShownAsNew;
  }
  award->RequiredValue = requiredValue;
  award->CurrentValue = currentValue;
  return true;
}

bool SyncRemoteAwardsToLocal(AwardsDataModel& savedAwards,
                             std::span<const UserAwardsResponseAwardModel> remote) {
  bool hasChanged = false;
  for (const UserAwardsResponseAwardModel& award : remote) {
    const AwardType type = GetAwardType(award.Type);
    const bool isKnown =
        FindAward(savedAwards.ChallengeModels, award.Id) || FindAward(savedAwards.EventModels, award.Id);
    if (!isKnown) {
      ClaimAwardInternal(savedAwards, {.AwardId = award.Id,
                                       .Type = type,
                                       .IsSyncRequired = false,
                                       .ReceivedTime = award.ObtainedAt,
                                       .IsWatched = true});
      hasChanged = true;
    }
    // Runs for known cups too: one that stands at 12 of 30 here, but is in the server's list,
    // becomes 1 of 1. A cup that is already complete gives false and doesn't count as a change.
    if (type == AwardType::Challenge && CompleteCup(savedAwards, award.Id)) hasChanged = true;
  }
  return hasChanged;
}

AwardsSyncData ExportCollected(const AwardsDataModel& savedAwards) {
  AwardsSyncData collected;
  for (const AwardChallengeModel& cup : savedAwards.ChallengeModels)
    if (cup.IsFull()) collected.ChallengeAwardsDict[cup.AwardId] = cup.ReceivedTimestamp;
  for (const AwardEventModel& medal : savedAwards.EventModels)
    if (medal.IsAccepted()) collected.EventAwardsDict[medal.AwardId] = medal.ReceivedTimestamp;
  return collected;
}

std::vector<AbstractAwardModel> ImportCollected(AwardsDataModel& savedAwards,
                                                const AwardsSyncData& collected) {
  std::vector<AbstractAwardModel> awardsToReport;
  for (const auto& [id, time] : collected.ChallengeAwardsDict) {
    ClaimAwardInternal(savedAwards, CreateImportClaim(id, AwardType::Challenge, time));
    CompleteCup(savedAwards, id);
    // The dereference relies on the claim above: the cup either existed already or has just been
    // added, so FindAward can't return null.
    const AwardChallengeModel& cup = *FindAward(savedAwards.ChallengeModels, id);
    // Also picks up cups that were collected earlier and still have to be reported, whereas the
    // medals below are reported only if they are new.
    if (cup.IsAccepted() && cup.IsSyncRequired) awardsToReport.push_back(cup);
  }
  for (const auto& [id, time] : collected.EventAwardsDict) {
    const ClaimAwardModel claim = CreateImportClaim(id, AwardType::Event, time);
    const AbstractAwardModel* newMedal = ClaimAwardInternal(savedAwards, claim);
    if (newMedal) awardsToReport.push_back(*newMedal);
  }
  return awardsToReport;
}

std::map<std::uint32_t, AbstractAwardModel*> GetLocalAwardsAsDictionary(AwardsDataModel& savedAwards) {
  std::map<std::uint32_t, AbstractAwardModel*> awards;
  for (AwardChallengeModel& cup : savedAwards.ChallengeModels) awards[cup.AwardId] = &cup;
  // Medals must come second, because the later assignment replaces a cup with the same id.
  for (AwardEventModel& medal : savedAwards.EventModels) awards[medal.AwardId] = &medal;
  awards.erase(0);
  return awards;
}

}  // namespace awards
