/*
 * Turns the player's avatars into bytes for another device and merges such bytes back in. An
 * export first folds local progress into the stored sync models and then serialises them with the
 * special avatars. An import replaces the sync models, claims or advances avatars, posts the newly
 * unlocked ones to the user profile and saves the store. Merging keeps the best known state of
 * each avatar.
 */
#include "features/avatars/sync/avatars_sync_controller.h"

#include "base/collections.h"
#include "features/avatars/avatars_analytics.h"
#include "features/avatars/rules/basic_progress.h"

namespace avatars {

namespace {
void MergeProgress(AvatarsBasicSyncModel& syncModel, const AvatarBasicModel& localAvatar) {
  // A timestamp of 0 means that the avatar isn't unlocked.
  const bool isEarlier =
      localAvatar.ReceivedTimestamp != 0 && localAvatar.ReceivedTimestamp < syncModel.ReceivedTimestamp;
  // The earliest real unlock time wins. With 500 stored, a local 300 replaces it, while a local 0
  // leaves it alone. A stored 0 takes whatever the local avatar has.
  if (isEarlier || syncModel.ReceivedTimestamp == 0)
    syncModel.ReceivedTimestamp = localAvatar.ReceivedTimestamp;
  syncModel.IsUnlocked = syncModel.IsUnlocked || localAvatar.IsUnlocked();
  // Indexing the map adds a missing type with 0, so progress known only locally is copied. With 3
  // stored and 5 local the result is 5.
  for (const auto& [type, rule] : localAvatar.Progress)
    syncModel.Progress[type] = std::max(syncModel.Progress[type], rule.Current);
}
}  // namespace

void AvatarsSyncController::UpdateSyncModels() {
  for (const AvatarBasicModel& localAvatar : _store.Data.BasicModels)
    MergeProgress(_store.GetOrAddBasicSyncModel(localAvatar.Id), localAvatar);
  _store.Save();
}

std::optional<base::Bytes> AvatarsSyncController::GetSyncData() {
  // This must come before the copy below, or the export would miss progress made since the last
  // merge.
  UpdateSyncModels();
  AvatarsSyncModels syncData{_store.Data.BasicSyncModels};
  for (const AvatarModel& avatar : _store.Data.SpecialModels)
    syncData.SpecialAvatars.push_back({avatar.Id, avatar.ReceivedTimestamp});
  auto bytes = serialization::Serialize(syncData);
  if (!bytes) AvatarsAnalytics::SendGameHandledException("GetSyncData", "parse_error", "AvatarsDataModel");
  return bytes;
}

bool AvatarsSyncController::SetSyncData(std::span<const std::uint8_t> bytes) {
  if (bytes.empty()) return false;
  const auto syncData = serialization::TryDeserialize<AvatarsSyncModels>(bytes);
  if (!syncData) {
    AvatarsAnalytics::SendGameHandledException("SetSyncData", "parse_error",
                                               "AvatarsCatalogResponseBasicModel");
    return false;
  }
  // The sync models are replaced before anything is claimed, and the list is passed as a copy
  // because the loop below still reads it.
  ReplaceSyncModels(syncData->BasicAvatars);
  std::vector<AvatarModel> avatarsToPost;
  for (const AvatarsBasicSyncModel& importedAvatar : syncData->BasicAvatars)
    if (const auto unlockedAvatar = ImportAvatar(importedAvatar)) avatarsToPost.push_back(*unlockedAvatar);
  for (const auto& [id, receivedTimestamp] : syncData->SpecialAvatars)
    if (!_store.GetSpecialModel(id))
      avatarsToPost.push_back(_store.AddSpecialModel(id, receivedTimestamp, SyncToUserProfile));
  _profile.PostUserAvatars(avatarsToPost);
  _store.Save();
  return true;
}

// Stores the imported progress. Unlocked avatars that aren't in the catalogue yet are kept, because the
// user-profile server won't send them again.
void AvatarsSyncController::ReplaceSyncModels(std::vector<AvatarsBasicSyncModel> syncData) {
  for (const AvatarsBasicSyncModel& existing : _store.Data.BasicSyncModels) {
    const bool isInCatalogue = _store.GetBasicModel(existing.Id) != nullptr;
    const bool isImported = FindAvatar(syncData, existing.Id) != nullptr;
    // Other models missing from the import are dropped. For avatars in the store's basic list, the
    // next UpdateSyncModels creates them again from local progress.
    if (existing.IsUnlocked && !isInCatalogue && !isImported) syncData.push_back(existing);
  }
  _store.Data.BasicSyncModels = std::move(syncData);
}

std::optional<AvatarModel> AvatarsSyncController::ImportAvatar(const AvatarsBasicSyncModel& importedAvatar) {
  if (!importedAvatar.IsUnlocked) return ImportProgressAndTryUnlock(importedAvatar);
  // The claim asks for a profile sync, because PostUserAvatars skips avatars without that flag.
  return _claim(AvatarType::Basic, {.Id = importedAvatar.Id,
                                    .ReceivedTimestamp = importedAvatar.ReceivedTimestamp,
                                    .NeedSyncToUserProfile = true});
}

std::optional<AvatarModel> AvatarsSyncController::ImportProgressAndTryUnlock(
    const AvatarsBasicSyncModel& importedAvatar) {
  AvatarBasicModel* current = _store.GetCurrentBasicAvatarModel();
  // Progress is applied only to the avatar being earned now; for others it stays in the sync
  // models.
  if (!current || current->Id != importedAvatar.Id) return std::nullopt;
  for (auto& [type, progress] : current->Progress) {
    const std::uint32_t importedAmount = base::GetSafely(importedAvatar.Progress, type);
    // An import never lowers progress, and it is capped at the requirement. With 4 of 10 done, an
    // imported 3 is ignored and an imported 12 gives 10.
    if (importedAmount <= progress.Current) continue;
    progress.Current = std::min(importedAmount, progress.Required);
    progress.CurrentOnWidget = progress.Current;
  }
  if (!TryUnlock(*current, SyncToUserProfile, SkipReward)) return std::nullopt;
  return *current;
}

}  // namespace avatars
