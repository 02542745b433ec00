// How basic avatars are earned: progress goes to the current one, and what it can't take flows on to the next
// locked ones. These change the record in memory and report each unlock; the caller saves.
#pragma once

#include "features/avatars/rules/avatars_data_controller.h"
#include "features/avatars/wire/catalogues.h"

namespace avatars {

// Stamps and marks an avatar whose rules are met, also for a second time.
bool TryUnlock(AvatarBasicModel& avatar, bool needSyncToUserProfile, bool needShowReward);

// Answers those that it unlocked.
std::vector<AvatarModel> AddBasicProgress(AvatarsDataController& store, RuleAmounts progress);
// None when the avatar is not listed or is unlocked already. It is not reported.
const AvatarBasicModel* ClaimBasicAvatar(AvatarsDataController& store, const ClaimAvatarModel& claim);
// Answers those that are listed.
std::vector<AvatarModel> MigrateBasicProgress(AvatarsDataController& store,
                                              std::span<const AvatarBasicMigrationModel> old);

// Makes the player's list that of the catalogue. What is begun or earned keeps its amounts, unless
// the kind of progress has changed; what the catalogue no longer lists leaves the player, earned or not.
void UpdateBasicModels(AvatarsDataController& store,
                       std::vector<AvatarsCatalogResponseBasicAvatarModel> entries);

// The current one, all unlocked ones, and locked ones up to that many with the current one.
std::vector<AvatarId> AvatarsToPreload(AvatarsDataController& store, std::uint32_t lockedCount);

}  // namespace avatars
