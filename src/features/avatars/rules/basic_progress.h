// Functions that add progress to basic avatars, which are earned one after another. They change only the data
// in memory, so the caller must save it.
#pragma once

#include "features/avatars/rules/avatars_data_controller.h"
#include "features/avatars/wire/catalogues.h"

namespace avatars {

// Named values for the arguments of TryUnlock().
inline constexpr bool SyncToUserProfile = true;
inline constexpr bool ShowReward = true;
inline constexpr bool SkipReward = false;

// If the avatar has all required progress, unlocks it and returns true, even if it was already unlocked.
bool TryUnlock(AvatarBasicModel& avatar, bool mustSyncToUserProfile, bool mustShowReward);

// Adds progress to the player's avatars. Returns the newly unlocked ones.
std::vector<AvatarModel> AddBasicProgress(AvatarsDataController& store, RuleAmounts earnedAmounts);
// Unlocks an avatar. Returns std::nullopt if it isn't in the player's list or is already unlocked.
std::optional<AvatarModel> ClaimBasicAvatar(AvatarsDataController& store, const ClaimAvatarModel& claim);
// Applies progress from an older save format. Returns the avatars from `oldRecords` that are in the player's
// list.
std::vector<AvatarModel> MigrateBasicProgress(AvatarsDataController& store,
                                              std::span<const AvatarBasicMigrationModel> oldRecords);

// Replaces the player's list with the avatars in the catalogue, but keeps the player's progress. Avatars that
// are no longer in the catalogue are removed, even if unlocked.
void UpdateBasicModels(AvatarsDataController& store,
                       std::vector<AvatarsCatalogResponseBasicAvatarModel> entries);

// Returns all unlocked avatars, and up to `maxLockedCount` locked ones, beginning with the one that the
// player is earning.
std::vector<AvatarId> GetAvatarsToPreload(AvatarsDataController& store, std::uint32_t maxLockedCount);

}  // namespace avatars
