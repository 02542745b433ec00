/*
 * Turns old award records into current models in two stages. CreateFromLegacy() builds the
 * record's options and flags, and CopyAwardsWithNewIds() later appends the awards themselves. That
 * copy can be repeated: awards whose id is still 0 are passed over and picked up by a later call.
 * It changes both records, so the caller has to save both. The two functions at the end work
 * directly on the stored old data instead.
 */
#include "features/awards/old_data/legacy_conversion.h"

#include "base/runtime.h"
#include "base/terms/keys.h"
#include "base/time_utils.h"
#include "features/awards/rules/collection.h"

namespace awards {

namespace {
AbstractAwardModel ToModel(const Award& legacyAward, bool isSyncRequired) {
  const base::DateTime timeIfInvalid = base::Runtime::Current().clock->Now();
  const base::DateTime receivedTime =
      base::FromSecondsPrecision(legacyAward.received_timestamp, timeIfInvalid);
  return {.AwardId = legacyAward.award_id,
          .AwardTypeField = static_cast<int>(legacyAward.award_type),
          .AwardStateField = static_cast<int>(legacyAward.state),
          .ReceivedTimestamp = ToUnixTime(receivedTime),
          .IsWatched = legacyAward.is_watched,
          .IsSyncRequired = isSyncRequired};
}

AwardChallengeModel ToModel(const AwardChallenge& legacyAward) {
  // Decides whether the cup is marked for sync: 30 of 30 is, 29 of 30 isn't, and neither is 0 of
  // 0, because a cup without a requirement can't be complete.
  const bool isFull = legacyAward.RequiredValue > 0 && legacyAward.RequiredValue == legacyAward.CurrentValue;
  return {ToModel(legacyAward, isFull), legacyAward.RequiredValue, legacyAward.CurrentValue};
}

AwardEventModel ToModel(const AwardEvent& legacyAward) {
  return {ToModel(legacyAward, true)};
}

template <class LegacyAward, class Model>
bool CopyMigratableAwards(std::vector<LegacyAward>& oldAwards, std::vector<Model>& models) {
  const std::size_t previousCount = models.size();
  for (LegacyAward& legacyAward : oldAwards) {
    const bool hasNewId = legacyAward.award_id != 0;
    // The lookup also sees models added earlier in this loop, so two old awards with the same id
    // give one model.
    const bool isCopied = legacyAward.is_migrated || FindAward(models, legacyAward.award_id);
    if (!hasNewId || isCopied) continue;
    models.push_back(ToModel(legacyAward));
    legacyAward.is_migrated = true;
  }
  return models.size() > previousCount;
}
}  // namespace

AwardsDataModel CreateFromLegacy(const AwardsManagerData& legacyData) {
  return {.VersionStr = legacyData.VersionStr,
          .OptionsField = static_cast<int>(legacyData.Options),
          .IsChallengesMigrated = legacyData.IsChallengesMigrated,
          .IsEventsMigrated = legacyData.IsEventsMigrated,
          .IsDataMigratedFromLegacy = true,
          .TotalUnwatched = legacyData.TotalUnwatched};
}

bool CopyAwardsWithNewIds(AwardsManagerData& legacyData, AwardsDataModel& data) {
  // Both results are computed before they are combined. A direct `||` between the calls would skip
  // the medals whenever a cup was copied.
  const bool hasCopiedCups = CopyMigratableAwards(legacyData.MedalsChallenges, data.ChallengeModels);
  const bool hasCopiedMedals = CopyMigratableAwards(legacyData.MedalsEvents, data.EventModels);
  return hasCopiedCups || hasCopiedMedals;
}

std::optional<std::vector<AwardEvent>> GetLegacyAwards(const core::IDataProvider& store) {
  const auto legacyData = store.TryGetValue<AwardsManagerData>(base::KeyValueConsts::AwardsDataKey);
  return legacyData ? std::optional(legacyData->MedalsEvents) : std::nullopt;
}

void SetLegacyAwards(core::IDataProvider& store, std::vector<AwardEvent> awards) {
  auto legacyData = store.TryGetValue<AwardsManagerData>(base::KeyValueConsts::AwardsDataKey);
  // Without stored old data nothing is written, so this never creates a record that holds only
  // medals.
  if (!legacyData) return;
  legacyData->MedalsEvents = std::move(awards);
  store.SetValue(base::KeyValueConsts::AwardsDataKey, *legacyData);
}

}  // namespace awards
