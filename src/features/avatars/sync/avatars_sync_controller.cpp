#include "features/avatars/sync/avatars_sync_controller.h"

#include "base/collections.h"
#include "features/avatars/avatars_analytics.h"
#include "features/avatars/rules/basic_progress.h"

namespace avatars {

namespace {
void MergeInto(AvatarsBasicSyncModel& known, const AvatarBasicModel& local) {
  // A timestamp of 0 means that the avatar isn't unlocked.
  const bool isEarlier = local.ReceivedTimestamp != 0 && local.ReceivedTimestamp < known.ReceivedTimestamp;
  if (isEarlier || known.ReceivedTimestamp == 0) known.ReceivedTimestamp = local.ReceivedTimestamp;
  known.IsUnlocked = known.IsUnlocked || local.IsUnlocked();
  for (const auto& [type, rule] : local.Progress)
    known.Progress[type] = std::max(known.Progress[type], rule.Current);
}
}  // namespace

std::optional<base::Bytes> AvatarsSyncController::GetSyncData() {
  AvatarsDataModel& data = _store.Data;
  for (const AvatarBasicModel& local : data.BasicModels) {
    AvatarsBasicSyncModel* known = _store.GetBasicSyncModel(local.Id);
    MergeInto(known ? *known : data.BasicSyncModels.emplace_back(AvatarsBasicSyncModel{local.Id}), local);
  }
  _store.Save();
  AvatarsSyncModels block{data.BasicSyncModels};
  for (const AvatarModel& avatar : data.SpecialModels)
    block.SpecialAvatars.push_back({avatar.Id, avatar.ReceivedTimestamp});
  auto bytes = serialization::Serialize(block);
  if (!bytes) AvatarsAnalytics::SendGameHandledException("GetSyncData", "parse_error", "AvatarsDataModel");
  return bytes;
}

bool AvatarsSyncController::SetSyncData(std::span<const std::uint8_t> bytes) {
  if (bytes.empty()) return false;
  const auto block = serialization::TryDeserialize<AvatarsSyncModels>(bytes);
  if (!block) {
    AvatarsAnalytics::SendGameHandledException("SetSyncData", "parse_error",
                                               "AvatarsCatalogResponseBasicModel");
    return false;
  }
  KeepSyncModels(block->BasicAvatars);
  std::vector<AvatarModel> changed;
  for (const AvatarsBasicSyncModel& imported : block->BasicAvatars)
    if (const AvatarModel* unlocked = Apply(imported)) changed.push_back(*unlocked);
  for (const auto& [id, received] : block->SpecialAvatars) {
    if (_store.GetSpecialModel(id)) continue;
    changed.push_back({id, static_cast<int>(AvatarType::Special), received});
    changed.back().Set(AvatarFlags::NeedSyncToUserProfile, true);
    _store.Data.SpecialModels.push_back({changed.back()});
  }
  _profile.PostUserAvatars(changed);
  _store.Save();
  return true;
}

// Stores the imported progress. Unlocked avatars that aren't in the catalogue yet are kept, because the
// user-profile server won't send them again.
void AvatarsSyncController::KeepSyncModels(std::vector<AvatarsBasicSyncModel> block) {
  for (const AvatarsBasicSyncModel& kept : _store.Data.BasicSyncModels)
    if (kept.IsUnlocked && !_store.GetBasicModel(kept.Id) && !FindAvatar(block, kept.Id))
      block.push_back(kept);
  _store.Data.BasicSyncModels = std::move(block);
}

const AvatarModel* AvatarsSyncController::Apply(const AvatarsBasicSyncModel& imported) {
  if (imported.IsUnlocked)
    return _claim(AvatarType::Basic, {imported.Id, imported.ReceivedTimestamp, true, false});
  AvatarBasicModel* current = _store.GetCurrentBasicAvatarModel(false);
  if (!current || current->Id != imported.Id) return nullptr;
  for (auto& [type, rule] : current->Progress)
    if (const std::uint32_t amount = base::GetSafely(imported.Progress, type); rule.Current < amount)
      rule.Current = rule.CurrentOnWidget = std::min(amount, rule.Required);
  return TryUnlock(*current, true, false) ? current : nullptr;
}

}  // namespace avatars
